#include "tools/economy/Month.h"

#include "Classes/Career/TournamentCareer.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Character/TalentDataManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskReward.h"
#include "Classes/Goals/TaskRewardChestDataManager.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Match/GameModeAni.h"
#include "Classes/Match/LevelUpLayer.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/MatchStart.h"
#include "Classes/Match/PlayOffLayer.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/Match/SummaryLayer.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_talentSystem.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/DressingRoom/ItemView5.h"
#include "Classes/Scenes/DressingRoom/SkillView5.h"
#include "Classes/Scenes/Goals/TrophyChestItemNode.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/MainMenu/MenuGameMode5.h"
#include "Classes/Scenes/SignIn/SignInPrize.h"
#include "engine/scene/Director.h"
#include "host/desktop/Hands.h"
#include "tools/matchlab/Lab.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace {

constexpr int poolSize = 6;
constexpr int matchesASitting = 5;
// As long as he is new to it.
constexpr int matchesAsPupil = 5, matchesAsAverage = 200;

UserInfo player()
{
    return GameDataBaseManager::getInstance().getUserInfo();
}

struct Listener : Tally {
    std::map<int, int> counted;
    void taskCounts(int type) override { ++counted[type]; }
};

const EquipType clothes[] = {EquipType::Racket, EquipType::Head,  EquipType::Shirt,
                             EquipType::Pants,  EquipType::Socks, EquipType::Shoes};

} // namespace

Month::Month(const std::string& folder, unsigned seed, int matchesADay)
    : game(folder, seed), matchesADay(matchesADay)
{
    reachMenu();
    // The lessons of later levels bring nothing.
    game.sessions->run(NetDataCenter::getUserLogin().basicUserInfo.ID, "401",
                       Json().append("middleHitTeached", true).append("qualityHitTeached", true));
    comeBack(0);
}

DayReport Month::playDay()
{
    DayReport report;
    const int sittings = (matchesADay + matchesASitting - 1) / matchesASitting;
    // From noon on; the night is the rest.
    constexpr double awake = 10;
    double passed = 0;
    UserInfo before = player();
    for (int sitting = 0; sitting < sittings; ++sitting) {
        if (sitting > 0) {
            comeBack(awake / sittings);
            passed += awake / sittings;
        }
        collect();
        if (sitting == 0)
            report.affordable = countAffordable();
        for (int i = 0; i < matchesASitting && report.matches < matchesADay; ++i) {
            const int won = UserDefaultNetDataCenter::getDataForKey("winGameV3X").asInt();
            // A third of his matches
            playMatch(report.matches % 3 == 0);
            ++report.matches;
            report.wins += UserDefaultNetDataCenter::getDataForKey("winGameV3X").asInt() - won;
        }
        collect();
        const UserInfo rich = player();
        report.coinsEarned += rich.CoinsNum - before.CoinsNum;
        report.diamondsEarned += rich.DiamondsNum - before.DiamondsNum;
        report.affordable = std::max(report.affordable, countAffordable());
        shop(report);
        before = player();
    }
    const UserInfo now = player();
    report.level = now.Level;
    report.rank = Global::In().m_player->getRankLvl();
    report.coins = now.CoinsNum;
    report.diamonds = now.DiamondsNum;
    report.tickets = now.TicketsNum;
    report.pieces = now.BlocksNum;
    comeBack(24 - passed);
    return report;
}

// A busy machine may keep the game's threads waiting for longer than he does.
void Month::reachMenu()
{
    constexpr int tries = 5;
    for (int i = 0; !game.reachMenu(); ++i) {
        if (i == tries)
            throw std::runtime_error("the player doesn't reach the menu");
        game.startAnew();
    }
}

void Month::comeBack(double hours)
{
    game.leaveFor(hours * 3600);
    reachMenu();
    closePopUps();
}

bool Month::ask(const std::function<void(const std::function<void(bool)>& done)>& act)
{
    bool answered = false, good = false;
    act([&](bool success) {
        answered = true;
        good = success;
    });
    for (int frames = 0; !answered && frames < 600; ++frames)
        game.turn();
    if (!answered)
        throw std::runtime_error("no answer");
    return good;
}

