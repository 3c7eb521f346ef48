/*
 * Takes the player through the World Cup: into a region, through the rounds of its levels, and to
 * the rewards of a cup and of the region. Most steps read the stored progress into a copy, let
 * Rules change it, and send only what differs, together with the coins or unlocks that belong to
 * it. The team table in memory changes only after the server has answered with success. `open` has
 * to come first, because it loads the tables that the others read and clears up what an
 * interrupted game left. A match goes from play, which notes it as given up, to countMatch, which
 * corrects that.
 */
#include "Classes/Career/WorldCupCareer.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/Equip.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Economy/UnseenPrize.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_worldCupSystem.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <memory>

using Career = WorldCupCareer;
using Rules = WorldCupRules;
using Senders = SocketSendMsgUtils_worldCupSystem;
using engine::Value;

namespace {

constexpr const char* moneyReason = "WorldCup";
constexpr int startEvent = 44, placeEvent = 45;
constexpr int regionParameter = 59, placeParameter = 60;
constexpr int powerOfAMatch = 1;
// The account whose match was asked for and is not known to have begun.
constexpr const char* askedMatch = "worldCupMatchAskedBy";

// The server's names of what is known of the player.
const struct {
    const char* key;
    // getProgress and saveProgress both walk these tables, so a field without a row here is
    // neither read nor saved. The keys have to stay as they are spelled, "WroldCup" too, because
    // the values are stored under them.
    int WorldCupProgress::*value;
} numbers[] = {{"curWorldCupStage", &WorldCupProgress::region},
               {"curWorldCupCURLEVEL", &WorldCupProgress::level},
               {"curWorldCupDan", &WorldCupProgress::round},
               {"MyWorldCupDan", &WorldCupProgress::finish},
               {"WorldcupFailure", &WorldCupProgress::openMatch},
               {"WorldcupUnlock", &WorldCupProgress::regionsOpen},
               {"WroldCupNewresult", &WorldCupProgress::completed},
               {"WroldCupTeamId", &WorldCupProgress::team},
               {"curWorldCupChallengenum", &WorldCupProgress::entries}};
const struct {
    const char* key;
    bool WorldCupProgress::*value;
} flags[] = {{"isclear", &WorldCupProgress::pointsWait},
             {"WorldCupGivenUp", &WorldCupProgress::givenUp},
             {"WroldCupIsReward", &WorldCupProgress::rewardWaits},
             {"israndom", &WorldCupProgress::drawn},
             {"WroldCupIsShowGx", &WorldCupProgress::congratulate},
             {"isFirstEnterWorldCup", &WorldCupProgress::isFirstTime}};

const struct {
    const char* name;
    // Stands in the order of the region numbers, since collectCup takes the area by its region.
    // The names also go to the server as the field to unlock.
    bool WorldCupTeamUnlock::*won;
} areas[Rules::regionCount] = {{"WEST", &WorldCupTeamUnlock::WEST},
                               {"SEA", &WorldCupTeamUnlock::SEA},
                               {"EAST", &WorldCupTeamUnlock::EAST},
                               {"WORLD", &WorldCupTeamUnlock::WORLD}};

GameDataBaseManager& data()
{
    return GameDataBaseManager::getInstance();
}

Rules::Teams& teams()
{
    return *data().getWorldCupCountryTeam();
}

void saveProgress(const WorldCupProgress& next)
{
    // Compares with what is stored now and sends just the differences, so a step that changes
    // nothing sends no message from here.
    const WorldCupProgress now = Career::getProgress();
    std::vector<WPair> changed;
    for (const auto& [key, value] : numbers)
        if (next.*value != now.*value)
            changed.emplace_back(key, next.*value);
    for (const auto& [key, value] : flags)
        if (next.*value != now.*value)
            changed.emplace_back(key, next.*value);
    if (!changed.empty())
        UserDefaultNetDataCenter::setDataForKey(changed, {});
}

// Points go by the places that the server knows, so they leave before the new places.
void saveTeams(const Rules::Teams& next)
{
    std::vector<NetModelSpace::UserCountryTeamSetScore> points;
    std::vector<NetModelSpace::UserCountryTeamSetSqlData> cells;
    for (std::size_t i = 0; i < next.size(); ++i) {
        // Both tables must hold the same team at the same index. A team that goes from place 3 to
        // 5 and gains points has them sent for place 3, its old one, and then its new place by its
        // ID.
        const WorldCupCountryTeam &team = next[i], &now = teams()[i];
        if (team.integral != now.integral)
            points.push_back({now.Pos, team.integral});
        if (team.AiID != now.AiID)
            cells.push_back({team.ID, team.AiID, "AiID"});
        if (team.Pos != now.Pos)
            cells.push_back({team.ID, team.Pos, "Pos"});
    }
    if (!points.empty())
        Senders::sendMsg_UserCountryTeam_setScore("integralClearing", points, {});
    if (!cells.empty())
        Senders::sendMsg_UserCountryTeam_setSqlData("setSqlData_network", cells, {});
}

void drawIfNeeded(WorldCupProgress& progress, Rules::Teams& drawn)
{
    // Draws also when the flag says drawn but a place is empty, so an incomplete table is
    // repaired. Outside a region nothing is drawn.
    if (progress.region == WorldCupProgress::none ||
        (progress.drawn && Rules::isEveryPlaceTaken(drawn)))
        return;
    Rules::draw(drawn, progress.level,
                [](int below) { return CommonUtils::getRandomInt(0, below - 1); });
    progress.drawn = true;
}

// All that changes leaves in one message, with what belongs to it.
void change(const char* batch, const WorldCupProgress& progress, const Rules::Teams& changed,
            const std::function<void()>& together, const Career::Done& done)
{
    // The first function uses the caller's variables by reference, while the one for the answer
    // has copies, as it may run after this has returned. Without success teams() keeps the old
    // table, so the step can be tried again from the same state.
    WWebSocketUtils::sendTogether(
        batch,
        [&] {
            answer(together);
            saveProgress(progress);
            saveTeams(changed);
        },
        [changed, done](bool success) {
            if (success)
                teams() = changed;
            answer(done, success);
        });
}

// A nation that did well everywhere brings its outfit.
bool bringsOutfit(const WorldCupTeamUnlock& nation)
{
    Equip outfit;
    outfit.init(EquipType::Skin, nation.ID);
    // The check for owning makes this true only until the outfit is there, so `open` can ask it
    // each time and make up for one that is still missing.
    return Career::isComplete(nation) && !outfit.isOwned();
}

void ownOutfit(const WorldCupTeamUnlock& nation)
{
    if (!bringsOutfit(nation))
        return;
    Equip outfit;
    outfit.init(EquipType::Skin, nation.ID);
    Senders::sendMsg_UserTeamUnlock_setUnlock("setUnlock_network", "isUnlock", nation.ID, {});
    outfit.own_network({});
}

void report(int event, const std::vector<AnalyticData>& parameters)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(event, parameters, 0);
}

