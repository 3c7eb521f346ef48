/*
 * Books a finished match on the player's account, with one function for each kind of match. Apart
 * from offline, which touches only a local preference, each runs its steps inside
 * WWebSocketUtils::sendTogether, and these fill the MatchRewards that the caller gets back. The
 * steps hold the rewards by reference, so they have to run before sendTogether returns, while the
 * closing functions copy what they need for the server's answer. CaculateTools works out the
 * amounts, and the order of the steps decides which streaks and points it sees. The rewards are
 * returned without waiting for the answer, so whether they stand is known only from done.
 */
#include "Classes/Career/MatchReckoning.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Career/OfflineStrength.h"
#include "Classes/Career/TournamentCareer.h"
#include "Classes/Career/WorldCupCareer.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/LevelChest.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/files/Preferences.h"

#include <algorithm>

using engine::preferences;
using engine::Value;
using Trophies = TrophyFacadeTools;

namespace {

// Events and their parameters by number
constexpr int milestoneEvent = 4, milestone = 5;
constexpr int promotionEvent = 112, promotionResult = 145, promotionMatches = 146;
constexpr int seasonEvent = 58, activityParameter = 77, levelParameter = 79, resultParameter = 80;

int onServer(const char* key)
{
    return UserDefaultNetDataCenter::getDataForKey(key).asInt();
}

FacebookAnalytics& analytics()
{
    return FacebookAnalytics::SharedAnalyticsController();
}

// What most kinds do

void countTasks()
{
    if (TaskCenter* tasks = Global::In().m_taskCenter.get())
        tasks->updateAllTaskInMap();
}

// Adds this win itself, as continueWinAllMode does not hold it yet: four wins stored make this the
// fifth. It therefore has to run before CaculateTools counts the match, or the win would be taken
// twice.
void countWinsInARow()
{
    Trophies::setCountWithMaxValue(Trophies::winsInARow,
                                   preferences().getInt("continueWinAllMode") + 1, {});
}

// A match that was given up counts for no trophy, not even as one played.
void countForTrophies(const MatchResult& result)
{
    if (result.quit)
        return;
    const bool won = result.isWon();
    // A batch of its own within that of the match, since the callers are themselves inside
    // sendTogether.
    WWebSocketUtils::sendTogether("uploadAchivements",
                                  [&] {
                                      if (won)
                                          countWinsInARow();
                                      // Distances count in whole hundreds, and the rest is dropped
                                      // with each match: 250 walked adds 2. A win counts as 1 and
                                      // a defeat as 0.
                                      const std::pair<int, int> counts[] = {
                                          {Trophies::strokes, result.player.strokes},
                                          {Trophies::way, int(result.player.walked / 100)},
                                          {Trophies::wins, won},
                                          {Trophies::skillUses, result.player.skillUses},
                                          {Trophies::smashes, result.player.smashes},
                                          {Trophies::matches, 1}};
                                      // Counts of 0 are left out, so they cost no message.
                                      for (const auto& [trophy, count] : counts)
                                          if (count > 0)
                                              Trophies::deltaAddCount_network(trophy, count, {});
                                  },
                                  {});
}

void countForHoliday(NationalDay2019TaskType task)
{
    NationalDay2019& holiday = NationalDay2019::In();
    if (holiday.isActivityOn())
        holiday.updateActivityTask(task, 1);
}

// The amount that is shown is the amount that is booked. It may be below 0, as for the loser of a
// versus match.
void addCoins(MatchRewards& rewards, int coins)
{
    rewards.coins = coins;
    GameDataBaseManager::getInstance().addCoin_network(coins, "gamereward", {});
}

void addSkillPoints(MatchRewards& rewards, const MatchResult& result)
{
    const Skill& skill = Global::In().m_player->skill;
    rewards.skillPoints = CaculateTools::caculateSkillExp(
        result.isWon(), result.leftSets, result.rightSets, result.player.skillUses);
    // Takes the new total and not the difference, so the points that the skill has are added
    // first.
    skill.setPointsNum_network(skill.getPointsNum() + rewards.skillPoints, {});
}

void addExperience(MatchRewards& rewards, int experience)
{
    // Taken before the level is worked out, as the summary's bar starts from the old level and its
    // experience. With 80 on the level and 60 earned, experienceTotal is 140.
    const UserInfo player = GameDataBaseManager::getInstance().getUserInfo();
    rewards.experience = experience;
    rewards.level = player.Level;
    rewards.experienceTotal = player.LevelExp + experience;
    rewards.levels = CaculateTools::caculateExpWithLevel(rewards.experienceTotal);
    // The list holds one entry more than levels gained. Only the level reached is noted: a rise
    // from 4 to 6 notes 6 and not 5.
    if (const int higher = int(rewards.levels.size()) - 1; higher > 0)
        LevelChest::note(rewards.level + higher);
}

// Of a ranked match

void reportRanked(const MatchResult& result, int matches)
{
    // The first ranked match is the third in all, after the two guided ones, for which guided
    // sends the same event with other names.
    if (matches == 1)
        analytics().AnalyticPushParam(milestoneEvent, {{milestone, "third_match_end"}}, 0);
    // Each rank level has an event of its own, 115 for level 3. The level is the one before this
    // match, as its points are not booked yet.
    if (result.isPlayOff)
        analytics().AnalyticPushParamWithUmeng(
            promotionEvent + Global::In().m_player->getRankLvl(),
            {{promotionResult, result.isWon() ? "success" : "fail"},
             {promotionMatches, std::to_string(matches)}},
            0);
}

// With 10 points a defeat costs 10 and not 18; with 300 it costs the full 18. The streak that is
// read has to include this match, so matchOverStatics must have run.
int changeOfRank(const MatchResult& result)
{
    // Nobody has less than none, and what he is shown is what he loses.
    return std::max(CaculateTools::caculateRank(
                        result.isWon(), preferences().getInt("continueWinV3X"), result.quit),
                    -Global::In().m_player->rankPoints);
}

void addChest(MatchRewards& rewards, bool won)
{
    // Rises with every ranked match, won or lost, so isFirstToday depends on the matches played
    // and not on the wins.
    const int today = preferences().getInt("everyday_fwin") + 1;
    preferences().setInt("everyday_fwin", today);
    ADSdk& host = ADSdk::getInstance();
    // After a defeat the chest is -1, and offerChests then offers nothing. With every at 3, win 4
    // may show the reward video and win 6 may not. A video also needs a free slot; in place of
    // chest 2 it brings chest 36.
    const ChestOffer offer = offerChests(
        {.chest =
             CaculateTools::caculateChest(won, GameDataBaseManager::getInstance().getUserLevel()),
         .wins = rewards.wins,
         .isFirstToday = today == 1,
         .every = OnlineParamCenter::getInstance().getOnlineParam().summaryChest,
         .hasRewardVideo = won && host.hasVideo("success_reward"),
         .hasMainVideo = won && host.hasVideo("main"),
         .slotsFull = OpenChestDataManager::getInstance().isUnlockedChestSlotsAllHaveChests()});
    rewards.chest = offer.chest;
    rewards.chestFits = offer.fits;
    rewards.videoChest = offer.videoChest;
    rewards.videoOffered = offer.videoOffered;
    // A chest that finds no free slot is still shown in the rewards, but not noted as won.
    if (offer.chest >= 0 && offer.fits)
        OpenChestDataManager::noteWonChest(offer.chest);
}

} // namespace