// Whatever stands before the menu: prizes that were opened, offers, news.
void Month::closePopUps()
{
    game.wait(3);
    for (int tries = 0; tries < 60; ++tries) {
        std::vector<Button*> buttons;
        const auto& layers = Director::get().getRunningScene()->getChildren();
        for (auto layer = layers.rbegin(); layer != layers.rend() && buttons.empty(); ++layer) {
            if (dynamic_cast<MainLayer5*>(*layer))
                return;
            Sitting::collectButtons(*layer, buttons);
        }
        const auto closes = [](const Button* button) {
            const std::string name = button->getName();
            return name.find("lose") != std::string::npos;
        };
        const auto close = std::ranges::find_if(buttons, closes);
        if (!buttons.empty())
            game.tap(close != buttons.end() ? *close : buttons.back());
        game.wait(0.5);
    }
}

void Month::collect()
{
    collectPrizes();
    collectChests();
    collectTasks();
    collectTrophies();
    closePopUps();
}

void Month::collectPrizes()
{
    if (!SystemOpenConditionMgr::isOpened_SignInSystem())
        return;
    if (const SignInState state = SignInState::read(); state.mayCollectToday())
        ask([&](const auto& done) { signInPrizes[std::size_t(state.week)].getPrize(done); });
    closePopUps();
    for (int milestone = 0; milestone < signInMilestones; ++milestone) {
        const SignInState state = SignInState::read();
        if (!state.reached(milestone) || state.hasTaken(milestone))
            continue;
        // The panel of the day's prize has a button for it.
        game.tap(findShown("DailySignInNode/BottomButton"));
        game.wait(1);
        if (Node* button = findShown("btn" + std::to_string(milestone)))
            game.tap(button);
        game.wait(2);
        closePopUps();
    }
}

// He opens what is ready, and lets the next one be unlocked.
void Month::collectChests()
{
    OpenChestDataManager& chests = OpenChestDataManager::getInstance();
    for (int slot = 0; slot < OpenChestDataManager::slotCount; ++slot)
        if (chests.getUserChestInfoModelsVector()[std::size_t(slot)]
                .getChestOpenStateWhenHasChest() == UserChestInfoModel::ready)
            ask([slot](const auto& done) {
                OpenChestAwardDistributeManager::distributeAwards_openChestAtMenuChestScene_network(
                    slot, [done](bool success, const auto&) { done(success); });
            });
    for (int slot = 0; slot < OpenChestDataManager::slotCount && !chests.getUnlockingModel();
         ++slot)
        if (const UserChestInfoModel& record =
                chests.getUserChestInfoModelsVector()[std::size_t(slot)];
            record.holdsChest() &&
            record.getChestOpenStateWhenHasChest() == UserChestInfoModel::waiting)
            ask([slot](const auto& done) {
                OpenChestDataManager::getInstance().startToUnlockChest_network(slot, done);
            });
}

void Month::collectTasks()
{
    if (TaskCenter* tasks = Global::In().m_taskCenter.get())
        for (int type = 0; type < TaskCenter::typeCount; ++type)
            while (tasks->isCollectable(type) &&
                   ask([&](const auto& done) { tasks->collectPrise_network(type, done); })) {
            }
    if (!TaskCommonUtils::isUnlockedDailyTaskSystem())
        return;
    constexpr int mostTasks = 10;
    for (const TaskKind kind : {TaskKind::normal, TaskKind::once})
        for (int i = 0; i < mostTasks; ++i)
            if (const UserTaskInfoModel* task = findTask(kind, i); task && task->isRewardReady())
                ask([&](const auto& done) { takeTaskReward(kind, i, done); });
    TaskRewardChestDataManager& chest = TaskRewardChestDataManager::getInstance();
    if (chest.isTaskRewardChestFullProgressYetNotGetRewards())
        ask([&](const auto& done) { chest.openCurrentChest(done); });
}

void Month::collectTrophies()
{
    if (!SystemOpenConditionMgr::isOpened_TrophySystem())
        return;
    TrophyDataManager& trophies = TrophyDataManager::getInstance();
    for (int type = 1; UserTrophy* trophy = trophies.getUserTrophyWithType(type); ++type)
        while (trophy->getTotalCountOfPermittedYetNotCollected() > 0 && ask([&](const auto& done) {
                   TrophyFacadeTools::deltaAddStage_network(type, done);
               })) {
        }
    closePopUps();
    for (const StaticTrophyChest* step = trophies.getCurrentShouldShowTrophyChest();
         step && !TrophyDataManager::isStaticTrophyChestCollected(step->ID) &&
         trophies.getTotalScore() >= step->targetScore;
         step = trophies.getCurrentShouldShowTrophyChest()) {
        TrophyChestItemNode* item = TrophyChestItemNode::create();
        Director::get().getRunningScene()->addChild(item, 1000);
        item->setPosition(400, 300);
        game.turn();
        game.tap(findOfKind<Button>(item, "RightBtn"));
        game.wait(1);
        item->removeFromParent();
        closePopUps();
    }
}

