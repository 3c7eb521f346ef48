// How something won flies over the screen.

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/MainMenu/FlyToCounter.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/Widgets.h"

namespace {

constexpr int onTop = 999;

// Null when the file is missing. `done` comes in any case.
LoadEffect* playReward(const std::string& file, const std::string& animation,
                       const CommonUtils::Done& done)
{
    LoadEffect* effect = LoadEffect::create(file);
    engine::Scene* scene = engine::Director::get().getRunningScene();
    if (!effect || !scene) {
        answer(done);
        return nullptr;
    }
    effect->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    scene->addChild(effect, onTop);
    effect->setEndCallBack(done);
    effect->playThenDelete(animation);
    return effect;
}

// The picture tells the counter to which it flies.
LoadEffect* playCurrency(int amount, const std::string& file, const std::string& animation,
                         const std::string& text, const std::string& picture,
                         const CommonUtils::Done& done)
{
    LoadEffect* effect = playReward(file, animation, done);
    if (!effect)
        return nullptr;
    nodeNamed<engine::Text>(effect, text)->setString("+" + std::to_string(amount));
    flyToCounter(picture, effect->getPosition());
    return effect;
}

} // namespace

void CommonUtils::playGetGoldCoinsAnim(int amount, const Done& done)
{
    playCurrency(amount, "CoinReward.csb", "coin", "coinNumText", "Icon-Golds.png", done);
}

void CommonUtils::playGetTicketsAnim(int amount, const Done& done)
{
    playCurrency(amount, "CoinReward.csb", "ticket", "coinNumText", "Ticket Icon.png", done);
}

void CommonUtils::playGetBadmintonBallAnim(int amount, const Done& done)
{
    playCurrency(amount, "CoinReward.csb", "badmintonBall", "coinNumText", "", done);
}

void CommonUtils::playGetLevelActivityPhysicalPower(int amount, const Done& done)
{
    playCurrency(amount, "CoinReward.csb", "levelPhysicalPower", "coinNumText", "", done);
}

void CommonUtils::playGetDiamondsAnim(int amount, const Done& done)
{
    if (LoadEffect* effect = playCurrency(amount, "DiamondsReward.csb", "diamond",
                                          "diamondsNumText", "diamondCOIN.png", done))
        playTimeline(nodeNamed(effect, "ANM_diamondNode"), "ANIMATIONS/T/ANM_diamond.csb",
                     "DiamondAnim");
}

void CommonUtils::playGetEquipsAnim(const std::string& icon, const std::string& name, int blocks,
                                    const Done& done)
{
    SoundControl::sharedCenter().myPlayEffect("ChestReward-Special");
    LoadEffect* effect = playReward("EquipReward.csb", "Open", done);
    if (!effect)
        return;
    auto* title = nodeNamed<engine::Text>(effect, "equipName");
    title->setFontName(getFont());
    title->setString(name);
    nodeNamed<engine::Sprite>(effect, "RewardSp")->setPicture(icon);
    if (blocks < 1)
        return;
    const engine::Color white;
    const auto size = static_cast<float>(getFontSize(30));
    engine::RichText* text = engine::RichText::create();
    text->pushText(white, 255, getStringWithId(816) + std::to_string(blocks), getFont(), size,
                   true);
    text->pushImage("smallICON_equipment.png");
    text->pushText(white, 255, getStringWithId(817), getFont(), size, true);
    nodeNamed(effect, "textNode")->addChild(text);
}