MatchRewards MatchReckoning::ranked(const MatchResult& result, Factors factors, const Done& done)
{
    const bool won = result.isWon();
    MatchRewards rewards;
    // The server's totals do not hold this match yet, so it is added here. The wins are raised
    // after a defeat too, which does no harm to the offer, as there is no chest then.
    rewards.matches = onServer("totalMatchV3X") + 1;
    rewards.wins = onServer("winMatchV3X") + 1;
    reportRanked(result, rewards.matches);
    WWebSocketUtils::sendTogether(
        "gameOverMatch",
        [&] {
            countForTrophies(result);
            countTasks();
            if (result.skillTipShown)
                TutorialTools::saveTutorialProgress({});
            Global::sendBothEvent("overShare1_1");
            CaculateTools::matchScoreEvent(result.leftSets, result.rightSets, result.quit);
            // Stands between two steps that need it there: countForTrophies adds the win to the
            // old streak, and changeOfRank reads the new one.
            CaculateTools::matchOverStatics(won);
            CaculateTools::matchEvent(won);

            addCoins(rewards, CaculateTools::caculateCoin(won, factors.coins, result.quit));
            // The cut change is kept and booked alike, so the summary and the account agree.
            rewards.rank = changeOfRank(result);
            GameDataBaseManager::getInstance().addRank_network(rewards.rank, {});
            addChest(rewards, won);
            addSkillPoints(rewards, result);
            countForHoliday(NationalDay2019TaskType::rankedPlayed);
            if (won)
                countForHoliday(NationalDay2019TaskType::rankedWon);
            addExperience(rewards,
                          CaculateTools::caculateExp(won, factors.experience, result.quit));
            // The next opponent starts from nothing, and the menu celebrates.
            if (won && result.isPlayOff) {
                // Only after changeOfRank, so that the promotion match is still paid with its
                // streak: the fifth win in a row gives 25 points, and then the count goes back to
                // 0. continueWinAllMode goes on.
                preferences().setInt("continueWinV3X", 0);
                UserDefaultNetDataCenter::setDataForKey("UpgradeRankLvlAnim", Value(true), {});
            }
        },
        [done](bool success) {
            if (success) {
                // Until the match has counted, leaving the game loses it.
                preferences().setInt("loseRank", 0);
                // Written out at once, so that loseRank stays cleared if the game is closed right
                // after.
                preferences().flush();
                if (const auto& player = Global::In().m_player)
                    ADSdk::getInstance().submitScore(player->rankPoints);
            }
            answer(done, success);
        });
    // Outside the batch, so it rises whatever the server answers. Where nothing is stored it
    // starts from 3, and the first match makes it 4.
    preferences().setInt("retryVideoMatchCount",
                         preferences().getInt("retryVideoMatchCount", 3) + 1);
    preferences().flush();
    // Can be cleared before the answer comes, as the steps above read isPlayOff from the result.
    Global::In().m_isPlayOff = false;
    return rewards;
}

