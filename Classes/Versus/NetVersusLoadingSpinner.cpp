#include "Classes/Versus/NetVersusLoadingSpinner.h"

#include "Classes/Core/Global.h"

bool NetVersusLoadingSpinner::init()
{
    constexpr const char* sceneFile = "Csb/NetVersusLoadingSpinner.csb";
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "on", true);
    backKey.push(Global::In().m_keyBackControl.get(), "waitForPhone", [] {});
    return true;
}
