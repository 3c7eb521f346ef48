#include "Classes/Developer/Versus/PopUpConfirm_FullScreen.h"

#include "engine/ui/Widgets.h"

namespace {
constexpr const char* sceneFile = "Csb/PopUpConfirm_FullScreen.csb";
}

bool PopUpConfirm_FullScreen::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "ON");
    onTap("CloseBtn", [this] { setVisible(false); });
    return true;
}

void PopUpConfirm_FullScreen::setContentText(const std::string& text)
{
    nodeNamed<engine::Text>(getRootNode(), "CenterContentText")->setString(text);
}
