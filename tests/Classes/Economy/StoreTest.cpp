#include "Classes/Core/CommonUtils.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/Scenes/SettingLayer.h"
#include "Classes/Scenes/Shop/SellPopUps.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/base/Scheduler.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Economy/Purse.h"

namespace {

const std::string gems60 = "p3_rkkd5528390.gems60.099", gems130 = "p3_rkkd5528390.gems130.199";

struct Store : Purse {
    std::vector<kPurchaseResult> results;
    bool storeKeeps = false;

    void SetUp() override
    {
        Purse::SetUp();
        Global::In().initPlayerData();
        IAPUtils::getInstance().initIAP();
        own(0, 0);
    }
    void TearDown() override
    {
        IAPUtils::destroyInstance();
        Purse::TearDown();
    }
    void buy(const std::string& sku)
    {
        CommonUtils::purchaseSkuWithCallback(
            sku, [this](kPurchaseResult result) { results.push_back(result); });
    }
    // What the store still keeps, as it says at the next start.
    void restore(const std::vector<std::string>& skus)
    {
        for (const std::string& sku : skus)
            hostCallbacks::SendStuff(sku, true);
        hostCallbacks::QueryRestoreFinished();
        pass(0.5f);
    }
    // From now on it answers by itself, and lets go of 60 diamonds so long after it was told to.
    void openStore(float seconds)
    {
        phone->answer("restore", [this](const auto&) {
            if (storeKeeps)
                hostCallbacks::SendStuff(gems60, true);
            hostCallbacks::QueryRestoreFinished();
            return engine::HostValue();
        });
        phone->answer("consumePurchaseCN", [this, seconds](const auto&) {
            if (seconds == 0)
                storeKeeps = false;
            else
                engine::Scheduler::get().schedule(scene, {"consume", seconds, 0},
                                                  [this](float) { storeKeeps = false; });
            return engine::HostValue();
        });
    }
    void pay()
    {
        buy(gems60);
        storeKeeps = true;
        hostCallbacks::SendStuff(gems60, false);
    }
    // The process ends here, and another one begins.
    void restart()
    {
        WWebSocketUtils::cleanSomeDataWhenRelogin();
        IAPUtils::destroyInstance();
        ADSdk::destroyInstance();
        ASSERT_TRUE(logIn());
        IAPUtils::getInstance().initIAP();
        player = HttpDataManager::getUniqueUserId();
        data().getUserInfoPtr_forNetwork()->DiamondsNum = onServer("204")["DiamondsNum"].asInt();
    }
    // The same with another player.
    void restartAs(const std::string& device)
    {
        HttpDataManager::resetWhenSwitchAccount();
        HttpDataManager::setHttpCallbackData({server->address(), "cn", 101});
        phone->answer("getUniquePsuedoID", device);
        restart();
    }
    int diamonds() { return onServer("204")["DiamondsNum"].asInt(); }
    std::size_t consumed() const { return phone->calls("consumePurchaseCN").size(); }
};

TEST_F(Store, APurchaseIsHandedOutOnceThoughTheHostRepeatsItself)
{
    buy(gems60);
    hostCallbacks::SendStuff(gems60, false);
    hostCallbacks::SendStuff(gems60, false);
    pass(0.5f);
    EXPECT_EQ(results, std::vector{kPurchaseResult::delivered});
    expectBoth(0, 60, 0);
    EXPECT_EQ(consumed(), 1u);
    EXPECT_TRUE(ADSdk::getInstance().m_noAd);
    EXPECT_EQ(engine::preferences().getString("UnFinishedDistributePacks"), "");
    // For the second one the store was asked. It keeps nothing.
    EXPECT_EQ(phone->calls("restore").size(), 1u);

    buy(gems60);
    hostCallbacks::SendStuff("", false);
    buy("no such product");
    pass(0.5f);
    EXPECT_EQ(results, (std::vector{kPurchaseResult::delivered, kPurchaseResult::error,
                                    kPurchaseResult::cancelled}));
    expectBoth(0, 60, 0);
}

TEST_F(Store, WhatTheStoreStillNamesIsNotPaidAgain)
{
    buy(gems60);
    for (int reports = 0; reports < 3; ++reports)
        hostCallbacks::SendStuff(gems60, false);
    pass(0.5f);
    // Both answers are from before the store heard that the player has it.
    restore({gems60});
    restore({gems60});
    expectBoth(0, 60, 0);
    // It never heard so, as the phone was switched off.
    const std::size_t told = consumed();
    restart();
    restore({gems60});
    expectBoth(0, 60, 0);
    EXPECT_EQ(consumed(), told + 1);
    restore({});

    // Another one, which the game never heard of.
    ADSdk::getInstance().restore();
    restore({gems60});
    expectBoth(0, 120, 0);

    // A code brings a product, too.
    ADSdk::getInstance().useRedemptionCodeWithCallBack("GOLD", [](bool) {
        IAPUtils::getInstance().distributeForCode(
            std::exchange(ADSdk::getInstance().m_pendingSku, ""), {});
    });
    hostCallbacks::RedemptionCodeResult(true, gems60);
    hostCallbacks::RedemptionCodeResult(true, gems60);
    hostCallbacks::SendStuff(gems60, false);
    pass(0.5f);
    restore({gems60});
    expectBoth(0, 180, 0);
}

TEST_F(Store, APaymentThatComesLateIsNotTakenForTheLastOne)
{
    const auto payElsewhere = [&] {
        storeKeeps = true;
        restart();
        IAPUtils::getInstance().checkNotFinished_callOnlyOnce();
    };
    const struct {
        const char* first;
        float storeTakes, playsOn;
        std::function<void()> comes;
    } cases[] = {
        {"bought here", 0, 0.5f, [&] { pay(); }},
        {"bought on another phone", 0, 0.5f, payElsewhere},
        {"bought in a slow store", 2, 4, [&] { pay(); }},
        {"bought just before a kill", 2, 4,
         [&] {
             pay();
             pass(0.2f);
             payElsewhere();
         }},
    };
    for (const auto& [first, storeTakes, playsOn, comes] : cases) {
        SCOPED_TRACE(first);
        own(0, 0);
        openStore(storeTakes);
        comes();
        pass(playsOn);
        expectBoth(0, 60, 0);
        payElsewhere();
        pass(4);
        expectBoth(0, 120, 0);
    }
    const std::size_t asked = phone->calls("restore").size();
    pass(20);
    EXPECT_EQ(phone->calls("restore").size(), asked) << "nothing is left to ask about";
}

TEST_F(Store, WhoTapsAgainBeforeTheStoreLetsGoGetsNothingForFree)
{
    openStore(2);
    pay();
    pass(0.2f);
    ADSdk::getInstance().restore();
    buy(gems60);
    pass(1);
    hostCallbacks::SendStuff("", false); // it sells nothing that it still keeps
    pass(4);
    expectBoth(0, 60, 0);
    EXPECT_EQ(engine::preferences().getString("DeliveredPurchases"), "");
}

TEST_F(Store, WhatArrivesWhileTheServerIsAskedIsNotPaidAgain)
{
    server->addFault("406:1 delay 1");
    buy(gems60);
    hostCallbacks::SendStuff(gems60, false);
    restore({gems60});
    EXPECT_EQ(consumed(), 1u);
    ADSdk::getInstance().restore();
    for (int wait = 0; wait < 20; ++wait) {
        pass(0.1f);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    expectBoth(0, 60, 0);
}

TEST_F(Store, WhatWasCutOffArrivesOnceAfterTheNextStart)
{
    // The server hands it out, and the game never hears of it.
    buy(gems60);
    hostCallbacks::SendStuff(gems60, false);
    engine::Director::get().turn(1 / 60.0f);
    for (int wait = 0; wait < 1000 && onServer("204")["DiamondsNum"].asInt() == 0; ++wait)
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    ASSERT_EQ(consumed(), 0u);
    // The store's answer comes when he has just been logged out.
    WWebSocketUtils::cleanSomeDataWhenRelogin();
    IAPUtils::destroyInstance();
    restore({gems60});
    restart();
    // Another one was paid, and the game ended before it heard of that.
    restore({gems60, gems130});
    EXPECT_EQ(consumed(), 2u);
    expectBoth(0, 190, 0);
    restore({});
    expectBoth(0, 190, 0);
}

TEST_F(Store, WhatAPlayerPaidWaitsForHimWhoeverPlaysNext)
{
    const struct {
        const char* moment;
        std::function<void()> cutOff;
    } cases[] = {
        {"the game never heard of it", [] {}},
        {"the server never heard of it",
         [&] {
             server->addFault("206:1 lose-request");
             hostCallbacks::SendStuff(gems60, false);
             engine::Director::get().turn(1 / 60.0f);
         }},
        {"the game never heard the answer",
         [&] {
             hostCallbacks::SendStuff(gems60, false);
             engine::Director::get().turn(1 / 60.0f);
             for (int wait = 0; wait < 1000 && diamonds() == 0; ++wait)
                 std::this_thread::sleep_for(std::chrono::milliseconds(2));
         }},
    };
    for (const auto& [moment, cutOff] : cases) {
        SCOPED_TRACE(moment);
        const std::string buyer = std::string("buyer to whom ") + moment;
        restartAs(buyer);
        own(0, 0);
        const std::size_t consumedBefore = consumed();
        buy(gems60);
        cutOff();
        restartAs("another");
        own(0, 0);
        restore({gems60});
        expectBoth(0, 0, 0);
        EXPECT_EQ(consumed(), consumedBefore);
        // He may use a code for the same.
        IAPUtils::getInstance().distributeForCode(gems60, {});
        pass(0.5f);
        expectBoth(0, 60, 0);
        EXPECT_EQ(consumed(), consumedBefore);

        restartAs(buyer);
        restore({gems60});
        expectBoth(0, 60, 0);
        EXPECT_EQ(consumed(), consumedBefore + 1);
    }
}

TEST_F(Store, ADeliveryThatAnOlderVersionBeganIsThePlayersOwn)
{
    for (const bool arrived : {false, true}) {
        SCOPED_TRACE(arrived);
        own(0, 0);
        const std::string number = arrived ? "11-22" : "33-44";
        engine::preferences().setString("UnFinishedDistributePacks", gems60);
        engine::preferences().setString("UnFinishedDistributePacks_" + gems60, number);
        if (arrived)
            onServer("401", R"({"delivered_)" + gems60 + R"(":")" + number + R"("})");
        ADSdk::getInstance().restore();
        restore({gems60});
        expectBoth(0, arrived ? 0 : 60, 0);
    }
    EXPECT_EQ(consumed(), 2u);
}

TEST_F(Store, WhatWaitsComesBeforeACode)
{
    // Paid, and the game never heard of it.
    scene->addChild(SettingLayer::create());
    pass(0.5f);
    tap("RedemptionCodeBtn");
    pass(0.5f);
    dynamic_cast<engine::TextField*>(find("inputText"))->setString("GOLD");
    tap("confirmTxt");
    EXPECT_TRUE(phone->calls("useRedemptionCode").empty());
    restore({gems60});
    expectBoth(0, 60, 0);
    restore({}); // it has let go
    ASSERT_EQ(phone->calls("useRedemptionCode").size(), 1u);
    hostCallbacks::RedemptionCodeResult(true, gems60);
    pass(0.5f);
    expectBoth(0, 120, 0);
}

TEST_F(Store, ACodesProductSurvivesTheGame)
{
    server->addFault("206:1 lose-request");
    IAPUtils::getInstance().distributeForCode(gems60, {});
    engine::Director::get().turn(1 / 60.0f);
    restart();
    restore({});
    expectBoth(0, 60, 0);
    restore({});
    expectBoth(0, 60, 0);
}

TEST_F(Store, WhoHasPaidHearsThatItWillCome)
{
    server->addFault("206:1 code 100");
    buy(gems60);
    hostCallbacks::SendStuff(gems60, false);
    pass(0.5f);
    EXPECT_EQ(results, std::vector{kPurchaseResult::cancelled});
    EXPECT_TRUE(find("YES"));
    expectBoth(0, 0, 0);
    scene->removeAllChildren();
    // He taps again, and the store sells nothing that it still keeps.
    buy(gems60);
    hostCallbacks::SendStuff("", false);
    restore({gems60});
    expectBoth(0, 60, 0);
    scene->removeAllChildren();
    buy(gems60);
    hostCallbacks::SendStuff("", false);
    pass(0.5f);
    EXPECT_FALSE(find("YES")) << "he only turned back";
}

TEST_F(Store, TheStoreKeepsWhatTheServerRefused)
{
    data().getUserInfoPtr_forNetwork()->CoinsNum = 0;
    ADSdk::getInstance().m_noAd = true;
    WWebSocketUtils::cleanSomeDataWhenRelogin(); // nobody is there
    buy(gems60);
    hostCallbacks::SendStuff(gems60, false);
    pass(0.5f);
    EXPECT_EQ(results, std::vector{kPurchaseResult::cancelled});
    EXPECT_EQ(consumed(), 0u);
    restart();
    IAPUtils::getInstance().checkNotFinished_callOnlyOnce();
    EXPECT_EQ(phone->calls("restore").size(), 1u);
    restore({gems60});
    expectBoth(0, 60, 0);
    EXPECT_EQ(consumed(), 1u);
    EXPECT_TRUE(ADSdk::getInstance().m_noAd);
}

TEST_F(Store, APackWithClothesDressesThePlayer)
{
    const std::string pack = "p3_rkkd5528390.championpack.799";
    buy(pack);
    hostCallbacks::SendStuff(pack, false);
    pass(0.5f);
    EXPECT_EQ(results, std::vector{kPurchaseResult::delivered});
    for (const auto& [kind, id] : {std::pair{EquipType::Shirt, 22},
                                   {EquipType::Pants, 27},
                                   {EquipType::Pants, 28},
                                   {EquipType::Socks, 12}})
        EXPECT_EQ(data().getUserItem(kind, id).OwnState, 1) << id;
    EXPECT_EQ(data().getUserItem(EquipType::Pants, 27).UseState, 1);
    EXPECT_TRUE(UserDefaultNetDataCenter::getDataForKey("hasBoughtChampionPackage").asBool());
}

TEST_F(Store, AChampionWhoHasPartsGetsDiamondsForThem)
{
    for (const auto& [kind, id] : {std::pair{EquipType::Shirt, 22}, {EquipType::Socks, 12}}) {
        Equip part;
        part.init(kind, id);
        part.own_network({});
    }
    pass(0.5f);
    EXPECT_TRUE(ChampionPackageLayerV5::shouldShowChampionPackage_localLogic());
    EXPECT_EQ(ChampionPackageLayerV5::caculateDiamondsCnt(), 240);
    ChampionPackageLayerV5* offer = ChampionPackageLayerV5::create();
    bool bought = false;
    offer->setCloseCallback([&](bool success) { bought = success; });
    const auto reported = [this] {
        std::string actions;
        for (const auto& call : phone->calls("eventAnalyisSumParms"))
            if (std::get<std::string>(call.arguments[0]) == "offer") {
                const auto values = engine::Json::parse(std::get<std::string>(call.arguments[1]));
                actions += values->elements().back()["value"].asString() + " ";
            }
        return actions;
    };
    scene->addChild(offer);
    pass(0.5f);
    EXPECT_EQ(reported(), "");
    tap("BuyBtn");
    hostCallbacks::SendStuff("", false); // he turned back
    pass(1);
    EXPECT_TRUE(find("BuyBtn"));
    tap("BuyBtn");
    hostCallbacks::SendStuff("p3_rkkd5528390.championpack.799", false);
    pass(1.5f);
    EXPECT_FALSE(find("BuyBtn"));
    EXPECT_TRUE(bought);
    EXPECT_EQ(reported(), "click click close ");
    expectBoth(0, 240, 0);
    EXPECT_FALSE(ChampionPackageLayerV5::shouldShowChampionPackage_localLogic());
}

TEST_F(Store, TheStarterPackHoldsMoreOnItsFirstDay)
{
    const auto offered = [&](int secondsAgo) {
        const auto start = std::int64_t(engine::secondsSince1970()) - secondsAgo;
        UserDefaultNetDataCenter::setDataForKeyLocal("newStartPackageTime",
                                                     engine::Value(std::to_string(start)));
        scene->addChild(SellPopUpLimit::create());
        pass(0.5f);
        const std::string diamonds =
            dynamic_cast<engine::Text*>(find("diamondNumText"))->getString();
        phone->forgetCalls();
        tap("BuyBtn");
        hostCallbacks::SendStuff("", false);
        pass(0.5f);
        tap("CloseBtn");
        std::string tokens;
        for (const auto& call : phone->calls("trackEvent"))
            tokens += " " + std::get<std::string>(call.arguments[0]);
        return diamonds + tokens;
    };
    const char* const firstDaysToken = "purchaseStart:p3_rkkd5528390.startergift4.099";
    setSetting(firstDaysToken, "first1");
    setSetting("starterBuyToken", "later1");
    EXPECT_EQ(offered(86000), "X 100 first1");
    EXPECT_EQ(offered(86500), "X 50 later1");
    setSetting(firstDaysToken, "");
    setSetting("starterBuyToken", "");
}

TEST_F(Store, InterstitialsSpareNewPlayersAndWhoPaid)
{
    using Ads = InterstitialAdsManager;
    const auto leave = [&](Ads::EN_CURRENT_SHOWING_PANEL panel) {
        engine::advanceWallClock(100);
        Ads::checkAndShowInterstitial_fromCurrentShowingSceneToMainScene(panel);
        return phone->calls("showInterstitial").size();
    };
    UserDefaultNetDataCenter::setDataForKeyLocal("winMatchV3X", engine::Value(6));
    EXPECT_EQ(leave(Ads::profile), 0u);
    UserDefaultNetDataCenter::setDataForKeyLocal("winMatchV3X", engine::Value(7));
    EXPECT_EQ(leave(Ads::profile), 1u);
    EXPECT_EQ(leave(Ads::profile), 1u) << "once a day";
    EXPECT_EQ(leave(Ads::task), 2u);
    ADSdk::getInstance().m_noAd = true;
    EXPECT_EQ(leave(Ads::setting), 2u);
}

} // namespace