// Books no rank points, so rewards.rank stays noRank. The match is counted for the cup in the same
// batch as its pay.
MatchRewards MatchReckoning::tournament(const MatchResult& result, Factors factors,
                                        const Done& done)
{
    const bool won = result.isWon();
    MatchRewards rewards;
    WWebSocketUtils::sendTogether(
        "gameOverTournament",
        [&] {
            countForTrophies(result);
            countTasks();
            // Without its round no match pays, and without its pay no round counts.
            TournamentCareer::countMatch(result.leftSets, result.rightSets, result.quit);
            CaculateTools::tournamentOverStatiscs(won);
            addExperience(rewards,
                          CaculateTools::caculateExp(won, factors.experience, result.quit));
            addCoins(rewards, CaculateTools::caculateCoin(won, factors.coins, result.quit));
            addSkillPoints(rewards, result);
        },
        done);
    return rewards;
}

// Pays like a tournament match, by the result and the factors of its kind, and leaves the rank at
// noRank. The cup is told of the result in the same batch.
MatchRewards MatchReckoning::worldCup(const MatchResult& result, Factors factors, const Done& done)
{
    const bool won = result.isWon();
    MatchRewards rewards;
    WWebSocketUtils::sendTogether(
        "gameOverWorldCup",
        [&] {
            countTasks();
            countForTrophies(result);
            CaculateTools::localNetAndWorldCup(won);
            addCoins(rewards, CaculateTools::caculateCoin(won, factors.coins, result.quit));
            addSkillPoints(rewards, result);
            countForHoliday(NationalDay2019TaskType::worldCupPlayed);
            addExperience(rewards,
                          CaculateTools::caculateExp(won, factors.experience, result.quit));
            WorldCupCareer::countMatch(won, result.quit);
        },
        done);
    return rewards;
}

