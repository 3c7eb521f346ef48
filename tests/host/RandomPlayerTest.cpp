#include "host/desktop/RandomPlayer.h"

#include "engine/host/Application.h"
#include "engine/ui/Widgets.h"
#include "tests/engine/Stage.h"

namespace {

struct IdleGame : engine::Application {
    bool launched() override { return true; }
    void enteredBackground() override {}
    void enteringForeground() override {}
};

class RandomPlayerTest : public Stage {
protected:
    engine::Button* add(const char* name)
    {
        auto* button = engine::Button::create();
        button->setName(name);
        button->setForcedSize(true);
        button->setContentSize({100, 100});
        button->setTouchEnabled(true);
        button->setPosition(300, 300);
        scene->addChild(button);
        return button;
    }
    std::string play()
    {
        IdleGame game;
        RandomPlayer player(
            game, 1,
            [this] {
                frames(1);
                return std::string();
            },
            [] { return false; });
        return player.play(60 * 600);
    }
};

TEST_F(RandomPlayerTest, findsDeadEnds)
{
    EXPECT_EQ(play(), "no way on from a screen with nothing to touch");
    add("nothing");
    EXPECT_EQ(play(), "no way on from a screen with nothing");
}

TEST_F(RandomPlayerTest, goesThroughDoors)
{
    engine::Button* in = add("in");
    engine::Button* out = add("out");
    out->setVisible(false);
    for (const auto& [door, next] : {std::pair(in, out), std::pair(out, in)})
        door->addClickListener([door = door, next = next](engine::Ref*) {
            door->setVisible(false);
            next->setVisible(true);
        });
    EXPECT_EQ(play(), "");
}

} // namespace
