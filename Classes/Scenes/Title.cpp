#include "Classes/Scenes/Title.h"

#include "Classes/Scenes/Common/Nodes.h"

#include <memory>

using namespace engine;

namespace {
// Then the players rest, and with them the phone: a picture that stands still isn't drawn again.
constexpr int livelyPasses = 2;
} // namespace

void playTitle(Node* screen, bool comingIn)
{
    Timeline* timeline =
        playTimeline(nodeNamed(screen, "stage"), "Title.csb", comingIn ? "enter" : "idle");
    const auto left = std::make_shared<int>(comingIn ? livelyPasses : livelyPasses - 1);
    timeline->setLastFrameCallback([timeline, left] {
        if (--*left >= 0)
            timeline->play("idle", false);
    });
}
