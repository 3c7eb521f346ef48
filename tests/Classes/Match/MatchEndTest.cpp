// What a match brings, and the screens that show it.

#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/LevelUpLayer.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/Match/SummaryLayer.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/Scenes/Loading.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

TEST(MatchRewards, AChestMayBeBetterForAVideo)
{
    const struct {
        const char* name;
        ChestQuestion asked;
        int chest, videoChest;
        bool fits;
    } cases[] = {
        {"a loss brings none",
         {.chest = -1, .wins = 1, .every = 2, .hasRewardVideo = true},
         -1,
         -1,
         false},
        {"most wins offer one",
         {.chest = 1, .wins = 3, .every = 2, .hasRewardVideo = true},
         1,
         35,
         true},
        {"each second one doesn't",
         {.chest = 1, .wins = 4, .every = 2, .hasRewardVideo = true},
         1,
         -1,
         true},
        {"but the day's first does",
         {.chest = 0, .wins = 4, .isFirstToday = true, .every = 2, .hasMainVideo = true},
         0,
         34,
         true},
        {"never without a place",
         {.chest = 2, .wins = 3, .every = 2, .hasRewardVideo = true, .slotsFull = true},
         2,
         -1,
         false},
        {"a share of none is all",
         {.chest = 2, .wins = 3, .every = 0, .hasRewardVideo = true},
         2,
         -1,
         true},
    };
    for (const auto& c : cases) {
        const ChestOffer offer = offerChests(c.asked);
        EXPECT_EQ(offer.chest, c.chest) << c.name;
        EXPECT_EQ(offer.videoChest, c.videoChest) << c.name;
        EXPECT_EQ(offer.fits, c.fits) << c.name;
        EXPECT_EQ(offer.videoOffered, c.videoChest >= 0) << c.name;
    }
}

struct MatchEndScreens : Screens {
    void SetUp() override
    {
        Screens::SetUp();
        Global::In().initPlayerData();
        Global::In().m_gameMode = GameMode::ranked;
    }
    std::string words(const char* name)
    {
        auto* text = dynamic_cast<Text*>(find(name));
        return text ? text->getString() : "no " + std::string(name);
    }
};

TEST_F(MatchEndScreens, TheSummaryCountsThroughEveryLevel)
{
    SummaryLayer* summary = SummaryLayer::create();
    summary->initBaseData(-18, 50, true);
    summary->initLevelData(3, 130, {40, 60, 100}, 100);
    summary->initSkillData(7, 10, 5, "Skill-Agility.png");
    scene->addChild(summary);
    EXPECT_EQ(words("levelProgressText"), "130/40");
    pass(2.7f);
    EXPECT_EQ(words("rankNum"), "-18");
    EXPECT_EQ(words("coinNum"), "+50");
    EXPECT_EQ(words("levelProgressText"), "90/60");
    EXPECT_EQ(words("levelNumText"), "4");
    tap("continueBtn");
    EXPECT_FALSE(find("titleRibbon")) << "the button isn't there yet";
    pass(3);
    EXPECT_EQ(words("levelProgressText"), "30/100");
    EXPECT_EQ(words("levelNumText"), "5");
    tap("continueBtn");
    pass(0.5f);
    EXPECT_TRUE(find("titleRibbon")) << "the new level";
}

TEST_F(MatchEndScreens, ALevelWithoutALinkOfItsOwnSharesTheGames)
{
    HttpDataManager::setHttpCallbackData({"a:1", "de", 101});
    setSetting("shareLink", "https://game.example");
    phone->answer("getSwitchCn", true);
    data().getUserInfoPtr_forNetwork()->Level = 5;
    scene->addChild(LevelUpLayer::create());
    pass(2);
    tap("shareBtn_1");
    setSetting("shareLink", "");
    HttpDataManager::resetWhenSwitchAccount();
    const auto shared = phone->calls("shareToPlatform");
    ASSERT_EQ(shared.size(), 1u);
    EXPECT_EQ(shared[0].arguments, (HostArguments{3, "https://game.example"}));
}

TEST_F(MatchEndScreens, AModeWithoutRanksShowsNone)
{
    SummaryLayer* summary = SummaryLayer::create();
    scene->addChild(summary);
    summary->initBaseData(-1, 0, false); // his last point
    EXPECT_TRUE(find("rankPanel")->isVisible());
    summary->initBaseData(MatchRewards::noRank, 0, false);
    EXPECT_FALSE(find("rankPanel")->isVisible());
    EXPECT_EQ(words("coinNum"), "+0");
}

