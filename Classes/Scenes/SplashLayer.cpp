#include "Classes/Scenes/SplashLayer.h"

#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "engine/files/Files.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

using namespace engine;

bool SplashLayer::init()
{
    if (!Layer::init())
        return false;
    addChild(ColorLayer::create({255, 255, 255, 255}));
    Sprite* mark = Sprite::create("ResourcesV300/kelvo.png");
    mark->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    addChild(mark);
    runAction(sequence({delay(2), call([this] { delayTransition(); })}));
    return true;
}

void SplashLayer::delayTransition()
{
    files().setSearchPaths({"ResourcesV300"});
    Scene* login = NetSystemSceneUtils::getUserLoginScene(false);
    // The white goes over into the title screen, whose mark begins where this one stands.
    ColorLayer* white = ColorLayer::create({255, 255, 255, 255});
    white->runAction(sequence({fadeOut(0.15f), removeSelf()}));
    login->addChild(white, 1);
    Director::get().replaceScene(login);
}