bool isRegion(int region)
{
    // Checks the loaded table as well as the number. Before the region data is loaded no region
    // passes, so getEntry calls them all locked.
    return region >= 0 && region < Rules::regionCount &&
           std::size_t(region) < data().getWorldCupData().size();
}

void rememberAskedMatch(int account)
{
    // Flushed at once, so that the mark outlives a game that ends right after. Account 0 stands
    // for no match asked for.
    engine::preferences().setInt(askedMatch, account);
    engine::preferences().flush();
}

} // namespace

// Where the player stands

WorldCupProgress WorldCupCareer::getProgress()
{
    WorldCupProgress progress;
    // A key that isn't stored leaves the value that a new WorldCupProgress starts with.
    for (const auto& [key, value] : numbers)
        progress.*value =
            UserDefaultNetDataCenter::getDataForKey(key, Value(progress.*value)).asInt();
    for (const auto& [key, value] : flags)
        progress.*value =
            UserDefaultNetDataCenter::getDataForKey(key, Value(progress.*value)).asBool();
    return progress;
}

WorldCupCareer::Stage WorldCupCareer::getStage()
{
    const WorldCupProgress progress = getProgress();
    if (progress.region == WorldCupProgress::none)
        return Stage::regions;
    // Comes before the round is looked at: a waiting reward has to be collected first, whichever
    // round is stored.
    if (progress.rewardWaits)
        return Stage::cupOver;
    return progress.round == Rules::lastSixteen ? Stage::levels : Stage::round;
}