// The match's end on a server
struct RankedMatchEnd : Online {
    void SetUp() override
    {
        Online::SetUp();
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0);
        Global::In().initPlayerData();
        Global::In().m_gameMode = GameMode::ranked;
        PreLoadAIWithPhysicalEnergy::saveAIId(5, 5, 5)->initLocalAIData();
        preferences().setInt("loseRank", -18);
    }
    void end(int leftSets, int rightSets, bool quit = false)
    {
        MatchResult result;
        result.mode = Global::In().m_gameMode;
        result.leftSets = leftSets;
        result.rightSets = rightSets;
        result.quit = quit;
        scene->addChild(MatchEnd::create(result));
        pass(2);
    }
};

TEST_F(RankedMatchEnd, AVictoryCountsAtBothEnds)
{
    const int before = coins();
    end(2, 0);
    pass(1.5f); // the result stands for a while
    EXPECT_TRUE(find("rankNum")) << "the summary";
    EXPECT_EQ(coins(), before + 50);
    EXPECT_EQ(data().getUserInfo().CoinsNum, before + 50);
    EXPECT_EQ(onServer("204")["RanksNum"].asInt(), 21);
    EXPECT_EQ(Global::In().m_player->rankPoints, 21);
    EXPECT_EQ(UserDefaultNetDataCenter::getDataForKey("winMatchV3X").asInt(), 1);
    EXPECT_EQ(preferences().getInt("loseRank"), 0);
}

TEST_F(RankedMatchEnd, WhoGivesUpGetsNothingButACount)
{
    const int before = coins();
    end(1, 0, true);
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(onServer("204")["RanksNum"].asInt(), 0);
    EXPECT_EQ(UserDefaultNetDataCenter::getDataForKey("totalMatchV3X").asInt(), 1);
    EXPECT_EQ(UserDefaultNetDataCenter::getDataForKey("winMatchV3X").asInt(), 0);
}

TEST_F(RankedMatchEnd, RatingIsThankedForOnceOnAllPhones)
{
    OnlineParamCenter::getInstance().initParams(*Json::parse(R"({"rateSwitch":"normal"})"));
    for (const int wins : {19, 49}) {
        UserDefaultNetDataCenter::setDataForKeyLocal("winMatchV3X", Value(wins));
        preferences().remove("newVersionRated"); // another phone
        const int before = coins();
        end(2, 0);
        if (find("YES"))
            tap("YES");
        pass(0.5f);
        EXPECT_EQ(coins(), before + 50 + (wins == 19 ? 500 : 0)) << wins;
        newScene();
    }
    EXPECT_TRUE(std::ranges::any_of(phone->calls("eventAnalyisSumParms"), [](const auto& call) {
        return std::get<std::string>(call.arguments[1])
            .ends_with(R"({"key":"shown","value":"matchWin"}])");
    }));
    OnlineParamCenter::getInstance().initParams(*Json::parse(R"({"rateSwitch":"off"})"));
}

// What the server didn't take brings nothing, and doesn't hold the player.
TEST_F(RankedMatchEnd, ARefusedMatchLeadsBack)
{
    const int before = coins();
    ASSERT_TRUE(server->addFault("206 code 100"));
    end(2, 0);
    EXPECT_FALSE(find("rankNum"));
    pass(2);
    EXPECT_NE(Director::get().getRunningScene(), scene);
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(preferences().getInt("loseRank"), -18);
}

TEST_F(RankedMatchEnd, ARefusalsNoticeStaysUntilItIsAnswered)
{
    int logins = 0;
    notices.backToLogin = [&] {
        ++logins;
        show(Scene::create());
    };
    const struct {
        const char *name, *fault;
        GameMode mode;
        bool toLogin;
    } cases[] = {
        {"ranked", "* code 203", GameMode::ranked, true},
        {"tournament", "* code 203", GameMode::tournament, true},
        {"world cup", "* code 203", GameMode::worldCup, true},
        {"season", "* code 203", GameMode::levelActivity, true},
        {"two phones", "* code 203", GameMode::localNet, true},
        {"a busy server leaves the way back", "* code 402", GameMode::ranked, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        logins = 0;
        server->clearFaults();
        ASSERT_TRUE(server->addFault(c.fault));
        Global::In().m_gameMode = c.mode;
        end(0, 2);
        pass(3);
        ASSERT_EQ(Director::get().getRunningScene(), scene);
        tap("YES");
        pass(0.1f);
        EXPECT_EQ(logins, c.toLogin);
        EXPECT_EQ(Director::get().getRunningScene() == scene, c.toLogin);
    }
}

} // namespace
