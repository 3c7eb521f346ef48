#include "Classes/Scenes/MainMenu/PlayerSpineNode.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/Common/Tips.h"
#include "engine/base/TextPattern.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr int strengthenText = 744, opensText = 424, roomText = 2418, levelUpText = 3154;
const char* const strengthFile = "ResourcesV300/Zuzezorad5Node/StrengthPlayerNode.csb";
} // namespace

void PlayerSpineNode::initAfterLoadFromCsb()
{
    initStrengthNode();
    initPlayerAnimation();
    DispatchMessageManager::registListenerForMessage_RefreshPlayerDress(this, [this] { dress(); });
}

void PlayerSpineNode::initStrengthNode()
{
    using Open = SystemOpenConditionMgr;
    Node* strength = nodeNamed(this, "StrengthPlayerNode");
    const bool open = Open::isOpened_EquipSystem();
    nodeNamed(strength, "lock")->setVisible(!open);
    nodeNamed(strength, "clothes")->setVisible(open);
    localizeText(nodeNamed<Text>(strength, "Text"),
                 open ? getStringWithId(strengthenText)
                      : "LV" + getNumString(Open::getOpenUserLevel_EquipSystem()) + " " +
                            getStringWithId(opensText),
                 20);
    if (!open) {
        onTap("Button", 0.1f, [this] { explainLock(); });
        return;
    }
    playTimeline(strength, strengthFile, "StartAnim", true);
    onTap("Button", 0.1f, [this] { clicked(); });
}

void PlayerSpineNode::explainLock()
{
    if (lockTip) {
        lockTip->open();
        return;
    }
    Node* strength = nodeNamed(this, "StrengthPlayerNode");
    lockTip = Tips::create();
    const int level = SystemOpenConditionMgr::getOpenUserLevel_EquipSystem();
    lockTip->setTipsWithAutoClose(
        0, fillText(getStringWithId(roomText), level) + "\n" + getStringWithId(levelUpText), 3,
        false);
    lockTip->setPosition(strength->getContentSize().width / 2, strength->getContentSize().height);
    strength->addChild(lockTip, 1);
}

void PlayerSpineNode::initPlayerAnimation()
{
    Node* place = nodeNamed(this, "playerNode");
    place->removeAllChildren();
    figure = PlayerAnimate::create();
    figure->addShadow();
    place->addChild(figure);
    dress();
    figure->setMix(GameAnimationType::moveRight, GameAnimationType::bored, 0.3f);
    stand();
}

void PlayerSpineNode::dress()
{
    if (const auto& player = Global::In().m_player)
        player->setAnimate(figure->getSkeleton());
}

void PlayerSpineNode::stand()
{
    figure->displayAnimation(GameAnimationType::idle, true);
    figure->enableBoredState();
    figure->setScaleX(1);
}

void PlayerSpineNode::run(float direction)
{
    playSfx_characterMove();
    figure->disableBoredState();
    figure->displayAnimation(GameAnimationType::moveRight, true);
    figure->setScaleX(direction);
}

void PlayerSpineNode::moveToSubMenu_BeforeStart()
{
    run(1);
    hideStrengthNode();
}

void PlayerSpineNode::moveToSubMenu_AtTheLastFrame()
{
    stand();
    hideStrengthNode();
}

// Not only faint: a finger must not meet it below a panel.
void PlayerSpineNode::hideStrengthNode()
{
    nodeNamed(this, "StrengthPlayerNode")->setVisible(false);
}

void PlayerSpineNode::moveToMainMenu_BeforeStart()
{
    if (const auto& player = Global::In().m_player)
        player->takeOffTryEquip();
    run(-1);
}

void PlayerSpineNode::moveToMainMenu_AtTheLastFrame()
{
    stand();
    Node* strength = nodeNamed(this, "StrengthPlayerNode");
    strength->setVisible(true);
    strength->setOpacity(0);
    strength->runAction(fadeTo(0.25f, 255));
}

void PlayerSpineNode::playSfx_characterMove()
{
    const auto step = [] { SoundControl::sharedCenter().myPlayEffect("footstepL"); };
    step();
    runAction(sequence({delay(0.4f), call(step)}));
}