MatchRewards MatchReckoning::versus(const MatchResult& result, Factors factors, const Done& done)
{
    const bool won = result.isWon();
    MatchRewards rewards;
    WWebSocketUtils::sendTogether(
        "gameOverLocalNet",
        [&] {
            // This kind has its own list in place of countForTrophies: strokes, ways and skill
            // uses are not counted. The stake counts for versusCoins on both sides, whoever won.
            WWebSocketUtils::sendTogether(
                "uploadAchivementsVS",
                [&] {
                    if (won) {
                        countWinsInARow();
                        Trophies::deltaAddCount_network(Trophies::wins, 1, {});
                    }
                    Trophies::deltaAddCount_network(Trophies::matches, 1, {});
                    Trophies::deltaAddCount_network(Trophies::versusCoins, result.stake, {});
                    Trophies::deltaAddCount_network(Trophies::versusMatches, 1, {});
                },
                {});
            CaculateTools::localNetAndWorldCup(won);
            countForHoliday(NationalDay2019TaskType::localNetPlayed);
            // The coin factor is not used here: with a stake of 100 the winner gets 100 and the
            // loser pays 100.
            addCoins(rewards, won ? result.stake : -result.stake);
            addSkillPoints(rewards, result);
            // Giving up is passed on as false, so the one who leaves gets the experience of a
            // defeat instead of none.
            addExperience(rewards, CaculateTools::caculateExp(won, factors.experience, false));
        },
        [done](bool success) {
            const auto& player = Global::In().m_player;
            if (success && player)
                ADSdk::getInstance().submitScore(player->rankPoints);
            answer(done, success);
        });
    // A local count outside the batch, so it stands even if the server refuses the match.
    if (won)
        preferences().setInt("dailyWinLocalNet", preferences().getInt("dailyWinLocalNet") + 1);
    return rewards;
}

MatchRewards MatchReckoning::season(const MatchResult& result, Factors factors, const Done& done)
{
    const bool won = result.isWon();
    LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    // Read before completeNewestLevel_network is called, so that the events name the level that
    // was played.
    const std::string level = std::to_string(season.getCurrentLevelIndex());
    analytics().AnalyticPushParam(
        seasonEvent,
        {{activityParameter, LevelActivityConfigDataMgr::getLevelActivityName()},
         {levelParameter, level},
         {resultParameter, won ? "success" : "failure"}},
        0);
    if (won)
        ADSdk::getInstance().sendEvent("Event_SpringFestival_pass" + level);

    MatchRewards rewards;
    // No coins, trophies or match counts are booked here, so rewards.coins stays 0 and the streaks
    // stay as they are.
    WWebSocketUtils::sendTogether(
        "gameOverChristmas",
        [&] {
            countTasks();
            if (won)
                season.completeNewestLevel_network({});
            addSkillPoints(rewards, result);
            addExperience(rewards,
                          CaculateTools::caculateExp(won, factors.experience, result.quit));
        },
        done);
    return rewards;
}

MatchRewards MatchReckoning::guided(const MatchResult& result, Factors factors, const Done& done)
{
    constexpr int firstMatchStep = 2;
    analytics().AnalyticPushParam(
        milestoneEvent,
        {{milestone, result.guidedStep == 2 ? "second_match_end" : "first_game_end"}}, 0);
    MatchRewards rewards;
    // 0 and not noRank, so the rewards read like those of a ranked match that changed nothing.
    rewards.rank = 0;
    WWebSocketUtils::sendTogether(
        "trainOver",
        [&] {
            // Paid as a win that was played to its end, whatever the result says.
            addExperience(rewards, CaculateTools::caculateExp(true, factors.experience, false));
            addCoins(rewards, CaculateTools::caculateCoin(true, factors.coins, false));
            TutorialTools::finishProgress(firstMatchStep);
            TutorialTools::saveTutorialProgress({});
        },
        done);
    return rewards;
}

// From a newcomer's 22, a 3:1 leads to 28 and a 0:3 to 13. Giving up costs as much as a defeat by
// one set, so 22 becomes 19. The strength stays within 1 to 100.
void MatchReckoning::offline(const MatchResult& result)
{
    const int strength = preferences().getInt(OfflineStrength::key, OfflineStrength::newcomer);
    preferences().setInt(
        OfflineStrength::key,
        OfflineStrength::afterMatch(strength, result.leftSets, result.rightSets, result.quit));
}