// A real match against the opponent whom the game chose, without its pictures.
const Month::Played& Month::getPlayed()
{
    const Global& global = Global::In();
    const Hand& hand = played < matchesAsPupil     ? pupil
                       : played < matchesAsAverage ? average
                                                   : trained;
    const std::string key = std::to_string(global.m_opponent->propertyId / 5) + " " +
                            std::to_string(player().Level / 4) + " " +
                            std::to_string(hand.reactFrames);
    std::vector<Played>& known = pool[key];
    if (known.size() < poolSize) {
        MatchSetup setup =
            Lab::getSetup(global.m_player->getParticipant(), global.m_opponent->getParticipant(),
                          global.m_player->getRankLvl());
        setup.seed = played;
        Global::In().loadHitAreaConfig();
        const auto assets = loadMatchAssets();
        Listener listener;
        MatchSimulation match(setup, *assets, listener);
        match.startGame();
        for (Walker walker(match, hand); !match.isDecided(); match.step())
            walker.play();
        Played now;
        now.result.leftSets = match.getScore().getSets(StandSide::left);
        now.result.rightSets = match.getScore().getSets(StandSide::right);
        now.result.player = match.getControl(StandSide::left)->getStatistics();
        now.counted = listener.counted;
        known.push_back(now);
        return known.back();
    }
    return known[std::size_t(game.draw(int(known.size())))];
}

// False when there is none to play: the prize of the last one is paid then.
bool Month::startTournamentMatch()
{
    if (!SystemOpenConditionMgr::isOpened_TournamentSystem())
        return false;
    Global::In().m_gameMode = GameMode::tournament;
    const int hardest = int(TournamentCareer::tournamentCostCoin.size()) - 1;
    const int difficulty = std::min(Global::In().m_player->getRankLvl() / 2, hardest);
    if (!TournamentCareer::isRunning() &&
        (player().CoinsNum < TournamentCareer::tournamentCostCoin[std::size_t(difficulty)] ||
         !ask([&](const auto& done) { TournamentCareer::enter(difficulty, done); })))
        return false;
    const auto standing = TournamentCareer::getStanding();
    if (standing.isOver()) {
        ask([&](const auto& done) {
            TournamentCareer::finish(standing,
                                     [done](bool success, const auto&) { done(success); });
        });
        return false;
    }
    TournamentCareer::save(standing);
    game.wait(0.2);
    if (!TournamentCareer::getNextOpponent())
        return false;
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    PreLoadAIWithPhysicalEnergy::preLoadOpponent({});
    return true;
}

void Month::playMatch(bool mayBeTournament)
{
    if (!mayBeTournament || !startTournamentMatch())
        MenuGameMode5::startMatch();
    game.wait(0.2);
    if (PlayOffLayer* question = Sitting::shown<PlayOffLayer>()) {
        game.wait(1);
        game.tap(findOfKind<Button>(question, "button"));
        game.wait(0.5);
        if (Node* left = Sitting::shown<PlayOffLayer>())
            left->removeFromParent();
    }
    GameModeAni* presentation = Sitting::shown<GameModeAni>();
    if (!presentation)
        throw std::runtime_error("no match begins");
    presentation->removeFromParent();

    const Global& global = Global::In();
    const Played& match = getPlayed();
    ++played;
    MatchResult result = match.result;
    result.mode = global.m_gameMode;
    result.isPlayOff = global.m_isPlayOff;
    for (const auto& [type, count] : match.counted)
        global.m_taskCenter->pushTaskUpdateAddQuene(type, count);
    TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfSingleGame(
        result.mode, result.leftSets, result.rightSets, result.player.smashes,
        result.player.perfectStrokes, result.player.skillUses);

    MatchEnd* end = MatchEnd::create(result);
    Director::get().getRunningScene()->addChild(end, 200);
    for (int seconds = 0; seconds < 60; ++seconds) {
        game.wait(0.5);
        if (!Sitting::shown<MatchEnd>())
            break;
        std::vector<Button*> buttons;
        if (Node* chest = Sitting::shown<LayerChestOpening>())
            Sitting::collectButtons(chest, buttons);
        else if (Node* question = Sitting::shown<PopUpLayer>())
            Sitting::collectButtons(question, buttons);
        else
            Sitting::collectButtons(end, buttons);
        std::erase_if(buttons, [](const Button* button) {
            const std::string& name = button->getName();
            return name.find("hare") != std::string::npos || name == "VideoBtn";
        });
        if (!buttons.empty())
            game.tap(buttons.back());
    }
    if (result.mode == GameMode::tournament)
        game.startAnew(); // he goes on with it another time
    reachMenu();
    closePopUps();
}

