#include "Classes/Developer/Versus/DebugLayerNetVersus.h"

#include "Classes/Developer/Versus/PopUpConfirm_FullScreen.h"
#include "Classes/Versus/BadmintonCodeMergeUtils.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* sceneFile = "Csb/DebugLayerNetVersus.csb";
constexpr const char* const measures[] = {"Latency", "LostPkg", "RecvTraffic"};
constexpr const char* const durations[] = {"Realtime", "LatestShortDuration",
                                           "LatestMiddleDuration", "LatestLongDuration",
                                           "TotalAverage"};
constexpr int fullZ = 500;
// So many fit on the panel, and on the whole screen.
constexpr int panelLines = 7, fullLines = 18;

std::string lastLines(const std::string& text, int count)
{
    std::size_t start = text.size();
    while (count-- > 0 && start != std::string::npos && start > 0)
        start = text.rfind('\n', start - 1);
    return start == std::string::npos || start == 0 ? text : text.substr(start + 1);
}

} // namespace

bool DebugLayerNetVersus::init(std::function<void(bool)> shown)
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "ON");
    onTap("MainSwitchButton", [this, shown = std::move(shown)] { shown(toggle("MainPanel")); });
    onTap("ButtonShowDetails", [this] { toggle("DetailsTextPanel"); });
    onTap("ButtonShowFullDetails", [this] { showFullDetails(); });
    onTap("ButtonRestartGame",
          [] { Director::get().replaceScene(BadmintonCodeMergeUtils::createGameScene()); });
    for (const std::string measure : measures)
        onTap("Network" + measure + "Btn",
              [this, panel = "Network" + measure + "Panel"] { toggle(panel.c_str()); });
    return true;
}

bool DebugLayerNetVersus::toggle(const char* panel)
{
    Node* node = nodeNamed(getRootNode(), panel);
    node->setVisible(!node->isVisible());
    return node->isVisible();
}

void DebugLayerNetVersus::setCurrentSimulateFrameIndex(int frame)
{
    nodeNamed<Text>(getRootNode(), "CurrentSimulateFrameText")->setString(std::to_string(frame));
}

void DebugLayerNetVersus::refreshText(Measure measure, Duration duration, std::uint64_t value)
{
    const std::string name = std::string(durations[static_cast<int>(duration)]) +
                             measures[static_cast<int>(measure)] + "Text";
    nodeNamed<Text>(getRootNode(), name)->setString(std::to_string(value));
}

void DebugLayerNetVersus::appendDetailsText(const std::string& line)
{
    details = lastLines(details + "\n" + line, fullLines);
    nodeNamed<Text>(getRootNode(), "DetailsText")->setString(lastLines(details, panelLines));
    if (const Ptr<PopUpConfirm_FullScreen> open = full.get())
        open->setContentText(details);
}

void DebugLayerNetVersus::showFullDetails()
{
    if (const Ptr<PopUpConfirm_FullScreen> made = full.get()) {
        made->setVisible(!made->isVisible());
        return;
    }
    auto* made = PopUpConfirm_FullScreen::create();
    made->setContentText(details);
    if (Scene* scene = Director::get().getRunningScene())
        scene->addChild(made, fullZ);
    full = Weak<PopUpConfirm_FullScreen>(made);
}
