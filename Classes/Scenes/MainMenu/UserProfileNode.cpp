#include "Classes/Scenes/MainMenu/UserProfileNode.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Scenes/MainMenu/PlayerIdentity.h"
#include "engine/ui/Widgets.h"

using namespace engine;

void UserProfileNode::initAfterLoadFromCsb()
{
    onTap("profileBtn", 0.05f, [this] { clicked(); });
    showName();
    showPicture();
    showLevel();
    // A new character has another face, too.
    DispatchMessageManager::registListenerForMessage_UserNameChanged(this, [this] {
        showName();
        showPicture();
    });
    DispatchMessageManager::registListenerForMessage_MainLayer(this, [this](int message) {
        if (message == DispatchMessageManager::refresh)
            showLevel();
    });
}

void UserProfileNode::showName()
{
    localizeText(nodeNamed<Text>(this, "nameText"), shownPlayerName());
}

void UserProfileNode::showPicture()
{
    showPlayerPicture(nodeNamed<ImageView>(this, "headIcon"), 64);
}

void UserProfileNode::showLevel()
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const int level = data.getUserLevel(), has = data.getUserLevelExp();
    const int needed = data.getLevelBaseInfo(level).UpgradeExp;
    nodeNamed<Text>(this, "levelNumText")->setString(getNumString(level));
    nodeNamed<Text>(this, "levelExpText")
        ->setString(getNumString(has) + "/" + getNumString(needed));
    // The highest level leads to no other.
    nodeNamed<LoadingBar>(this, "LoadingBar")
        ->setPercent(needed > 0 ? float(has) * 100 / float(needed) : 0);
}
