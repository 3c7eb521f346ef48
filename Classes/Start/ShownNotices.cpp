#include "Classes/Start/ShownNotices.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Notices.h"
#include "Classes/Economy/ChestInfoModel.h"
#include "Classes/Economy/PhysicalPowerSystemUtils.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Goals/TaskProgressTipsManager.h"
#include "Classes/Scenes/Goals/TrophyProgressTipsManager.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "Classes/Scenes/Login/WaitingLayer.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr int aboveAll = 999, aboveScreens = 100;

Scene* scene()
{
    return Director::get().getRunningScene();
}

void showChest(int chestId, const std::vector<ChestRewardData>& rewards,
               const std::function<void()>& closed, bool mayDoubleDiamonds)
{
    LayerChestOpening* layer = LayerChestOpening::create(
        rewards, ChestInfoModel::read(chestId).getChestStyleCsbFilePath());
    if (scene() && layer) {
        layer->closeCallback = closed;
        layer->setShouldGetDoubleGemsThroughWatchVideo(mayDoubleDiamonds);
        scene()->addChild(layer, aboveAll);
    }
}

void showNoNetwork(int z, const std::function<void()>& openSettings)
{
    if (!scene())
        return;
    constexpr int noNetworkText = 671, asInFile = -1;
    PopUpLayer* notice = PopUpLayer::create(noNetworkText, asInFile, asInFile, asInFile);
    notice->buttonCallBack = [openSettings](auto button) {
        if (button == PopUpLayer::yes)
            openSettings();
    };
    scene()->addChild(notice, z);
}

PopUpConfirmDeallocCallbackProtocol* showNetwork(const Notices::NetworkNotice& what)
{
    if (!scene())
        return nullptr;
    PopUpLayerNew* notice = PopUpLayerNew::create("", what.words);
    if (what.kind == Notices::NetworkNotice::told)
        notice->showOnlyYesBtnWithInfo(getStringWithId(13), EN_POP_UP_BUTTON_STYLE::plain);
    else {
        constexpr int retryText = 639, leaveText = 115, offlineText = 1500;
        const bool atLogin = what.kind == Notices::NetworkNotice::askedToRetryAtLogin;
        notice->showSign("Kit/Sign-WifiOff.png");
        notice->showYesAndNoBtnsWithInfos(getStringWithId(retryText), EN_POP_UP_BUTTON_STYLE::plain,
                                          getStringWithId(atLogin ? offlineText : leaveText),
                                          EN_POP_UP_BUTTON_STYLE::redBuy);
    }
    if (what.kind == Notices::NetworkNotice::askedToRetryAtLogin)
        notice->standAside();
    notice->setButtonClickCallBackFunc(what.closed);
    notice->closeOnBackKey();
    scene()->addChild(notice, aboveAll);
    return notice;
}

} // namespace

void showNotices()
{
    // Whole rows: the compiler names what lacks one.
    notices = {
        .coinsWon = [](int amount) { CommonUtils::playGetGoldCoinsAnim(amount, {}); },
        .ticketsWon = [](int amount) { CommonUtils::playGetTicketsAnim(amount, {}); },
        .diamondsWon = [](int amount) { CommonUtils::playGetDiamondsAnim(amount, {}); },
        .seasonStaminaWon =
            [](int amount) { CommonUtils::playGetLevelActivityPhysicalPower(amount, {}); },
        .itemWon = [](const std::string& picture, const std::string& name,
                      int pieces) { CommonUtils::playGetEquipsAnim(picture, name, pieces, {}); },
        .chestOpened = showChest,
        .taskMoved = TaskProgressTipsManager::showProgressWithTaskProgressModel,
        .trophyReached = TrophyProgressTipsManager::showProgressWithTrophyProgressModel,
        .diamondsLacked =
            [](int price) {
                IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(
                    price, nullptr);
            },
        .staminaLacked =
            [](auto place) {
                PhysicalPowerSystemUtils::popUpTipsWhenNotEnoughPowerValue(place, nullptr);
            },
        .networkLacked = showNoNetwork,
        .network = showNetwork,
        .backToLogin =
            [] {
                if (scene())
                    Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(false));
            },
        .screenShown = [] { return scene() ? scene()->getSerial() : 0; },
        .waitingBegins = [] { return WaitingLayer::createAndAddToScene(scene(), aboveScreens); },
        .waitingEnds =
            [](Ref* shown) { static_cast<WaitingLayer*>(shown)->closeAndRemoveFromParent(); },
    };
}
