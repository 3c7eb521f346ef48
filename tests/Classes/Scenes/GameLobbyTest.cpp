/*
 * Tests the lobby from which the game modes are entered, logged in on a local server: what opens
 * at which level, what a running tournament shows, when a promotion match is offered, and how a
 * tournament is paid for and left. A test sets the level and other stored values first, then
 * builds a new lobby with open() or adds the layer it needs, taps, and asks shows() which layer
 * has come up. Changes that go through the server need a pass() before they count.
 */
#include "Classes/Career/TournamentCareer.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Match/PlayOffLayer.h"
#include "Classes/Scenes/MainMenu/MenuGameMode5.h"
#include "Classes/Scenes/Tournament/TournamentDifficutyLayer.h"
#include "Classes/Scenes/Tournament/TournamentLayer.h"
#include "Classes/Scenes/WorldCup/WorldCupLayer.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

struct GameLobby : Online {
    void SetUp() override
    {
        Online::SetUp();
        Global::In().initPlayerData();
        Global::initLanguage();
        // No tournament is running; 0 would already be the first round of one.
        Global::In().m_tournamentRound = -1;
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0);
    }
    static void setLevel(int level)
    {
        data().setUserLevel_network(level, {});
        pass(0);
    }
    void open()
    {
        scene->removeAllChildren();
        scene->addChild(MenuGameMode5::create());
        pass(0.5f);
    }
    std::string text(const char* name) { return findOfKind<Text>(scene, name)->getString(); }
    // Looks only at the direct children of the scene that is running now, which need not be the
    // fixture's own once the game has changed scenes.
    template <class Kind> static bool shows()
    {
        for (Node* child : Director::get().getRunningScene()->getChildren())
            if (dynamic_cast<Kind*>(child))
                return true;
        return false;
    }
};

} // namespace

TEST_F(GameLobby, EachModeOpensAtItsLevelAndSaysSoBefore)
{
    setLevel(5);
    open();
    tap("TournamentBtn");
    pass(1);
    EXPECT_FALSE(shows<TournamentDifficutyLayer>());
    // Level 5 is one short of what the tip names.
    EXPECT_EQ(text("TipsText").substr(0, 3), "LV6");
    tap("superLeagueBtn");
    EXPECT_FALSE(shows<WorldCupLayer>());

    setLevel(9);
    open();
    tap("TournamentBtn");
    EXPECT_TRUE(shows<TournamentDifficutyLayer>());
    // Back has to close only the difficulty layer, so that the lobby beneath can take the next
    // tap.
    Global::In().m_keyBackControl->keyBackCalled();
    pass(0);
    EXPECT_FALSE(shows<TournamentDifficutyLayer>());
    tap("superLeagueBtn");
    pass(0.1f);
    EXPECT_TRUE(shows<WorldCupLayer>());
}

TEST_F(GameLobby, ARunningTournamentTellsItsRound)
{
    setLevel(9);
    // Rounds 0 and 2 show text 118 and no mark. Round 3 shows 16 and round 6 shows 2, which is 16
    // halved three times. Round 7 shows 2 as well, but without the leading blank.
    const struct {
        int round, text;
        std::string mark;
    } cases[] = {{0, 118, ""}, {2, 118, ""}, {3, 117, " 16+"}, {6, 117, " 2+"}, {7, 117, "2+"}};
    for (const auto& c : cases) {
        Global::In().m_tournamentRound = c.round;
        open();
        EXPECT_EQ(text("TUnlockText"), getStringWithId(c.text)) << c.round;
        EXPECT_EQ(text("stageNumText"), c.mark) << c.round;
    }
    tap("TournamentBtn");
    EXPECT_TRUE(shows<TournamentLayer>());
    EXPECT_EQ(Global::In().m_gameMode, GameMode::tournament);
}

// Who has won often gets no more points for yet another win.
TEST_F(GameLobby, APromotionIsOfferedWhenTheWinReachesIt)
{
    preferences().setInt("continueWinV3X", 11);
    const int next = getLvlRank(2);
    // Even after eleven wins in a row, a win is counted as 31 points. With 32 missing it falls one
    // short of the next rank and no promotion is offered; with 31 it gets there.
    for (const int missing : {32, 31}) {
        Global::In().m_player->rankPoints = next - missing;
        MenuGameMode5::startMatch();
        EXPECT_EQ(shows<PlayOffLayer>(), missing == 31) << missing;
        // A layer from this case must not be found in the next one.
        newScene();
    }
}

