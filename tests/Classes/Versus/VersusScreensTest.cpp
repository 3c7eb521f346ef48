// What players of a match between two phones press, choose from, and win.

#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/Scenes/MainMenu/PlayerIdentity.h"
#include "Classes/Versus/Court/CourtView.h"
#include "Classes/Versus/Court/GameButtonControllerLayer.h"
#include "Classes/Versus/Lobby/NetVersusLocalModeRoomsLayer.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Scrolling.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

using VersusScreens = Screens;

// The held keys are written in the fixed order < > s l S, whatever order they were pressed in, so
// right and short hit together give ">s.". The dot ends every report, which makes one with nothing
// held visible as ".".
std::string write(const InputCmd_Raw& keys)
{
    std::string held;
    for (const auto& [key, name] :
         {std::pair(keys.left, '<'), std::pair(keys.right, '>'), std::pair(keys.shortHit, 's'),
          std::pair(keys.longHit, 'l'), std::pair(keys.smash, 'S')})
        if (key)
            held += name;
    return held + ".";
}

// Every report is appended to one string, so an expected text is a series of reports and shows
// their number and order as well as the last state.
TEST_F(VersusScreens, FingersAndKeysMakeOneState)
{
    std::string told;
    auto* buttons =
        GameButtonControllerLayer::create([&](const InputCmd_Raw& keys) { told += write(keys); });
    scene->addChild(buttons);
    pass(0);
    Input& input = Director::get().input();
    const Vec2 left = middleOf(find("leftBtn")), right = middleOf(find("rightBtn"));
    // Taking the text out with exchange leaves it empty, so each expectation sees just what was
    // reported since the one before. Nothing clears it before the first, which therefore also
    // shows that building the layer reports nothing.
    const auto expect = [&told](const char* wanted, const char* what) {
        pass(0);
        EXPECT_EQ(std::exchange(told, ""), wanted) << what;
    };
    input.touch(1, TouchPhase::began, left);
    input.touch(1, TouchPhase::moved, right);
    // Three reports: left held, nothing held, right held. Left and right are never down together
    // on the way.
    expect("<..>.", "a thumb that slides lets go first");
    input.key(Key::d, true);
    input.touch(1, TouchPhase::ended, right);
    // The finger and the d key both hold right. Lifting one leaves the combined state as it was,
    // and an unchanged state isn't reported.
    expect("", "the key still holds it");
    input.key(Key::j, true);
    expect(">s.", "a stroke keeps the arrow");
    input.key(Key::j, false);
    input.key(Key::d, false);
    // The stroke goes first and leaves ">.", then the arrow goes and leaves ".".
    expect(">..", "released");

    buttons->changeDirectionOfConsole(true);
    // The finger lands on the button named leftBtn but has to count as right while the direction
    // is changed.
    input.touch(1, TouchPhase::began, left);
    expect(">.", "to the left of a mirrored screen");
    // Finger 1 is still down here. Its hold must not turn into the other direction, so the turn
    // itself reports an empty state.
    buttons->changeDirectionOfConsole(false);
    expect(".", "a turned view lets go");

    // This listener is added after the buttons and hears the release only if they let the back key
    // through.
    const auto behind = std::make_shared<KeyListener>();
    bool isHeard = false;
    behind->released = [&](Key, KeyEvent&) { isHeard = true; };
    input.add(scene, behind);
    input.key(Key::back, true);
    input.key(Key::back, false);
    pass(0);
    EXPECT_TRUE(isHeard) << "the back key is for what opens over the court";
}

// A stall must stop a figure even when the same news starts a new animation for it, since a new
// start could otherwise set the skeleton running again.
TEST_F(VersusScreens, AFigureWaitsForTheLineWhateverItHasJustBegun)
{
    auto* view = CourtView::create(Side::left);
    scene->addChild(view);
    NetVersusMatch::News news;
    const auto speed = [&](GameAnimationType type, bool stalled) {
        CourtState::Player& player = news.court.players[0];
        player.animation = static_cast<int>(type);
        // Counting up on every call makes each animation a fresh start, even where high follows
        // high.
        ++player.started;
        news.stalled = stalled;
        view->show(news);
        return dynamic_cast<PlayerAnimate*>(find("leftFigure"))->getSkeleton()->getTimeScale();
    };
    EXPECT_GT(speed(GameAnimationType::ready, false), 0);
    EXPECT_EQ(speed(GameAnimationType::high, true), 0);
    EXPECT_GT(speed(GameAnimationType::high, false), 0);
}

// The point is told while the figure still moves. The cheer has to wait for the next ready, and
// must be over once a serve has begun the following rally.
TEST_F(VersusScreens, NobodyCheersAPointInTheMiddleOfTheNext)
{
    auto* view = CourtView::create(Side::left);
    scene->addChild(view);
    NetVersusMatch::News news;
    const auto shown = [&](GameAnimationType type, bool inRally) {
        CourtState::Player& player = news.court.players[0];
        player.animation = static_cast<int>(type);
        ++player.started;
        news.court.shuttleShown = inRally;
        view->show(news);
        // The view gets the point only once, so the pointWon on the following call comes from what
        // it remembered.
        news.events.clear();
        return dynamic_cast<PlayerAnimate*>(find("leftFigure"))->getCurrentType();
    };
    news.events = {{.kind = CourtEvent::point, .side = Side::left}};
    shown(GameAnimationType::moveRight, true);
    EXPECT_EQ(shown(GameAnimationType::ready, true), GameAnimationType::pointWon);
    // The serve with no shuttle in play ends the cheer, so the next ready is shown as plain ready.
    shown(GameAnimationType::serveReadyShort, false);
    EXPECT_EQ(shown(GameAnimationType::ready, true), GameAnimationType::ready);
}

