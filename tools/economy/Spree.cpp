#include "tools/economy/Spree.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Events/AnniversaryDataManager.h"
#include "Classes/Events/AnniversaryUtils.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskOnceDataManager.h"
#include "Classes/Goals/TaskVideoDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/Scenes/Events/DatedEvents.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/Season/LevelActivityMainLayerV5.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"
#include "host/desktop/Hands.h"
#include "tools/economy/Ledger.h"
#include "tools/economy/StorePhone.h"
#include "tools/sessions/Sitting.h"

#include <algorithm>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

namespace {

constexpr int evenings = 5, apart = 40'000;
// When a spree begins, by turns: in the season, at Christmas, in the week of the holiday, at the
// sign-in, and when the anniversary's tasks have a day and a half left.
constexpr double beginnings[] = {Sitting::noon, 1'577'700'000, 1'570'350'000, 1'573'650'000,
                                 1'542'435'000};
constexpr int mishaps = 15;       // of a hundred texts
constexpr unsigned longest = 300; // seconds of an evening

// The ways from the menu to where something is paid or got.
const char* const doors[] = {
    "ShopNode/BottomButton",        "ShopNode/BottomButton",        "TrophyNode/BottomButton",
    "TaskDailyIcon5/BottomButton",  "TaskDailyIcon5/BottomButton",  "DailySignInNode/BottomButton",
    "StrengthPlayerNode/Button",    "StrengthPlayerNode/Button",    "StrengthPlayerNode/Button",
    "ChestNode00/ForegroundButton", "ChestNode01/ForegroundButton", "ChestNode02/ForegroundButton",
    "ChestNode03/ForegroundButton", "PhysicalPowerNode5/Button",
};
// Whatever leads to a match or to another account.
const char* const avoided[] = {"MainMenuBtnsNode", "SettingNode", "UserProfileNode", "PlayBtn",
                               "RightNode"};

bool isAvoided(const Node* node)
{
    for (; node; node = node->getParent())
        if (std::ranges::find(avoided, node->getName()) != std::end(avoided))
            return true;
    return false;
}

// It counts what was paid.
std::unique_ptr<Host> makePhone(const std::string& folder)
{
    files().write(folder + "/device-id", std::string(32, '0'));
    return makeStorePhone(folder, [folder](const std::string& product) {
        const std::string paid = folder + "/paid." + product;
        files().write(paid, files().readBytes(paid).value_or("") + "1");
    });
}

class Evening {
public:
    Evening(const std::string& folder, unsigned seed, int number)
        : folder(folder), number(number),
          game(folder, seed * 1000 + unsigned(number),
               beginnings[seed % std::size(beginnings)] + number * apart, makePhone(folder)),
          ledger(*game.database, folder + "/ledger")
    {
        game.line->watched = [this](const std::string& text, const auto& work) {
            ledger.watch(text, work);
        };
    }
    std::string play();
    const Ledger& getLedger() const { return ledger; }

private:
    void makeRich();
    void browse();
    void visitSeason();
    void visitEvent();
    void progressEvents();
    void tapSomething();
    void drag();
    void earn();
    std::string compare();
    std::string countBalls();
    std::string countDeliveries();

    const std::string folder;
    const int number;
    Sitting game;
    Ledger ledger;
};

std::string Evening::play()
{
    if (!game.reachMenu())
        return "the player doesn't reach the menu";
    if (number == 0)
        makeRich();
    const bool last = number == evenings - 1;
    if (!last)
        game.endAfter(1 + game.draw(12'000) / 60.0);
    game.line->mishaps = mishaps;
    for (int i = 0; (!last || i < 20) && ledger.getProblem().empty(); ++i) {
        const bool isSeason = LevelActivityDataManager::getInstance().getActiviyStage() ==
                              LevelActivityDataManager::playable;
        if (game.draw(isSeason ? 6 : 3) == 0)
            isSeason ? visitSeason() : visitEvent();
        else if (game.draw(3))
            browse();
        else
            earn();
        game.answerPopUps();
        if (!Sitting::shown<MainLayer5>()) {
            game.startAnew();
            if (!game.reachMenu())
                return "the player is stuck";
        }
    }
    return ledger.getProblem().empty() ? compare() : ledger.getProblem();
}

void Evening::makeRich()
{
    const int account = NetDataCenter::getUserLogin().basicUserInfo.ID;
    const auto some = [this](int most) {
        return game.draw(4) ? most / 2 + game.draw(most / 2) : 0;
    };
    game.sessions->run(account, "206",
                       Json()
                           .append("CoinsNum", some(40'000))
                           .append("DiamondsNum", some(3000))
                           .append("TicketsNum", some(60))
                           .append("BlocksNum", some(300)));
    game.sessions->run(account, "203", Json().append("Level", 8 + game.draw(20)));
    // All of the season's levels are won, and nothing is collected.
    Json levels = Json::array();
    for (int id = 0; id < 50; ++id)
        levels.add(Json().append("ID", id).append("FinishState", 1).append("ProgressReward", 0));
    game.sessions->run(account, "1602",
                       Json()
                           .append("tableName", "UserLevelActivity_SF2020")
                           .append("userLevelInfos", std::move(levels)));
    LevelActivityUtils::setHasCompletedLevelActivityTutorial();
    game.startAnew();
    game.reachMenu();
}

void Evening::visitSeason()
{
    LevelActivityUtils::replaceSceneToLevelActivityMain();
    game.wait(4);
    for (int taps = 3 + game.draw(12); taps > 0 && Sitting::shown<LevelActivityMainLayerV5>();
         --taps) {
        tapSomething();
        game.wait(game.draw(4) ? game.draw(20) / 10.0 : 0);
    }
    game.answerPopUps();
    if (Node* back = findShown("BackBtn"))
        game.tap(back);
    game.wait(5);
}

void Evening::visitEvent()
{
    std::vector<void (*)()> ways;
    for (const DatedEvent& event : getDatedEvents())
        if (event.open && event.isOn())
            ways.push_back(event.open);
    if (ways.empty())
        return;
    // Most of what can be tapped there leads away, so he comes again.
    for (int taps = 0, last = 10 + game.draw(30); taps < last && Sitting::shown<MainLayer5>();
         ++taps) {
        if (taps % 8 == 0) {
            ways[std::size_t(game.draw(int(ways.size())))]();
            game.wait(0.7);
        }
        tapSomething();
        game.wait(game.draw(4) ? game.draw(20) / 10.0 : 0);
    }
}

void Evening::progressEvents()
{
    AnniversaryDataManager& anniversary = AnniversaryDataManager::getInstance();
    if (AnniversaryUtils::getProgressStateOfAnniversary() == AnniversaryUtils::running)
        for (const int ID : anniversary.getShowingTasks()) {
            const TaskTypeModel& type = anniversary.getTask(ID)->MyTaskInfoModel.MyTaskTypeModel;
            anniversary.report({type.MyGameMode, type.GoalType, 1 + game.draw(100)});
        }
    // The season's matches
    LevelPhysicalPowerByQv::addPhysicalPower(-game.draw(3), {});
    NationalDay2019::In().updateActivityTask(NationalDay2019TaskType(1 + game.draw(6)), 5);
}

// Goes somewhere and taps what is there.
void Evening::browse()
{
    Node* door = findShown(doors[game.draw(int(std::size(doors)))]);
    if (!door)
        return;
    game.tap(door);
    game.wait(game.draw(3) ? 1.5 : 0.1);
    for (int taps = 3 + game.draw(12); taps > 0 && Sitting::shown<MainLayer5>(); --taps) {
        if (game.draw(5) == 0)
            drag();
        tapSomething();
        game.wait(game.draw(4) ? game.draw(20) / 10.0 : 0);
    }
    if (Node* back = findShown("BackBtn"))
        game.tap(back);
    game.wait(1);
}

void Evening::tapSomething()
{
    std::vector<Button*> buttons;
    const auto& layers = Director::get().getRunningScene()->getChildren();
    // What is on top comes first, as for every player.
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        Sitting::collectButtons(*layer, buttons);
        std::erase_if(buttons, isAvoided);
        if (!buttons.empty() && game.draw(4))
            break;
    }
    if (buttons.empty())
        return;
    const Ptr<Node> chosen(buttons[std::size_t(game.draw(int(buttons.size())))]);
    game.tap(chosen.get());
    for (int again = game.draw(6) ? 0 : 1 + game.draw(3); again > 0 && chosen->isRunning(); --again)
        game.tap(chosen.get());
}

void Evening::drag()
{
    Input& input = Director::get().input();
    const Size size = Director::get().getWindowSize();
    const float y = size.height * float(2 + game.draw(6)) / 10;
    const float step = game.draw(3) ? -60 : 60;
    Vec2 place{size.width / 2, y};
    input.touch(0, TouchPhase::began, place);
    for (int i = 0; i < 6; ++i) {
        game.turn();
        place.x += step;
        input.touch(0, TouchPhase::moved, place);
    }
    input.touch(0, TouchPhase::ended, place);
    game.wait(0.5);
}

// What only matches bring: a chest, points, and tasks that are done.
void Evening::earn()
{
    progressEvents();
    switch (game.draw(7)) {
    case 0:
        game.playMatch();
        break;
    case 1:
        OpenChestDataManager::getInstance().insertChestInfoModelIntoChestSlot_network(game.draw(6),
                                                                                      {});
        break;
    case 2:
        TrophyFacadeTools::deltaAddCount_network(1 + game.draw(26), 100, {});
        break;
    case 3:
        if (TaskCenter* tasks = Global::In().m_taskCenter.get())
            tasks->updateTask(game.draw(18), 10 + game.draw(100), true);
        break;
    case 4: {
        const Skill& skill = Global::In().m_player->skill;
        skill.setPointsNum_network(skill.getPointsNum() + 40, {});
        break;
    }
    default:
        if (TaskNormalDataManager* tasks = TaskNormalDataManager::getInstance())
            tasks->refreshProgress_NormalTaskWithUserTaskInfoModelIndex(game.draw(4), 100);
        TaskOnceDataManager::getInstance().refreshProgressOfOnceTaskWithTaskId(5);
        TaskVideoDataManager::getInstance().refreshProgressOfVideoTask();
    }
    game.wait(game.draw(3));
}

std::string Evening::compare()
{
    if (!game.settle())
        return "something waits for ever";
    // What was paid and not delivered comes at the next start.
    if (countKeptPurchases(folder) > 0) {
        game.startAnew();
        if (!game.reachMenu())
            return "the player can't come back";
        game.wait(5);
    }
    const Belongings before = lookAtBelongings();
    game.startAnew();
    if (!game.reachMenu())
        return "the player can't come back";
    if (const std::string changed = difference(before, lookAtBelongings()); !changed.empty())
        return "the server keeps something else:" + changed;
    const std::string balls = countBalls();
    return balls.empty() ? countDeliveries() : balls;
}

// The anniversary's balls are the phone's: those that its tasks brought, but for what was drawn.
std::string Evening::countBalls()
{
    const auto sum = [](const char* what) {
        return GameDataBaseManager::getInstance().execScalar(std::string("SELECT ifnull(sum(") +
                                                             what + ";");
    };
    const int draws = sum("usedCount), 0) FROM UserLuckyDraw");
    const int earned = sum("RewardCount), 0) FROM UserTaskInfo_Anniversary AS own JOIN TaskInfo ON "
                           "TaskInfo.ID = own.TaskId WHERE own.TaskState = 1");
    const int left = AnniversaryDataManager::getInstance().getCountOfBadmintonBallYouOwned();
    if (draws != ledger.countDraws())
        return std::to_string(ledger.countDraws()) + " draws were paid, and " +
               std::to_string(draws) + " noted";
    return left + draws * AnniversaryDataManager::ballsForOneDraw == earned
               ? ""
               : std::to_string(earned) + " balls earned, " + std::to_string(left) +
                     " left after " + std::to_string(draws) + " draws";
}

// What was paid was delivered, and so often.
std::string Evening::countDeliveries()
{
    game.wait(5);
    const std::string mark = folder + "/paid.";
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::string path = entry.path().string();
        if (!path.starts_with(mark))
            continue;
        const std::string product = path.substr(mark.size());
        const int paid = int(files().readBytes(path).value_or("").size());
        if (const int got = ledger.countDeliveries(product); got != paid)
            return product + " was paid " + std::to_string(paid) + " times and delivered " +
                   std::to_string(got) + " times";
    }
    return "";
}

[[noreturn]] void playEvening(const std::string& folder, unsigned seed, int number, bool tells)
{
    alarm(longest);
    Evening evening(folder, seed, number);
    const std::string problem = evening.play();
    files().write(folder + "/problem", problem);
    if (tells && number == evenings - 1)
        for (const auto& [name, count] : evening.getLedger().getTrades().members())
            std::printf("%s %d\n", name.c_str(), count.asInt());
    std::fflush(stdout);
    std::_Exit(0);
}

} // namespace

std::string playSpree(unsigned seed, bool tells)
{
    const std::string folder =
        std::filesystem::temp_directory_path() / ("spree-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    std::string problem;
    for (int number = 0; number < evenings && problem.empty(); ++number) {
        const pid_t game = fork();
        if (game == 0)
            playEvening(folder, seed, number, tells);
        int status = 0;
        waitpid(game, &status, 0);
        if (WIFSIGNALED(status) && WTERMSIG(status) != SIGKILL)
            problem = "ended by signal " + std::to_string(WTERMSIG(status));
        else if (!WIFSIGNALED(status))
            problem = WEXITSTATUS(status) ? "ended with " + std::to_string(WEXITSTATUS(status))
                                          : files().readBytes(folder + "/problem").value_or("");
        if (!problem.empty())
            problem = "evening " + std::to_string(number + 1) + ": " + problem;
    }
    std::filesystem::remove_all(folder);
    return problem;
}
