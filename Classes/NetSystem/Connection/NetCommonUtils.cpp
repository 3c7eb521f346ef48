#include "Classes/NetSystem/Connection/NetCommonUtils.h"

#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/scene/Director.h"

bool NetCommonUtils::checkNetworkSettings(int z)
{
    if (ADSdk::getInstance().isNetworkConnected())
        return ADSdk::getInstance().hasNetworkPermission();
    engine::Scene* scene = engine::Director::get().getRunningScene();
    if (!scene)
        return false;
    constexpr int noNetworkText = 671, asInFile = -1;
    PopUpLayer* notice = PopUpLayer::create(noNetworkText, asInFile, asInFile, asInFile);
    notice->buttonCallBack = [](auto button) {
        if (button == PopUpLayer::yes)
            ADSdk::getInstance().openNetworkSetting();
    };
    scene->addChild(notice, z);
    return false;
}