void WorldCupCareer::open(const Done& done)
{
    const auto settle = [done](bool success) {
        if (!success || teams().size() != Rules::teamCount) {
            answer(done, false);
            return;
        }
        WorldCupProgress progress = getProgress();
        Rules::Teams settled = teams();
        // The game ended before the answer came that would have begun the match.
        const int account = HttpDataManager::getUniqueUserId();
        // The mark holds an account, so another player on the same device doesn't lose or gain by
        // it. 0 is left out because it is also the cleared mark.
        if (progress.openMatch != WorldCupProgress::none && account != 0 &&
            engine::preferences().getInt(askedMatch) == account) {
            // Has to happen before Rules::settle sees the progress, or the match would still stand
            // there as open and given up, though it never began.
            progress.openMatch = WorldCupProgress::none;
            progress.pointsWait = progress.givenUp = false;
        }
        Rules::settle(progress, settled, data().getWorldCupCountryData());
        drawIfNeeded(progress, settled);
        progress.isFirstTime = false;
        // Without anything to send a lost connection would stay lost, and this fail for ever.
        if (progress == getProgress() && settled == teams() &&
            std::ranges::none_of(data().getWorldCupTeamUnlock(), bringsOutfit)) {
            answer(done, true);
            return;
        }
        change(
            "init_step02_network", progress, settled,
            [] {
                for (const WorldCupTeamUnlock& nation : data().getWorldCupTeamUnlock())
                    ownOutfit(nation);
            },
            [done](bool success) {
                // The mark is cleared only when the corrected progress has arrived; after a
                // failure the next `open` finds it again.
                if (success)
                    rememberAskedMatch(0);
                answer(done, success);
            });
    };
    if (data().getWorldCupData().empty())
        data().initWorldCupData();
    if (data().getWorldCupCountryData().empty())
        data().initWorldCupCountryData();
    // Both tables are loaded together even if only one is missing, and `settle` then runs on the
    // answer. With both there it runs at once.
    if (!teams().empty() && !data().getWorldCupTeamUnlock().empty()) {
        settle(true);
        return;
    }
    WWebSocketUtils::sendTogether(
        "loadWorldCup",
        [] {
            data().initWorldCupCountryTeam_network({});
            data().initWorldCupTeamUnlock_network({});
        },
        settle);
}

// Regions

WorldCupCareer::Entry WorldCupCareer::getEntry(int region)
{
    const WorldCupProgress progress = getProgress();
    // The order counts: a waiting prize blocks every region, and the fee is looked up only for a
    // region known to exist. regionsOpen is the highest open number, so with 1 regions 0 and 1 are
    // open and 2 is locked. Coins that just equal the fee are enough.
    if (progress.completed != WorldCupProgress::none)
        return Entry::prizeWaits;
    if (!isRegion(region) || region > progress.regionsOpen)
        return Entry::locked;
    if (progress.entries <= 0)
        return Entry::noneLeft;
    const int fee = data().getWorldCupData()[std::size_t(region)].CoinNeed;
    return data().getUserInfo().CoinsNum < fee ? Entry::tooPoor : Entry::open;
}

void WorldCupCareer::enterRegion(int region, int team, const Done& done)
{
    WorldCupProgress progress = getProgress();
    if (getEntry(region) != Entry::open || progress.region != WorldCupProgress::none ||
        teams().empty()) {
        answer(done, false);
        return;
    }
    // The draw for the first level is made on copies and leaves with the fee in one message, so
    // the player doesn't pay without being entered.
    Rules::Teams entered = teams();
    Rules::enter(progress, region, team);
    drawIfNeeded(progress, entered);
    change(
        "SelectTeamBtnClicked", progress, entered,
        [region] {
            data().addCoin_network(-data().getWorldCupData()[std::size_t(region)].CoinNeed,
                                   moneyReason, {});
        },
        [region, done](bool success) {
            if (success) {
                report(startEvent, aboutPlayer({{regionParameter, std::to_string(region + 1)}}));
                TaskCommonUtils::
                    updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(
                        GameMode::worldCup);
            }
            answer(done, success);
        });
}

std::vector<WorldCupTeamUnlock> WorldCupCareer::getNations()
{
    // The player's team is stored as an index into this list, as collectCup reads it: 0 is the
    // nation with ID 4, 3 the one with ID 5. Another order would give a running cup's win to a
    // different nation. An ID that isn't in the table is skipped, which moves the later ones up.
    constexpr int order[] = {4, 6, 3, 5, 13, 12, 10, 11, 14, 9, 7, 16, 15, 8, 17};
    const std::vector<WorldCupTeamUnlock> all = data().getWorldCupTeamUnlock();
    std::vector<WorldCupTeamUnlock> nations;
    for (const int ID : order)
        if (const auto nation = std::ranges::find(all, ID, &WorldCupTeamUnlock::ID);
            nation != all.end())
            nations.push_back(*nation);
    return nations;
}

