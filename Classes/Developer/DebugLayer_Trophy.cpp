#include "Classes/Developer/DebugLayer_Trophy.h"

#include "Classes/Goals/TrophyFacadeTools.h"
#include "engine/ui/Widgets.h"

#include <cstdlib>

using namespace engine;

bool DebugLayer_Trophy::init()
{
    if (!Layer::init())
        return false;
    initRootNode("DebugLayer_Trophy.csb", true);
    onTap("closeBtn", [this] { removeFromParent(); });
    onTap("Button_reachTarget", [this] {
        const auto number = [this](const char* field) {
            return std::atoi(nodeNamed<TextField>(getRootNode(), field)->getString().c_str());
        };
        TrophyFacadeTools::deltaAddCount_network(number("TextField_trophyType"),
                                                 number("TextField_targetCount"), {});
    });
    return true;
}