TEST_F(GameLobby, NobodyLeavesATournamentBeforeHeSeesHisPrize)
{
    setLevel(9);
    TournamentCareer::enter(0, {});
    pass(0);
    TournamentCareer::getStanding();
    // The group rounds are filled in by hand instead of being played. A round equal to groupRounds
    // is the first one after them.
    Global::In().m_tournamentBracket->entrants[TournamentBracket::player].results = {2, 2, 2};
    Global::In().m_tournamentRound = TournamentBracket::groupRounds;
    TournamentCareer::getStanding();
    TournamentCareer::countMatch(0, 2, false);
    pass(0.1f);
    scene->addChild(TournamentLayer::create(false));
    pass(0.3f);
    // Pressed while the layer has only just come up, when leaving would skip the prize.
    Global::In().m_keyBackControl->keyBackCalled();
    pass(5);
    ASSERT_EQ(Director::get().getRunningScene(), scene);
    EXPECT_TRUE(find("rewardBtn")->isVisible());
}

TEST_F(GameLobby, ThirdAndEighthWinBringNewsOnce)
{
    // Stage is the number of wins that the next news waits for, and next is the stage expected
    // afterwards. The third win moves 3 to 8 and the eighth moves 8 to 100. Nothing changes when
    // the wins have passed the stage (4 against 3), when the stage is neither 3 nor 8, or at level
    // 8.
    const struct {
        int level, stage, wins, next;
    } cases[] = {{9, 3, 3, 8}, {9, 8, 8, 100}, {9, 3, 4, 3}, {9, 1, 1, 1}, {8, 8, 8, 8}};
    for (const auto& c : cases) {
        setLevel(c.level);
        UserDefaultNetDataCenter::setDataForKey(
            {{"unlock_stage", c.stage}, {"winMatchV3X", c.wins}}, {});
        pass(0);
        open();
        const bool news = c.next != c.stage;
        EXPECT_EQ(find("popupText") != nullptr, news) << c.wins;
        if (news)
            tap("YES");
        pass(0);
        EXPECT_EQ(UserDefaultNetDataCenter::getDataForKey("unlock_stage").asInt(), c.next);
    }
}

TEST_F(GameLobby, ATournamentStartsOnlyWhenItIsPaid)
{
    setLevel(9);
    // Adds the difference, so the player has exactly 160 whatever he started with.
    data().addCoin_network(160 - coins(), "test", {});
    pass(0);
    scene->addChild(TournamentDifficutyLayer::create());
    pass(0.5f);
    tap("lessBtn"); // there is no easier one
    EXPECT_EQ(text("costCoinText"), "0");
    // More taps than there are steps: the choice must stop at the hardest one.
    for (int i = 0; i < 7; ++i)
        tap("MoreBtn");
    EXPECT_EQ(text("costCoinText"), "200");
    EXPECT_EQ(text("Num_Coins"), "0-455");
    EXPECT_EQ(find("ChestRewardNode")->getChildren().size(), 1u);

    // Too poor for the hardest
    tap("PlayBtn");
    // 160 coins don't cover the 200, so an offer comes up and must be closed before the buttons
    // can be used again.
    declineOffer();
    tap("lessBtn");
    tap("lessBtn");
    EXPECT_EQ(text("costCoinText"), "150");

    // What the server doesn't take starts nothing.
    server->addFault("401 code 402");
    tap("PlayBtn");
    pass(0.1f);
    EXPECT_FALSE(shows<TournamentLayer>());
    EXPECT_TRUE(shows<TournamentDifficutyLayer>());
    // Asked of the server itself, so the fee wasn't taken there either.
    EXPECT_EQ(coins(), 160);
    EXPECT_EQ(UserDefaultNetDataCenter::getDataForKey("currentDifficulty").asInt(), 0);

    pass(3); // the complaint goes
    server->clearFaults();
    tap("PlayBtn");
    pass(0.1f);
    EXPECT_TRUE(shows<TournamentLayer>());
    EXPECT_FALSE(shows<TournamentDifficutyLayer>());
    // The 160 coins less the fee of 150.
    EXPECT_EQ(coins(), 10);
    EXPECT_EQ(Global::In().m_tournamentRound, 0);
    EXPECT_EQ(UserDefaultNetDataCenter::getDataForKey("currentDifficulty").asInt(), 3);
}