bool WorldCupCareer::isComplete(const WorldCupTeamUnlock& nation)
{
    return std::ranges::all_of(areas, [&](const auto& area) { return nation.*area.won; });
}

WorldCupCareer::Level WorldCupCareer::getLevelState(int level)
{
    const int current = getProgress().level;
    return level < current ? Level::completed : level == current ? Level::current : Level::locked;
}

// Matches

std::optional<WorldCupCareer::Opponent> WorldCupCareer::getNextOpponent()
{
    const WorldCupProgress progress = getProgress();
    const auto opponent = std::ranges::find(teams(), Rules::getOpponentPlace(progress.round),
                                            &WorldCupCountryTeam::Pos);
    // The iterator may be used only after this check; there is no opponent outside a region or
    // while nobody stands at that place.
    if (!isRegion(progress.region) || opponent == teams().end())
        return {};
    return Opponent{Rules::getOpponentStrength(progress.region, progress.level, progress.round),
                    opponent->AiID};
}

void WorldCupCareer::play(const Begin& begin, const Done& started)
{
    WorldCupProgress progress = getProgress();
    if (progress.region == WorldCupProgress::none || progress.rewardWaits) {
        answer(started, false);
        return;
    }
    // Who lacks the power is offered some. He begins no match, so that he can't lose it.
    if (PhysicalPowerSystemManager::getInstance().getCurrentPowerValue() < powerOfAMatch) {
        begin(started);
        return;
    }
    // The match is stored as given up before it starts. If the game ends in the middle, that is
    // what stays; countMatch puts in the real result.
    progress.openMatch = progress.round;
    progress.givenUp = true;
    progress.pointsWait = true;
    // Set before the message leaves and cleared when `begin` answers. While it stands, `open`
    // treats the match as never begun and doesn't hold it against the player.
    rememberAskedMatch(HttpDataManager::getUniqueUserId());
    WWebSocketUtils::sendTogether("PlayBtnClicked",
                                  [&] {
                                      saveProgress(progress);
                                      begin([started](bool success) {
                                          rememberAskedMatch(0);
                                          answer(started, success);
                                      });
                                  },
                                  {});
}

void WorldCupCareer::countMatch(bool won, bool quit)
{
    // Since play has already stored the match as given up, one that he quits and loses changes
    // nothing here and sends nothing. One played to its end takes givenUp back.
    WorldCupProgress progress = getProgress();
    progress.pointsWait = true;
    progress.givenUp = quit;
    // A win counts only for the round that play opened, so one that belongs to another round
    // doesn't move him on.
    if (won && progress.openMatch == progress.round)
        Rules::countWin(progress);
    saveProgress(progress);
}

Rules::Teams WorldCupCareer::getTable()
{
    return Rules::getTable(teams());
}

int WorldCupCareer::getPlace()
{
    return Rules::getPlace(teams());
}

int WorldCupCareer::getPoints()
{
    const auto own = std::ranges::find(teams(), Rules::player, &WorldCupCountryTeam::Pos);
    // Gives 0 while no team stands at the player's place, as before the table is loaded.
    return own == teams().end() ? 0 : own->integral;
}

// Rewards

WorldCupCareer::CupReward WorldCupCareer::getCupReward()
{
    const WorldCupProgress progress = getProgress();
    const std::vector<WorldCupCountryData> cups = data().getWorldCupCountryData();
    // The stored level is already one past the cup that the reward is for: at level 3 it comes
    // from entry 2. Level 0, or one beyond the table, gives an empty reward.
    const int level = progress.level - 1;
    if (level < 0 || level >= int(cups.size()))
        return {};
    const WorldCupCountryData& cup = cups[std::size_t(level)];
    // The champion is looked at before givenUp, so his chest doesn't depend on that flag. For the
    // others, giving up costs the coins.
    if (progress.finish == Rules::champion)
        return {.chest = cup.ChestID};
    if (progress.givenUp)
        return {};
    return {.coins = progress.finish >= Rules::third ? cup.CoinTop2_3 : cup.CoinTop4_16};
}