// Shopping

int Month::countAffordable()
{
    int count = 0;
    const UserInfo purse = player();
    if (SystemOpenConditionMgr::isOpened_EquipSystem())
        for (const EquipType kind : clothes)
            for (const auto& [ID, design] :
                 GameDataBaseManager::getInstance().getItems(kind).base) {
                Equip item;
                item.init(kind, ID);
                ItemView5* cell = ItemView5::create(item);
                const GearLooks looks = cell->getLooks();
                count += looks.owned ? looks.canUpgrade
                                     : looks.unlocked && looks.currency != Price::store &&
                                           canPay(purse, looks.price, looks.currency);
            }
    return count;
}

void Month::shop(DayReport& day)
{
    while (buyOne(day))
        closePopUps();
}

// First what he wears gets better, then he wants better things, then he learns.
bool Month::buyOne(DayReport& day)
{
    const UserInfo purse = player();
    if (!SystemOpenConditionMgr::isOpened_EquipSystem())
        return false;
    for (const EquipType kind : clothes) {
        const Ptr<ItemView5> worn(ItemView5::create(Global::In().m_player->worn(kind)));
        if (worn->getLooks().canUpgrade && ask([&](const auto& done) { worn->upgrade(done); }))
            return ++day.upgrades;
    }
    for (const EquipType kind : clothes) {
        const int quality = Global::In().m_player->worn(kind).getQuality();
        for (const auto& [ID, design] : GameDataBaseManager::getInstance().getItems(kind).base) {
            Equip item;
            item.init(kind, ID);
            const Ptr<ItemView5> cell(ItemView5::create(item));
            const GearLooks looks = cell->getLooks();
            const bool fits = item.getSex() == 0 || item.getSex() == purse.Sex;
            if (!looks.owned && looks.unlocked && fits && looks.currency != Price::store &&
                looks.quality > quality && canPay(purse, looks.price, looks.currency) &&
                ask([&](const auto& done) { cell->buy(done); }))
                return ++day.items;
        }
    }
    for (const auto& [ID, row] : GameDataBaseManager::getInstance().getSkillInfo().user) {
        Skill skill;
        skill.init(ID);
        const Ptr<SkillView5> cell(SkillView5::create(skill));
        const GearLooks looks = cell->getLooks();
        if (looks.owned ? looks.canUpgrade && ask([&](const auto& done) { cell->upgrade(done); })
                        : looks.unlocked && looks.currency != Price::store &&
                              canPay(purse, looks.price, looks.currency) &&
                              ask([&](const auto& done) { cell->buy(done); }))
            return ++day.skills;
    }
    TalentDataManager& talents = TalentDataManager::getInstance();
    talents.switchToUnlearnedTalentType();
    for (const TalentModel& talent : *talents.getCurrentTalentData()) {
        const bool inDiamonds = talent.base.BuyType == 1;
        if (talent.ownState || talent.base.UnlockValue > purse.Level ||
            (inDiamonds ? purse.DiamondsNum : purse.TicketsNum) < talent.base.BuyValue)
            continue;
        const int ID = talent.base.ID;
        if (ask([ID](const auto& done) {
                SocketSendMsgUtils_talentSystem::sendMsg_learnTalent(
                    "learn", ID, [done](bool success, const NetModelSpace::LearnTalent& reply) {
                        if (success) {
                            GameDataBaseManager& data = GameDataBaseManager::getInstance();
                            data.addTicket(-reply.cost.ticketsNum, "talents");
                            data.addDaimond(-reply.cost.diamondsNum, "talents");
                            TalentDataManager::getInstance().learnTalent(reply.talentID);
                        }
                        done(success);
                    });
            }))
            return ++day.talents;
    }
    return false;
}
