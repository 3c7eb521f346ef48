#include "Classes/Scenes/Title.h"

#include "Classes/Core/Nodes.h"

using namespace engine;

void playTitle(Node* screen, bool comingIn)
{
    Timeline* timeline = playTimeline(nodeNamed(screen, "stage"), "Title.csb",
                                      comingIn ? "enter" : "idle", !comingIn);
    if (comingIn)
        timeline->setLastFrameCallback([timeline] { timeline->play("idle", true); });
}