void WorldCupCareer::collectCup(const std::function<void(bool, const Rewards&)>& collected)
{
    WorldCupProgress progress = getProgress();
    if (!progress.rewardWaits || !isRegion(progress.region)) {
        answer(collected, false, Rewards());
        return;
    }
    const CupReward reward = getCupReward();
    // Shared, because the chest's answer fills it and the answer to the whole message hands it on.
    const auto rewards = std::make_shared<Rewards>();
    // Kept aside because endCup may set the region to none, which is how wonRegion sees that the
    // region is finished. The area to unlock still needs the old number.
    const int region = progress.region;
    Rules::endCup(progress, teams());
    const bool wonRegion =
        progress.region == WorldCupProgress::none && Rules::isGoodPlace(getPlace());
    const std::vector<WorldCupTeamUnlock> nations = getNations();
    Rules::Teams next = teams();
    // If endCup leaves the player in the region, the table for what comes next is drawn here and
    // leaves with the reward.
    drawIfNeeded(progress, next);
    change(
        "collectClicked", progress, next,
        [&] {
            if (reward.chest >= 0) {
                UnseenPrize::note({UnseenPrize::Prize::chest, reward.chest});
                OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(
                    reward.chest, [rewards](bool, const Rewards& content) { *rewards = content; });
            } else if (reward.coins > 0) {
                data().addCoin_network(reward.coins, moneyReason, {});
            }
            // Returning here leaves out only the nation; `change` still sends the progress and the
            // table.
            if (!wonRegion || progress.team < 0 || progress.team >= int(nations.size()))
                return;
            const auto area = areas[region];
            // The win is noted on a copy, which reaches the stored nations only with success.
            // ownOutfit gets the same copy, so the last missing area brings the outfit in this
            // very message.
            WorldCupTeamUnlock nation = nations[std::size_t(progress.team)];
            nation.*area.won = true;
            Senders::sendMsg_UserTeamUnlock_setUnlock("setUnlock_network", area.name, nation.ID,
                                                      [nation](bool success) {
                                                          if (success)
                                                              data().setWorldCupTeamUnlock(nation);
                                                      });
            ownOutfit(nation);
        },
        [rewards, collected](bool success) { answer(collected, success, *rewards); });
}

WorldCupCareer::RegionPrize WorldCupCareer::getRegionPrize()
{
    const int region = getProgress().completed;
    if (!isRegion(region))
        return {};
    const WorldCupData prizes = data().getWorldCupData()[std::size_t(region)];
    const int place = getPlace();
    const RegionPrize first[] = {{1, prizes.CoinTop1, prizes.MedalTop1},
                                 {2, prizes.CoinTop2, prizes.MedalTop2},
                                 {3, prizes.CoinTop3, prizes.MedalTop3}};
    // Places count from 1, so place 2 takes entry 1. From the fourth on everybody gets the same
    // coins and no pieces.
    return place <= 3 ? first[place - 1] : RegionPrize{place, prizes.CoinTop4, 0};
}

void WorldCupCareer::collectRegion(const Done& done)
{
    WorldCupProgress progress = getProgress();
    const int region = progress.completed;
    if (!isRegion(region)) {
        answer(done, false);
        return;
    }
    // Worked out before anything is sent: it needs the completed region and the points, and both
    // are cleared below.
    const RegionPrize prize = getRegionPrize();
    progress.completed = WorldCupProgress::none;
    progress.level = 0;
    // Doesn't go through `change`, because the server clears its table by one request instead of
    // getting each difference. The points in memory follow once that has succeeded.
    WWebSocketUtils::sendTogether(
        "PrizeClicked",
        [&] {
            data().addCoin_network(prize.coins, moneyReason, {});
            if (prize.pieces > 0)
                data().addBlock_network(prize.pieces, moneyReason, {});
            saveProgress(progress);
            Senders::sendMsg_UserCountryTeam_clearData("clearData_network", {});
        },
        [region, prize, done](bool success) {
            if (success) {
                for (WorldCupCountryTeam& team : teams())
                    team.ranking = team.integral = 0;
                // Places after the third are reported in two ranges: 7 goes as "4-10" and 12 as
                // "11-16".
                report(placeEvent, {{regionParameter, std::to_string(region)},
                                    {placeParameter, prize.place <= 3 ? std::to_string(prize.place)
                                                     : prize.place <= 10 ? "4-10"
                                                                         : "11-16"}});
                TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfOneGameJourney(
                    GameMode::worldCup, prize.place);
            }
            answer(done, success);
        });
}

void WorldCupCareer::endCongratulation(const Done& done)
{
    // Stores this one flag directly, because saveProgress has no way to pass `done` on.
    UserDefaultNetDataCenter::setDataForKey("WroldCupIsShowGx", Value(false), done);
}
