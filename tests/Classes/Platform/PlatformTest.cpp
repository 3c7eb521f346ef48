#include "Classes/Core/Settings.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/base/Events.h"
#include "engine/base/MainThread.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/host/HostCalls.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

using engine::files;
using engine::StandInHost;

namespace {
struct PlatformTest : testing::Test {
    TemporaryFolder folder;
    std::string package = folder.path + "package/";
    // Belongs to the engine from setHost() in SetUp until TearDown sets none; this pointer only
    // serves to read the calls.
    StandInHost* host = new StandInHost();

    void SetUp() override
    {
        std::filesystem::create_directories(package + "ResourcesV300");
        files().setPackageRoot(package);
        files().setWritableFolder(folder.path + "own");
        engine::setHost(std::unique_ptr<engine::Host>(host));
    }
    void TearDown() override
    {
        ADSdk::destroyInstance();
        // Static, so it outlives the instance destroyed above and has to be cleared by hand.
        ADSdk::m_loginCallBack = nullptr;
        FacebookAnalytics::PurgeAnalyticsController();
        GameDbMgrNetVersus::destroyInstance();
        engine::closePreferences();
        engine::setHost(nullptr);
        // Work still queued may refer to locals of the test that has just ended, so it must not
        // run in the next one.
        engine::mainThread().discardWaiting();
        files().setPackageRoot("");
    }

    // Plays a host's answer to its end: the callback is fired, then the main thread runs what it
    // queued.
    void report(const std::function<void()>& callback)
    {
        StandInHost::fire(callback);
        engine::mainThread().runWaiting();
    }
    std::string text(const StandInHost::Call& call, std::size_t i)
    {
        // A missing argument or one that is no string throws, which fails the test.
        return std::get<std::string>(call.arguments.at(i));
    }
};
} // namespace

TEST_F(PlatformTest, AWatchedVideoPaysOnce)
{
    int watched = 0;
    auto& sdk = ADSdk::getInstance();
    sdk.playVideoWithCallBack([&] { ++watched; }, "gift");
    ASSERT_EQ(host->calls("playVideoWithPage").size(), 1u);
    EXPECT_EQ(text(host->calls("playVideoWithPage")[0], 0), "gift");
    // Fired without report(), to look at the count between the two steps.
    StandInHost::fire(hostCallbacks::WatchedVedio);
    EXPECT_EQ(watched, 0) << "not on the host's thread";
    engine::mainThread().runWaiting();
    // A second answer for the same video finds no callback waiting, so the count stays at 1.
    report(hostCallbacks::WatchedVedio);
    EXPECT_EQ(watched, 1);

    // A callback may start the next video.
    sdk.playVideoWithCallBack([&] { sdk.playVideoWithCallBack([&] { watched += 10; }, "gift"); },
                              "gift");
    // The first report runs the outer callback, which stores the inner one; the second runs that
    // and makes 11 of 1. If the stored callback were cleared after its run instead of before, the
    // inner one would be lost.
    report(hostCallbacks::WatchedVedio);
    report(hostCallbacks::WatchedVedio);
    EXPECT_EQ(watched, 11);
}

