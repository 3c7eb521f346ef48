// The slots where chests wait, and the row of the main menu that shows them.

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Economy/ChestRewardData.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/NetSystem/Connection/NetTimeSys.h"
#include "Classes/Scenes/Chests/MenuChest5.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

struct ChestSlots : Online {
    MenuChest5* menu = nullptr;

    void SetUp() override
    {
        Online::SetUp();
        data().initUserInfo_network();
        chests().initData_auto_network();
        phone->answer("hasVideoWithPage", true);
    }
    void TearDown() override
    {
        OpenChestDataManager::destroyInstance();
        Online::TearDown();
    }
    static OpenChestDataManager& chests() { return OpenChestDataManager::getInstance(); }
    static UserChestInfoModel& slot(int i) { return chests().getUserChestInfoModelsVector()[i]; }
    void win(int chest)
    {
        chests().insertChestInfoModelIntoChestSlot_network(chest, {});
        pass(0.1f);
    }
    void openMenu()
    {
        menu = MenuChest5::create();
        scene->addChild(menu);
        pass(1.5f); // a new chest arrives
    }
    // As if the phone had slept.
    static void sleep(double seconds)
    {
        advanceWallClock(seconds);
        NetTimeSys::askForTime("req_time", {});
        pass(2.1f);
    }
    void tapSlot(int i) { tap("ChestNode0" + std::to_string(i)); }
    // Opens a chest of seven diamonds, as the game shows it, until it offers them twice; tells
    // where.
    Vec2 reachDoubleDiamonds()
    {
        m_screenSize = {1136, 640};
        phone->answer("getSwitchCn", true);
        ChestRewardData diamonds;
        diamonds.imageName = "diamondCOIN.png";
        diamonds.count = 7;
        notices.chestOpened(0, {diamonds}, {}, true);
        for (int taps = 0; taps < 2; ++taps) {
            pass(0.5f);
            tap("Panel_touch");
            pass(1);
        }
        Node* offer = find("popupText")->getParent()->getParent()->getParent();
        return middleOf(findByName(offer->getChildByTag(11), "Button_1"));
    }
    static void tapAt(Vec2 place)
    {
        for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            Director::get().input().touch(0, phase, place);
            pass(0);
        }
    }
    void expectSameSlots()
    {
        const Json told = onServer("306")["userChestInfoModels"];
        for (int i = 0; i < OpenChestDataManager::slotCount; ++i) {
            EXPECT_EQ(told[i]["hasChest"].asBool(), slot(i).hasChest) << i;
            EXPECT_EQ(told[i]["isUnlocked"].asBool(), slot(i).isUnlocked) << i;
            EXPECT_EQ(told[i]["startOpenTime"].asInt(), slot(i).startOpenTime) << i;
        }
        EXPECT_EQ(onServer("204")["DiamondsNum"].asInt(), data().getUserInfo().DiamondsNum);
        EXPECT_EQ(coins(), data().getUserInfo().CoinsNum);
    }
};

TEST_F(ChestSlots, TimeAndPriceFollowTheServersClock)
{
    const struct {
        const char* name;
        int started, unlockTime; // seconds ago; 0: not started
        UserChestInfoModel::OpenState state;
        int left, price;
    } cases[] = {
        {"waits", 0, 10800, UserChestInfoModel::waiting, 10800, 18},
        {"a started ten minutes cost a diamond", 1199, 1800, UserChestInfoModel::unlocking, 601, 2},
        {"and no more than they are", 1200, 1800, UserChestInfoModel::unlocking, 600, 1},
        {"the last second", 1799, 1800, UserChestInfoModel::unlocking, 1, 1},
        {"ready on time", 1800, 1800, UserChestInfoModel::ready, 0, 0},
    };
    const int now = int(NetTimerCenter::getTimeSince1970InSeconds());
    for (const auto& c : cases) {
        UserChestInfoModel chest;
        chest.isUnlocked = chest.hasChest = true;
        chest.chest.unlockTime = c.unlockTime;
        chest.startOpenTime = c.started ? now - c.started : 0;
        EXPECT_EQ(chest.getChestOpenStateWhenHasChest(), c.state) << c.name;
        EXPECT_EQ(chest.getLeftedTimeInSecondsToUnlock(), c.left) << c.name;
        EXPECT_EQ(chest.openNowNeededDiamonsCount(), c.price) << c.name;
    }
    EXPECT_EQ(UserChestInfoModel().openNowNeededDiamonsCount(), 999) << "a locked slot";
}

TEST_F(ChestSlots, AWonChestUnlocksWhileThePhoneSleepsAndPaysOut)
{
    win(1); // two hours
    openMenu();
    tapSlot(0);
    tap("Button_Unlock");
    pass(0.2f);
    ASSERT_EQ(slot(0).getChestOpenStateWhenHasChest(), UserChestInfoModel::unlocking);
    sleep(7100);
    auto* time = dynamic_cast<Text*>(find("TopDescriptionText"));
    EXPECT_EQ(time->getString().substr(0, 4), "00:0") << "the clock runs on: " << time->getString();
    tapSlot(0);
    EXPECT_TRUE(find("Button_OpenNow")->isShown());
    sleep(120);
    EXPECT_FALSE(find("Button_OpenNow")->isShown()) << "ready chests need no diamonds";

    tapSlot(0);
    pass(0.3f);
    ASSERT_TRUE(find("Panel_touch")) << "it opens at once";
    EXPECT_FALSE(slot(0).hasChest);
    expectSameSlots();
    constexpr int openChests = 8;
    EXPECT_EQ(
        onServer("901", R"({"isNewDay":false})")["taskInfoModels"][openChests]["curNum"].asInt(),
        1);
    for (int taps = 0; taps < 12 && find("Panel_touch"); ++taps) {
        tap("Panel_touch");
        pass(2);
    }
    EXPECT_FALSE(find("Panel_touch")) << "the last tap leaves";
}

