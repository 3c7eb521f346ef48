#include "Classes/Scenes/Loading.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/MainLayer_offLine.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "Classes/Versus/BadmintonCodeMergeUtils.h"
#include "engine/render/Texture.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

constexpr float fade = 0.5f;
constexpr float fullBar = 11.5f;
constexpr int loadingText = 675;

} // namespace

void Loading::fadeTo(Layers target)
{
    Director::get().replaceScene(createScene(create(target)), fade);
}

bool Loading::init(Layers where)
{
    if (!Layer::init())
        return false;
    // The back key does nothing on the way.
    if (KeyBackControl* keys = Global::In().m_keyBackControl.get())
        keys->clear();
    target = where;
    SoundControl::sharedCenter().myStopBackMusic();

    const float x = m_screenSize.width / 2, y = m_screenSize.height / 2;
    if (auto* animation = LoadEffect::createAnimate(getCsbWithLanguage("MENU_Loading_cn"))) {
        animation->playLoop("Loading");
        animation->setPosition(x, y);
        addChild(animation);
        loadingBar = nodeNamed(animation, "loading_Bar");
    } else {
        loadingBar = nodeNamed(this, "loading_Bar");
    }
    Text* text = Text::create(getStringWithId(loadingText), getFont(), 24);
    text->setPosition(x, y - 230);
    addChild(text, 999);

    ADSdk::getInstance().showNativeWithInterstitial(false, "", int(m_screenSize.width),
                                                    int(y + 250), 0, int(y - 250));
    setColor({0, 0, 0, 255});
    setOpacity(255);
    return true;
}

void Loading::onEnterTransitionDidFinish()
{
    ColorLayer::onEnterTransitionDidFinish();
    Pictures::get().removeUnused();
    runAction(sequence({delay(0.5f), call([this] { preLoad(); })}));
}

void Loading::growBar(float to, float seconds, void (Loading::*then)())
{
    // The animation's own timeline goes on beside it.
    loadingBar->runAction(sequence(
        {scaleTo(seconds, to, 1), call(whileAlive(this, [then](auto& self) { (self.*then)(); }))}));
}

void Loading::preLoad()
{
    if (target == Layers::mainMenu) {
        buildMainMenu();
        return;
    }
    if (target == Layers::match)
        Pictures::get().findInBackground("VFX/IMAGES/ATLAS/VFX_Atlas.png", nullptr);
    growBar(fullBar, 0.4f, &Loading::switchScene);
}

// The menu grows under the loading screen, which then goes; the scene stays.
void Loading::buildMainMenu()
{
    switch (menuStep++) {
    case 0:
        Pictures::get().addSheet("Menu/Icons.plist");
        mainLayer = engine::Weak<MainLayer5>(MainLayer5::create());
        getParent()->addChild(mainLayer.get(), -1);
        // The menu would leave the game while nobody sees it yet.
        backKey.push(Global::In().m_keyBackControl.get(), "loading", [] {});
        growBar(5, 0.3f, &Loading::preLoad);
        break;
    case 1:
        growBar(8, 0.2f, &Loading::preLoad);
        break;
    case 2:
        if (const Ptr<MainLayer5> menu = mainLayer.get())
            menu->checkDisplaySurface5_network();
        growBar(fullBar, 0.2f, &Loading::preLoad);
        break;
    default:
        ADSdk::getInstance().hideNativeAd();
        removeFromParent();
    }
}

void Loading::switchScene()
{
    Scene* next = nullptr;
    float fadeSeconds = fade;
    switch (target) {
    case Layers::match:
        Global::In().checkHitAreaConfig();
        next = createScene(GameLayer::create());
        break;
    case Layers::levelActivity:
        Pictures::get().addSheet("Menu/Icons.plist");
        next = LevelActivityUtils::createSceneOfLevelActivityMain();
        fadeSeconds = 0;
        break;
    case Layers::versus:
        next = BadmintonCodeMergeUtils::createGameScene();
        break;
    default:
        next = createScene(MainLayer_offLine::create());
    }
    ADSdk::getInstance().hideNativeAd();
    Director::get().replaceScene(next, fadeSeconds);
}
