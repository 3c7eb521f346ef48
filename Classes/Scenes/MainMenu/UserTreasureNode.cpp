#include "Classes/Scenes/MainMenu/UserTreasureNode.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <cmath>

using namespace engine;

void UserTreasureNode::initAfterLoadFromCsb()
{
    number = nodeNamed<Text>(this, "NumberText");
    const bool sold = isOpenedForBought();
    nodeNamed(this, "PlusIcon")->setVisible(sold);
    nodeNamed<Button>(this, "Btn")->setTouchEnabled(sold);
    if (sold)
        onTap("Btn", 0.05f, [this] { clicked(); });
    DispatchMessageManager::registListenerForMessage_MainLayer(this, [this](int message) {
        if (message == DispatchMessageManager::refresh)
            refreshUI();
    });
    shown = -1;
    refreshUI();
}

void UserTreasureNode::refreshUI()
{
    constexpr int run = 1;
    constexpr float runTime = 0.7f;
    const int amount = amountOf(GameDataBaseManager::getInstance().getUserInfo());
    number->stopActionByTag(run);
    // What the player got runs up before his eyes; what he paid is gone at once.
    if (shown < 0 || amount <= shown) {
        show(amount);
        return;
    }
    const int before = shown;
    number->runAction(tween(runTime, 0, 1,
                            [this, before, amount](float share) {
                                show(int(std::lerp(double(before), double(amount), double(share))));
                            }),
                      run);
}

void UserTreasureNode::show(int amount)
{
    shown = amount;
    number->setString(getNumString(amount));
}

bool UserTreasureNode::isOpenedForBought() const
{
    return SystemOpenConditionMgr::isOpened_ShopSystem();
}