TEST_F(PlatformTest, ResultsMeetTheCallbackThatIsPending)
{
    std::string got;
    const auto note = [&](const char* what) {
        return [&got, what](bool good) { got += what + std::string(good ? "+" : "-"); };
    };
    auto& sdk = ADSdk::getInstance();
    sdk.shareToPlatform(1, "text", note("old"));
    // Takes the place of the callback above, so "old" never gets into the result.
    sdk.shareToPlatform(2, "text", note("share"));
    report([] { hostCallbacks::shareResult(true); });
    report([] { hostCallbacks::shareResult(false); });
    EXPECT_EQ(got, "share+share-") << "it stays for later results";

    ASSERT_TRUE(files().write(package + "shareLinkEn.xml",
                              "<plist><dict><key>normalShare</key><string></string>"
                              "<key>matchWin_3</key><string>https://won</string></dict></plist>"));
    setSetting("shareLink", "https://game");
    // This call finds its link under matchWin_3. For the next one the file has nothing but an
    // empty normalShare, so the shareLink setting is used.
    sdk.shareWithCallBack(3, 3, note("link"));
    sdk.shareWithCallBack(9, 0, note("link"));
    ASSERT_EQ(host->calls("share").size(), 2u);
    EXPECT_EQ(text(host->calls("share")[0], 1), "https://won");
    EXPECT_EQ(text(host->calls("share")[1], 1), "https://game") << "the game's own page";
    setSetting("shareLink", "");

    got.clear();
    ASSERT_TRUE(files().write(package + "ResourcesV300/ItemData.json",
                              R"([{"id":"a","productid":"storeA"},{"id":"b"}])"));
    sdk.useRedemptionCodeWithCallBack("code", note("code"));
    report([] { hostCallbacks::RedemptionCodeResult(true, "storeA"); });
    EXPECT_EQ(got, "code+");
    // The host reports the store's product, and the row in ItemData.json turns storeA back into
    // the game's own id.
    EXPECT_EQ(sdk.m_pendingSku, "a");
    EXPECT_EQ(sdk.getIdOfCNVersion("b"), "") << "not the row before";

    got.clear();
    sdk.loginWithCallBack(3, [&](bool good, SocialAccountUserInfo) { got += good ? "in" : "out"; });
    EXPECT_EQ(host->calls("ccjLoginWithThirdPartyAccount").size(), 1u);
    // Drops the share callback together with the instance. The login callback is static and stays,
    // and an empty login result reaches it as a failure.
    ADSdk::destroyInstance();
    report([] { hostCallbacks::shareResult(true); });
    report([] { hostCallbacks::getLoginResult(""); });
    EXPECT_EQ(got, "out") << "only a login outlives the account";
}

TEST_F(PlatformTest, TellsTheNetworkState)
{
    std::string heard;
    for (const char* name : {"networkOn", "networkOff"})
        engine::NotificationCentre::get().addObserver(
            this, name, [&heard, name](engine::Ref*) { heard += name; });
    // Upper and lower case matter: wifi and mobile mean that there is a network, while WIFI is
    // taken for none.
    for (const char* state : {"wifi", "WIFI", "mobile"})
        report([=] { hostCallbacks::onNetStateChanged(state); });
    // The observers hold a reference to the local string, so they must go before the test ends.
    engine::NotificationCentre::get().removeObserver(this);
    EXPECT_EQ(heard, "networkOnnetworkOffnetworkOn");
}

TEST_F(PlatformTest, RemembersTheLastInterstitial)
{
    // Kept as text and too large for 32 bits: a narrower type on the way would change it.
    engine::preferences().setString("interstitialTime", "5000000000");
    EXPECT_EQ(ADSdk::getInstance().m_lastInterstitialTime, 5000000000);
}

TEST_F(PlatformTest, AdvertisesToNobodyWhoLearnsOrPaid)
{
    auto& sdk = ADSdk::getInstance();
    const auto advertise = [&] {
        sdk.showBanner();
        sdk.showInterstitial(true, 2, "page");
        // Two counts in one number, banners in the tens and interstitials in the units. The host's
        // record grows through the whole test, so 21 after 11 means one more banner and no further
        // interstitial.
        return host->calls("showBanner").size() * 10 + host->calls("showInterstitial").size();
    };
    m_tutorialStep = 2;
    EXPECT_EQ(advertise(), 0u);
    m_tutorialStep = TutorialTools::allDone;
    EXPECT_EQ(advertise(), 11u);
    sdk.m_noAd = true;
    EXPECT_EQ(advertise(), 21u) << "the banner is the host's to hide";
}

