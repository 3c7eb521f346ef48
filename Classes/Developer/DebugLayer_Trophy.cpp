#include "Classes/Developer/DebugLayer_Trophy.h"

#include "Classes/Goals/TrophyFacadeTools.h"

using namespace engine;

bool DebugLayer_Trophy::init()
{
    if (!open("DebugLayer_Trophy.csb"))
        return false;
    Node* list = nodeNamed(getRootNode(), "rows");
    DeveloperRow(list, "Panel_trophyType", "Trophy type").addField("TextField_trophyType");
    DeveloperRow count(list, "Panel_targetCount", "Count");
    count.addField("TextField_targetCount");
    count.addButton("Button_reachTarget", "Add", [this] {
        TrophyFacadeTools::deltaAddCount_network(getNumber("Panel_trophyType"),
                                                 getNumber("Panel_targetCount"), {});
    });
    return true;
}
