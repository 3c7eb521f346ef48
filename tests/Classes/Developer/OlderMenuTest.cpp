#include "Classes/Core/Global.h"
#include "Classes/Developer/OlderMenu/MenuGameMode.h"
#include "Classes/Developer/OlderMenu/MenuNews.h"
#include "Classes/Developer/OlderMenu/MenuShare.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/ui/Scrolling.h"
#include "tests/Classes/Online.h"

using namespace engine;

namespace {

struct OlderMenu : OnlineNode {
    void SetUp() override
    {
        OnlineNode::SetUp();
        Global::In().m_tournamentRound = -1;
    }
};

} // namespace

TEST_F(OlderMenu, PaysOnceForSharingAndOnceADayForAVideo)
{
    const int before = coins();
    phone->answer("hasVideoWithPage", true);
    phone->answer("getCountryCode", std::string("cn"));
    Node* menu = Node::create();
    for (const char* name :
         {"packageNode", "starterPkgFrame", "starterPkgHolder", "feedBackNode"}) {
        Node* part = Node::create();
        part->setName(name);
        part->setPosition(menu->getChildren().empty() ? 300 : 700, 300);
        menu->addChild(part);
    }
    auto* panel = MenuShare::create(menu);
    menu->addChild(panel);
    show(menu);
    panel->addShareAndWatchVideoBtn();
    pass(1);
    EXPECT_TRUE(shown("WatchVideoButton") && !shown("ShareButton"));
    tap("WatchVideoButton");
    hostCallbacks::WatchedVedio();
    pass(3);
    EXPECT_EQ(coins(), before + 300);
    ASSERT_TRUE(shown("ShareButton") && !shown("WatchVideoButton"));

    tap("ShareButton");
    pass(1);
    tap("ContainerButton");
    hostCallbacks::shareResult(true);
    pass(0.5f);
    hostCallbacks::shareResult(true);
    pass(0.5f);
    EXPECT_EQ(coins(), before + 800);
    EXPECT_FALSE(find("ShareButton"));
}

TEST_F(OlderMenu, NewsLeaveOutAPackThatWasBought)
{
    for (const bool bought : {false, true}) {
        UserDefaultNetDataCenter::setDataForKeyLocal("hasBuyStartPackage", Value(bought));
        int notices = 0;
        show(MenuNews::create(scene, [&] { ++notices; }));
        EXPECT_EQ(dynamic_cast<ListView*>(find("ListView"))->getItems().size(), bought ? 2u : 3u);
        EXPECT_EQ(shown("starterPackPanel"), !bought);
    }
}

TEST_F(OlderMenu, ModesOpenWithRankedWins)
{
    const struct {
        int wins;
        bool nearby, tournament, worldCup;
    } cases[] = {{0, false, false, false},
                 {1, true, false, false},
                 {3, true, true, false},
                 {7, true, true, false},
                 {8, true, true, true}};
    for (const auto& c : cases) {
        UserDefaultNetDataCenter::setDataForKeyLocal("winMatchV3X", Value(c.wins));
        show(MenuGameMode::create());
        const auto isOpen = [&](const char* card) {
            return !findByName(find(card), "bgBlack")->isVisible();
        };
        EXPECT_EQ(isOpen("LocalBtn"), c.nearby) << c.wins;
        EXPECT_EQ(isOpen("TournamentBtn"), c.tournament) << c.wins;
        EXPECT_EQ(isOpen("superLeagueBtn"), c.worldCup) << c.wins;
    }
}
