#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Online.h"

#include <cmath>

namespace {

struct TrophyTips : Online {
    std::string score()
    {
        auto* text = dynamic_cast<engine::Text*>(find("TextScore"));
        return text ? text->getString() : "";
    }
};

TEST_F(TrophyTips, TellOfEachStageButNotDuringARally)
{
    data().setUserLevel(10);
    TrophyDataManager::initData();
    pass(0.1f);
    engine::Button* strokeButton = engine::Button::create();
    strokeButton->setName("hitShort");
    scene->addChild(strokeButton);

    TrophyFacadeTools::deltaAddCount_network(TrophyFacadeTools::matches, 9, {});
    TrophyFacadeTools::deltaAddCount_network(TrophyFacadeTools::matches, 150, {});
    pass(3);
    EXPECT_EQ(score(), "") << "he plays";
    strokeButton->removeFromParent();
    pass(2.3f);
    EXPECT_EQ(score(), "5") << "bronze";
    EXPECT_NEAR(middleOf(find("bgBlack")).x, engine::Director::get().getWindowSize().width / 2, 1);

    // A panel opens, with a button where the notice stands.
    engine::Node* words = find("TextScore");
    const engine::Vec2 before = middleOf(words);
    engine::Button* button = engine::Button::create();
    button->setForcedSize(true);
    button->setContentSize({60, 60});
    button->setPosition(before);
    scene->addChild(button);
    pass(0.2f);
    EXPECT_GT(std::abs(middleOf(words).y - before.y) + std::abs(middleOf(words).x - before.x), 30);
    pass(2.3f);
    EXPECT_EQ(score(), "15") << "silver";
    pass(2.5f);
    EXPECT_EQ(score(), "");
}

TEST_F(TrophyTips, AppearInTheMainMenu)
{
    data().setUserLevel(10);
    TrophyDataManager::initData();
    scene->addChild(MainLayer5::create());
    pass(1);
    TrophyFacadeTools::deltaAddCount_network(TrophyFacadeTools::matches, 20, {});
    pass(0.5f);
    EXPECT_EQ(score(), "5");
}

} // namespace
