#include "Classes/Scenes/Tournament/GroupNode.h"

#include "Classes/Career/TournamentRules.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr int groupText = 114;
}

bool GroupNode::init()
{
    table = LoadEffect::create("GroupNode.csb");
    if (!table)
        return false;
    addChild(table);
    table->play("init");
    return true;
}

void GroupNode::initWithData(const TournamentBracket& bracket, int group, int played)
{
    localizeText(nodeNamed<Text>(table, "titleText"),
                 getStringWithId(groupText) + " " + char('A' + group));
    int row = 0;
    for (const int place : rankGroup(bracket, group, played)) {
        const PlayerInfo& entrant = bracket.entrants[std::size_t(place)];
        const bool isPlayer = place == TournamentBracket::player;
        auto* bar = nodeNamed<ImageView>(table, "idname_" + std::to_string(++row));
        bar->loadTexture(isPlayer ? "Info-Bar-blue.png" : "Info-Bar.png");
        nodeNamed<Text>(bar, "RANK")->setString(std::to_string(entrant.rankPoints));
        nodeNamed<Text>(bar, "idnametext")
            ->setString(isPlayer ? getShownPlayerName() : entrant.name);
        nodeNamed<Text>(bar, "scoretext")->setString(std::to_string(getPoints(entrant, played)));
    }
}
