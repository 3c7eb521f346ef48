#include "Classes/Scenes/MainLayer_offLine.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "Classes/Scenes/SettingLayer.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
const char* const sceneFile = "Menu_offline.csb";
} // namespace

bool MainLayer_offLine::init()
{
    if (!Layer::init())
        return false;
    WWebSocketUtils::cleanSomeDataWhenRelogin();
    initRootNode(sceneFile, true);
    bindUI();
    initPlayerAnimation();
    TutorialTools::finishAll();
    return true;
}

void MainLayer_offLine::bindUI()
{
    onTap("MatchBtn", [this] { matchCallBack(); });
    onTap("TrainingBtn", [this] { trainCallBack(); });
    onTap("setBtn", [this] { settingCallBack(); });
    onTap("ConnectingBtn", [this] { connectCallBack(); });
}

void MainLayer_offLine::initPlayerAnimation()
{
    Node* place = nodeNamed(getRootNode(), "player");
    place->addChild(Sprite::create("Shadow.png"));
    figure = PlayerAnimate::create();
    place->addChild(figure);
    figure->displayAnimation(0, true);
    figure->enableBoredState();
    if (const auto& player = Global::In().m_player) {
        player->setAnimate(figure->getSkeleton());
        localizeText(nodeNamed<Text>(getRootNode(), "nameText"), player->name);
    }
}

void MainLayer_offLine::onEnter()
{
    BaseLayer::onEnter();
    if (KeyBackControl* keys = Global::In().m_keyBackControl.get()) {
        keys->clear();
        exitGame.push(keys, "exitGame", [] { ADSdk::getInstance().onExit(); });
    }
    addKeyboardEventListener();
    playTimeline(getRootNode(), sceneFile, "start");
}

void MainLayer_offLine::onEnterTransitionDidFinish()
{
    BaseLayer::onEnterTransitionDidFinish();
    SoundControl::sharedCenter().myPlayBackgroundMusic(musicTrack, true);
}

void MainLayer_offLine::onExit()
{
    BaseLayer::onExit();
    exitGame.remove();
}

void MainLayer_offLine::onKeyReleased(Key key, KeyEvent& event)
{
    if (key != Key::back)
        return;
    event.stop();
    backKeyPressed();
}

void MainLayer_offLine::matchCallBack()
{
    Global::In().m_gameMode = GameMode::offline;
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    PreLoadAIWithPhysicalEnergy::preLoadOpponent({});
}

void MainLayer_offLine::trainCallBack()
{
    Global::In().m_gameMode = GameMode::training;
    Loading::fadeTo(Layers::match);
}

void MainLayer_offLine::settingCallBack()
{
    addChild(SettingLayer::create(), 99);
}

void MainLayer_offLine::connectCallBack()
{
    Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(false));
}