TEST_F(ChestSlots, DiamondsAndVideosSaveTime)
{
    for (const int chest : {2, 1}) // four hours, and two
        win(chest);
    openMenu();
    tapSlot(0);
    tap("Button_Unlock");
    pass(0.2f);
    tapSlot(1);
    EXPECT_FALSE(find("Button_Unlock")->isShown()) << "one at a time";
    const int before = data().getUserInfo().DiamondsNum;
    tap("Button_OpenNow");
    pass(0.3f);
    EXPECT_EQ(before, 20);
    EXPECT_FALSE(slot(1).hasChest) << "two hours cost 12 diamonds";
    expectSameSlots();

    tap("CloseBtn");
    pass(1);
    tapSlot(0);
    tap("Button_OpenNow");
    pass(0.3f);
    EXPECT_TRUE(slot(0).hasChest) << "too poor";
    declineOffer();
    const int started = slot(0).startOpenTime;
    tap("Button_OpenNowVideo");
    ADSdk::getInstance().m_videoCallBack();
    pass(0.3f);
    EXPECT_EQ(slot(0).startOpenTime, started - 1800);
    expectSameSlots();
}

TEST_F(ChestSlots, AVideoDoublesTheDiamondsThoughTheScreenIsGone)
{
    const Vec2 place = reachDoubleDiamonds();
    const int before = data().getUserInfo().DiamondsNum;
    const auto tapTwice = [&] {
        tapAt(place);
        tapAt(place);
    };
    tapTwice();
    EXPECT_EQ(phone->calls("playVideoWithPage").size(), 1u);
    hostCallbacks::AdClosed(); // not watched to its end
    pass(0);
    tapTwice();
    EXPECT_EQ(phone->calls("playVideoWithPage").size(), 2u);
    hostCallbacks::WatchedVedio();
    hostCallbacks::AdClosed();
    Director::get().turn(0);
    tapTwice();
    EXPECT_EQ(phone->calls("playVideoWithPage").size(), 2u);
    newScene();
    pass(0.3f);
    EXPECT_EQ(data().getUserInfo().DiamondsNum, before + 7);
    EXPECT_EQ(onServer("204")["DiamondsNum"].asInt(), before + 7);
}

TEST_F(ChestSlots, AHostsQuestionStandsOverTheChestWhichIsDoubledOnce)
{
    phone->answer("getAdType", true);
    const Vec2 place = reachDoubleDiamonds();
    const int before = data().getUserInfo().DiamondsNum;
    const auto questions = [this] {
        return std::ranges::count_if(scene->getChildren(), [](Node* child) {
            return dynamic_cast<PopUpLayer*>(child) != nullptr;
        });
    };
    const Vec2 yes = {708, 174};
    tapAt(place);
    tapAt(place);
    pass(0.5f);
    EXPECT_EQ(questions(), 1);
    tapAt(yes);
    ASSERT_EQ(phone->calls("playVideoWithPage").size(), 1u);

    // The reward is told after the video's end, when he has asked for another one.
    hostCallbacks::AdClosed();
    pass(0);
    tapAt(place);
    hostCallbacks::WatchedVedio();
    pass(0.5f);
    tapAt(yes);
    hostCallbacks::WatchedVedio();
    pass(0.5f);
    EXPECT_EQ(onServer("204")["DiamondsNum"].asInt(), before + 7);
}

TEST_F(ChestSlots, AVideoIsReportedOnceHeHasAgreedToIt)
{
    phone->answer("getAdType", true);
    win(2);
    openMenu();
    tapSlot(0);
    tap("Button_Unlock");
    pass(0.2f);
    tapSlot(0);
    for (const std::string reply : {"NO", "YES"}) {
        phone->forgetCalls();
        tap("Button_OpenNowVideo");
        pass(0.5f);
        tap(reply);
        EXPECT_EQ(phone->calls("countEventMap").size(), reply == "YES" ? 1u : 0u) << reply;
    }
}

TEST_F(ChestSlots, ASlotCostsItsPriceOnce)
{
    data().addDaimond(100, "test");
    onServer("206", R"({"DiamondsNum":100})");
    openMenu();
    tapSlot(4);
    EXPECT_FALSE(find("Button_UnlockSlot")->isShown()) << "the fourth comes first";
    tapSlot(2);
    tap("Button_UnlockSlot");
    tap("Button_UnlockSlot");
    pass(0.3f);
    EXPECT_TRUE(slot(2).isUnlocked);
    EXPECT_EQ(data().getUserInfo().DiamondsNum, 60);
    expectSameSlots();
}

TEST_F(ChestSlots, WithoutRoomNothingArrives)
{
    win(0);
    win(0);
    EXPECT_TRUE(chests().isUnlockedChestSlotsAllHaveChests());
    bool success = true;
    chests().insertChestInfoModelIntoChestSlot_network(0, [&](bool done) { success = done; });
    pass(0.1f);
    EXPECT_FALSE(success);
    EXPECT_FALSE(
        chests().insertChestInfoModelIntoChestSlotWithStartOpenTime(ChestInfoModel::read(0), 0));
    expectSameSlots();
}

TEST_F(ChestSlots, WhoLeavesBeforePuttingAWonChestAwayFindsItInASlotOnce)
{
    OpenChestDataManager::noteWonChest(3);
    pass(0.1f);
    for (int time = 0; time < 2; ++time) {
        openMenu();
        EXPECT_EQ(slot(0).chestId, 3);
        EXPECT_FALSE(slot(1).hasChest);
        expectSameSlots();
        menu->removeFromParent();
    }
}

} // namespace