TEST_F(PlatformTest, EventsTravelUnderTheirNames)
{
    auto& analytics = FacebookAnalytics::SharedAnalyticsController();
    analytics.AnalyticPushParam(7, {{1, "12"}}, 3);
    engine::mainThread().runWaiting();
    EXPECT_TRUE(host->calls().empty()) << "without name files nothing is sent";

    // Written only after the first attempt, so the names must be read again and not be remembered
    // as missing.
    files().write(package + "ResourcesV300/EventJson.json",
                  R"([{"ID":"7","EventName":"ad","Parms":"1,8"},{"ID":"8"}])");
    files().write(package + "ResourcesV300/EventParamJson.json",
                  R"([{"ID":"1","Key":"A"},{"ID":"8","Key":"B"},{"ID":"9"}])");
    // The pairs keep their order and their duplicates. Parameter 9 has no Key in its row and
    // travels under an empty one, and the quote and the backslash must come out escaped.
    analytics.AnalyticPushParam(7, {{1, "12"}, {8, "a\"\\b"}, {9, ""}, {1, "13"}}, 3);
    analytics.AnalyticPushParam(7, {}, 0);
    analytics.AnalyticPushParam(8, {}, 0);
    EXPECT_TRUE(host->calls().empty()) << "a later turn sends it";
    engine::mainThread().runWaiting();
    const auto sums = host->calls("eventAnalyisSumParms");
    // Three events were pushed, but 8 has no EventName and isn't sent.
    ASSERT_EQ(sums.size(), 2u);
    EXPECT_EQ(text(sums[0], 0), "ad");
    EXPECT_EQ(text(sums[0], 1), R"([{"key":"A","value":"12"},{"key":"B","value":"a\"\\b"},)"
                                R"({"key":"","value":""},{"key":"A","value":"13"}])");
    EXPECT_EQ(std::get<int>(sums[0].arguments[2]), 3);
    EXPECT_EQ(text(sums[1], 1), "[]");

    // Unlike the events above, this one goes out at once, and under an empty name although 99 is
    // unknown. A map holds one value for a key, and the first, 12, wins over 13.
    analytics.AnalyticPushParamWithUmeng(99, {{1, "12"}, {1, "13"}}, 3);
    const auto maps = host->calls("sendEventMap");
    ASSERT_EQ(maps.size(), 1u);
    EXPECT_EQ(text(maps[0], 0), "");
    EXPECT_EQ(std::get<engine::HostMap>(maps[0].arguments[1]), (engine::HostMap{{"A", "12"}}));
}

TEST_F(PlatformTest, OneConnectionServesTheFileOpenedLast)
{
    {
        // The scope closes this connection before the game opens the file.
        engine::CppSQLite3DB db;
        db.open(package + "netversusbadmintonV300.db");
        db.execDML("CREATE TABLE animation (x); INSERT INTO animation VALUES (1), (NULL)");
    }
    const std::string own = files().writableFolder();
    auto* db = &GameDbMgrNetVersus::getInstance();
    EXPECT_EQ(db->execScalar("SELECT count(*) FROM animation"), 2);
    // SQLite sorts NULL before 1, and a NULL is read as 0.
    EXPECT_EQ(db->execScalar("SELECT x FROM animation ORDER BY x"), 0);
    EXPECT_EQ(db->update("DELETE FROM animation"), 2);
    GameDbMgrNetVersus::destroyInstance();

    db = &GameDbMgrNetVersus::getInstance();
    // The rows were deleted in the game's own copy; copying the package's file again would bring
    // back 2.
    EXPECT_EQ(db->execScalar("SELECT count(*) FROM animation"), 0) << "not copied a second time";
    db->openDataBaseWithFullPath(own + "razoruvor.ur");
    // The file opened last has no such table. The failure shows as an empty result and in
    // lastCallFailed().
    EXPECT_TRUE(db->getQuery("SELECT * FROM animation").eof());
    EXPECT_TRUE(db->lastCallFailed());
    db->closeDataBase();
    EXPECT_EQ(db->execScalar("SELECT 1"), 0) << "closed until a file is opened";
}
