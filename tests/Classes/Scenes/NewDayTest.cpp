#include "Classes/Scenes/NewDay.h"
#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "Classes/Economy/ShopSystemTimer.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskVideoDataManager.h"
#include "Classes/Scenes/Events/LotteryLayer.h"
#include "Classes/Scenes/Goals/MenuDailyTaskLayer.h"
#include "Classes/Scenes/Shop/IapOptions.h"
#include "Classes/Scenes/Shop/MenuShop.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Scrolling.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

constexpr int day = 86400;

struct Days : OnlineNode {
    void SetUp() override
    {
        OnlineNode::SetUp();
        phone->answer("hasVideoWithPage", true);
        onServer("203", R"({"Level":9,"CoinsNum":50000,"DiamondsNum":500})");
        ASSERT_TRUE(logIn());
        data().initUserInfo_network();
    }
    void TearDown() override
    {
        NewDay::stop();
        scene->removeAllChildren();
        TaskCommonUtils::resetWhenSwitchAccount();
        ShopSystemTimer::destroyInstance();
        ChestVideoFreeDataManager::destroyInstance();
        OnlineNode::TearDown();
    }
    // The game is started at noon of this day of December 2019.
    void start(int dayOfMonth)
    {
        std::tm noon{};
        noon.tm_year = 2019 - 1900;
        noon.tm_mon = 11;
        noon.tm_mday = dayOfMonth;
        noon.tm_hour = 12;
        setWallClock(double(std::mktime(&noon)));
        UserDefaultNetDataCenter::preGetAllNetUserDefault([](bool) { Global::In().initDays({}); });
        pass(0.1f);
        NewDay::watch();
    }
    // Until the game looks at its clock, it doesn't know.
    static void sleep(int seconds)
    {
        advanceWallClock(seconds);
        NetTimerCenter::catchUp(seconds);
    }
    static int daysBegun() { return preferences().getInt("days"); }
    int diamonds() { return onServer("204")["DiamondsNum"].asInt(); }
    void tapIn(Node* card, const char* button)
    {
        for (const auto phase : {TouchPhase::began, TouchPhase::ended})
            Director::get().input().touch(0, phase, middleOf(findByName(card, button)));
        pass(0);
    }
};

TEST_F(Days, ADayBeginsByTheServersClockAndOnce)
{
    start(10);
    // The phone's clock alone is set ahead.
    server->addFault("16:1 clock -86400");
    sleep(day);
    pass(3);
    EXPECT_EQ(daysBegun(), 0);
    EXPECT_FALSE(NewDay::isDue());

    server->addFault("16 lose-request");
    sleep(day);
    pass(30);
    EXPECT_EQ(daysBegun(), 0) << "without an answer";
    EXPECT_TRUE(scene->getChildren().empty()) << "and without a word";
    server->clearFaults();
    pass(20);
    EXPECT_EQ(daysBegun(), 1);

    server->addFault("406:1 clock -86400");
    UserDefaultNetDataCenter::preGetAllNetUserDefault({});
    pass(3);
    EXPECT_EQ(daysBegun(), 1) << "the server's clock is set back";

    server->addFault("401:1 code 402");
    sleep(2 * day);
    pass(30);
    EXPECT_TRUE(NewDay::isDue()) << "the server was busy";
    EXPECT_TRUE(scene->getChildren().empty());
    pass(40);
    EXPECT_FALSE(NewDay::isDue());
}

TEST_F(Days, ATapOnYesterdaysPriceBuysNothing)
{
    start(24);
    const auto shop = [](auto position) { return [=] { return MenuShop::create(position); }; };
    const struct {
        const char* name;
        std::function<Node*()> open;
        const char *button, *price, *today;
    } cases[] = {
        {"the wheel", [] { return LotteryLayer::create(); }, "lotteryBtnDiamond", "lotteryBtnFree",
         nullptr},
        {"the shop's tickets", shop(MenuShop::tickets), "buyWithCoinsBtn", "pointNumTxt_coins",
         "2700"},
        {"the offer of tickets",
         [] {
             return PopUpConfirmLayer::createWithNodeVector(-1, -1, -1,
                                                            {IapTalentsChestNode::load()});
         },
         "BuyBtn", "BuyBtnText", "2700"},
    };
    // The shop's cards have the same nodes; each shows its own.
    const std::function<Node*(Node*, const char*)> showing = [&](Node* node, const char* name) {
        Node* found = node->getName() == name && node->isShown() ? node : nullptr;
        for (Node* child : node->getChildren())
            found = found ? found : showing(child, name);
        return found;
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        UserDefaultNetDataCenter::setDataForKeyLocal("Chrismas2019LotteryFree", Value(false));
        preferences().setInt("UserDefaults_CountOfBoughtOfTicketsChest", 5);
        show(c.open());
        Node* button = showing(scene, c.button);
        ASSERT_TRUE(button);
        sleep(day);
        tapIn(button->getParent(), c.button);
        pass(2);
        EXPECT_EQ(diamonds(), 500);
        Node* price = showing(scene, c.price);
        ASSERT_TRUE(price);
        EXPECT_TRUE(!c.today || static_cast<Text*>(price)->getString() == c.today);
    }
}

TEST_F(Days, ChristmasEndsOnTheScreensThatAreOpen)
{
    start(31);
    show(MenuShop::create(MenuShop::diamonds));
    Node* offer = IapDiamondsSmallPileNode::load(FactoryOfIapDiamondsModel::getAll()[0]);
    scene->addChild(offer);
    scene->addChild(LotteryLayer::create());
    const auto doubled = [&] {
        return findByName(find("diamonds0"), "Node_Christmas2019")->isVisible() +
               findByName(offer, "Node_Christmas2019")->isVisible();
    };
    EXPECT_EQ(doubled(), 2);
    sleep(day);
    pass(2);
    EXPECT_EQ(doubled(), 0);
    EXPECT_FALSE(find("lotteryBtnFree"));
}

TEST_F(Days, MondayBringsItsTasksToTheOpenPanel)
{
    start(8);
    TaskVideoDataManager::getInstance().completeVideoTask();
    TaskNormalDataManager& tasks = *TaskNormalDataManager::getInstance();
    tasks.completeNormalTask(0);
    tasks.refreshTaskMannually(1); // the next change costs a diamond
    show(MenuDailyTaskLayer::createAndInitFromCsb());
    EXPECT_FALSE(find("TaskVideoPanel"));
    tapIn(nodeNamed<ListView>(scene, "ListView")->getItems()[2], "RefreshButton");
    ASSERT_TRUE(find("Center_Panel"));

    sleep(day);
    pass(2);
    EXPECT_FALSE(find("Center_Panel")) << "it asks for yesterday's diamond";
    EXPECT_TRUE(find("TaskVideoPanel"));
    EXPECT_EQ(tasks.getSlot(0)->TaskState, UserTaskInfoModel::inProgress);
}

} // namespace
