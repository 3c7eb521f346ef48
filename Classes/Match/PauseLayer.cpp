#include "Classes/Match/PauseLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/GameUI.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/Tools.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

using namespace engine;

bool PauseLayer::init(bool withAd)
{
    if (!ModalLayer::init({0, 0, 0, 230}))
        return false;
    const int allowed = OnlineParamCenter::getInstance().getOnlineParam().pause;
    if (withAd && preferences().getInt("pauseInterstitial") < allowed)
        ADSdk::getInstance().showInterstitial("pause", "pause", "pauseInterstitial");
    runAction(sequence({delay(0.25f), call([this] { delayPause(); })}));

    const Vec2 middle{m_screenSize.width / 2, m_screenSize.height / 2};
    addRibbon("GameUI/Ribbon-Night.png", middle, {m_screenSize.width + 100, 64});
    addRibbon("GameUI/Ribbon-Blue.png", middle, {520, 112});
    addRibbon("GameUI/Ribbon-Night.png", {middle.x, 86}, {m_screenSize.width + 100, 210});
    auto* title = Text::create("GAME PAUSE", "ResourcesV300/font/built titling rg.ttf", 50);
    setTextWithLanguage(title, 102);
    title->enableOutline({10, 26, 60, 255}, 3);
    title->setPosition(middle);
    addChild(title);
    addButton("Continue-Button.png", {m_screenSize.width - 305, 76}, 116, goOn);
    addButton("Quit-Button.png", {298, 76}, 565, quit);
    return true;
}

// They are in place before everything stands still.
void PauseLayer::addRibbon(const char* picture, Vec2 place, Size size)
{
    auto* ribbon = ImageView::create(picture);
    ribbon->setContentSize(size);
    ribbon->setPosition(place);
    ribbon->setScale(1, 0);
    ribbon->runAction(easeBackOut(scaleTo(0.2f, 1)));
    addChild(ribbon);
}

void PauseLayer::addButton(const char* picture, Vec2 place, int textId, Choice choice)
{
    Button* button = Tools::createScaleButton(picture, place, this,
                                              [this, choice](Ref*) { btnCallBack(choice); });
    button->setName(choice == goOn ? "continueBtn" : "quitBtn");
    auto* words = Text::create("", getFont(), 30);
    setTextWithLanguage(words, textId);
    words->enableOutline({10, 26, 60, 255}, 2);
    const Size size = button->getContentSize();
    words->setPosition(size.width / 2, size.height + 25);
    button->addChild(words);
}

void PauseLayer::delayPause()
{
    Director::get().pause();
    paused = true;
    // Not before: play may have begun meanwhile, and taken the key.
    backKey.push(Global::In().m_keyBackControl.get(), "closePauseLayer",
                 [this] { btnCallBack(goOn); });
}

// Whatever takes the scene away, the next one runs.
void PauseLayer::onExit()
{
    ModalLayer::onExit();
    if (paused)
        Director::get().resume();
}

void PauseLayer::btnCallBack(Choice choice)
{
    if (!paused)
        return;
    paused = false;
    Director::get().resume();
    SoundUtils::playSfx_commonButtonClicked();
    ADSdk::getInstance().hideNativeAd();
    auto* ui = static_cast<GameUI*>(getParent());
    const Ptr<PauseLayer> alive(this);
    backKey.remove();
    removeFromParent();
    ui->resumed();
    if (choice == quit)
        getMatchMode().giveUp(*static_cast<GameLayer*>(ui->getParent()));
}
