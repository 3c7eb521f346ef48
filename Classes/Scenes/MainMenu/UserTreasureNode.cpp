#include "Classes/Scenes/MainMenu/UserTreasureNode.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Scenes/SystemOpenConditionMgr.h"
#include "engine/ui/Widgets.h"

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
    refreshUI();
}

void UserTreasureNode::refreshUI()
{
    number->setString(getNumString(amountOf(GameDataBaseManager::getInstance().getUserInfo())));
}

bool UserTreasureNode::isOpenedForBought() const
{
    return SystemOpenConditionMgr::isOpened_ShopSystem();
}
