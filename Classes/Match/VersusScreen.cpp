#include "Classes/Match/VersusScreen.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/MainMenu/PlayerIdentity.h"
#include "engine/ui/Widgets.h"

using namespace engine;

std::string getShownPlayerName()
{
    const Global& global = Global::In();
    // There is no account that could have another name.
    if (global.isOffLineMode())
        return global.m_player ? global.m_player->name : "";
    return shownPlayerName();
}

void showName(Node* panel, const std::string& name)
{
    constexpr float margin = 2.5f;
    auto* text = nodeNamed<Text>(panel, "playerNameTxt");
    text->setString(name);
    const float room = text->getParent()->getContentSize().width - 2 * margin;
    const float width = text->getRenderedSize().width;
    text->setScale(width > room && room > 0 ? room / width : 1);
}

void showRankPoints(Node* panel, int points)
{
    nodeNamed<Text>(panel, "topRankingText")->setString(std::to_string(points));
}

void showSkill(Node* panel, const CharacterData* who)
{
    auto* picture = nodeNamed<Sprite>(panel, "skillSp");
    picture->setVisible(who);
    if (who)
        picture->setPicture(who->skill.getPictureName());
}

VersusFigure addFigure(Node* place, CharacterData& who, bool onRight)
{
    VersusFigure made{PlayerAnimate::create(), Sprite::create("Shadow.png")};
    place->addChild(made.shadow);
    place->addChild(made.figure);
    made.figure->setRatio(onRight ? -1 : 1, 1);
    who.setAnimate(made.figure->getSkeleton());
    made.figure->displayAnimation(GameAnimationType::idle, true);
    return made;
}