TEST_F(VersusScreens, ARoomKeepsItsRowUntilItsStakeChanges)
{
    Global::In().initPlayerData();
    auto* screen = NetVersusLocalModeRoomsLayer::create();
    scene->addChild(screen);
    pass(0.5f);
    EXPECT_TRUE(find("nobodyPanel")->isVisible());
    // The name also serves as the second part of the room, so rooms with different letters are
    // different rooms.
    const auto room = [](const char* name, int bet) {
        return RoomKeeper::Room{{.name = name, .bet = bet, .version = 201}, name};
    };
    auto* list = dynamic_cast<ListView*>(find("ListView"));
    screen->showRooms({room("a", 100), room("b", 200), room("c", 300)});
    const std::vector<Widget*> before = list->getItems();
    ASSERT_EQ(before.size(), 3u);
    EXPECT_FALSE(find("nobodyPanel")->isVisible());
    // Holding the old row keeps its memory in use. Were it freed, the new row could get the same
    // address and the last comparison would mean nothing.
    const Ptr<Widget> old(before[1]);
    // Only b changes its stake, from 200 to 1000. The rows of a and c stay the same objects, and b
    // gets a new row at the end: a, c, b.
    screen->showRooms({room("a", 100), room("b", 1000), room("c", 300)});
    const std::vector<Widget*> after = list->getItems();
    ASSERT_EQ(after.size(), 3u);
    EXPECT_EQ(after[0], before[0]);
    EXPECT_EQ(after[1], before[2]);
    EXPECT_NE(after[2], old.get()) << "a finger on the old one joins nothing";

    pass(0);
    tap("plusBtn_R");
    // Both the host panel and the list hold a text called goldNumTxt, so the search starts from
    // the named place.
    const auto stakeIn = [this](const char* place) {
        return dynamic_cast<Text*>(findByName(find(place), "goldNumTxt"))->getString();
    };
    EXPECT_EQ(stakeIn("hostPanel"), "600");
    EXPECT_EQ(stakeIn("ListView"), "100") << "the own stake changes nobody else's";

    tap("joinBtn");
    EXPECT_TRUE(find("YES")) << "another version can't play";
    // The back key has to close the topmost thing alone. The frame after it lets the notice go
    // before the search.
    Global::In().m_keyBackControl->keyBackCalled();
    pass(0);
    EXPECT_FALSE(find("YES"));
    EXPECT_TRUE(find("hostPanel")) << "the key closes the notice, not the rooms below it";
}

// In the first name both emoji go and the space before them stays. In the last one nothing but a
// space is left, so the guest name is made from the number 7.
TEST_F(VersusScreens, ANameLosesWhatNoFontCanDraw)
{
    for (const auto& [name, shown] : {std::pair("Ana \U0001F3F8\U0001F600Łęć", "Ana Łęć"),
                                      {"羽毛球", "羽毛球"},
                                      {"\U0001F3F8 \U0001F3F8", "Guest_7"}})
        EXPECT_EQ(nameToShow(name, 7), shown);
}

// The stake, at both ends
struct VersusMatchEnd : Online {
    // The base fixture comes first, and a frame passes between the net values and the player data.
    // The mode is set to localNet, the same one that every result below carries.
    void SetUp() override
    {
        Online::SetUp();
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0);
        Global::In().initPlayerData();
        Global::In().m_gameMode = GameMode::localNet;
        PreLoadAIWithPhysicalEnergy::saveAIId(5, 5, 5)->initLocalAIData();
    }
};

TEST_F(VersusMatchEnd, TheStakeMovesOnceAndOnlyForAMatchThatWasPlayed)
{
    // The change is counted from the coins before each case, but matches is a running total over
    // all three: 1, then 2, and still 2 after the broken one. The order of the cases therefore
    // matters.
    const struct {
        const char* name;
        int mine, theirs;
        bool aborted;
        int change, matches;
    } cases[] = {{"won", 2, 1, false, 300, 1},
                 {"lost", 0, 2, false, -300, 2},
                 {"the line broke", 1, 0, true, 0, 2}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const int before = coins();
        MatchResult result;
        result.mode = GameMode::localNet;
        result.leftSets = c.mine;
        result.rightSets = c.theirs;
        result.stake = 300;
        result.aborted = c.aborted;
        auto* end = MatchEnd::create(result);
        scene->addChild(end);
        // A played match gets more time before its coins are checked than an aborted one.
        pass(c.aborted ? 1.5f : 3.5f);
        EXPECT_EQ(coins(), before + c.change);
        // The balance is read in two places, and both must have moved by the same amount.
        EXPECT_EQ(data().getUserInfo().CoinsNum, before + c.change);
        EXPECT_EQ(UserDefaultNetDataCenter::getDataForKey("totalGameV3X").asInt(), c.matches);
        EXPECT_EQ(find("coinNum") != nullptr, !c.aborted) << "the summary";
        // The end screen must be gone before the next case, or the aborted match would find the
        // coinNum of the lost one.
        end->removeFromParent();
    }
}

} // namespace
