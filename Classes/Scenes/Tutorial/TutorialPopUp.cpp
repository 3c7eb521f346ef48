#include "Classes/Scenes/Tutorial/TutorialPopUp.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "engine/ui/Widgets.h"

using namespace engine;

bool TutorialPopUp::init(const char* sceneFile, std::function<void()> next)
{
    if (!Layer::init())
        return false;
    SoundControl::sharedCenter().myPlayEffect("popUp");
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "play");
    onTap("button", [this, next = std::move(next)] {
        // Two fingers press it once.
        if (!getParent())
            return;
        removeFromParent();
        next();
    });
    return true;
}

TutorialPopUp* TutorialWelcomeLayer::create(std::function<void()> next)
{
    return TutorialPopUp::create("TutorialANM/TutorialWelcom.csb", std::move(next));
}

TutorialPopUp* TutorialOverLayer::create(std::function<void()> next)
{
    const int coins = GameDataBaseManager::getInstance().getUserInfo().CoinsNum;
    TutorialPopUp* news =
        TutorialPopUp::create("TutorialANM/TutorialOver.csb", [coins, next = std::move(next)] {
            SoundControl::sharedCenter().myPlayEffect("coin");
            CommonUtils::playGetGoldCoinsAnim(coins, next);
        });
    nodeNamed<Text>(news, "amount")->setString(std::to_string(coins));
    return news;
}
