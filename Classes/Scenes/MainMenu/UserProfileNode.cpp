#include "Classes/Scenes/MainMenu/UserProfileNode.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "engine/files/Files.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

bool showsNamesAndPictures()
{
    return OnlineParamCenter::getInstance().getOnlineParam().displayNameAndAvatar;
}

std::string shownName()
{
    const HttpUserInfo& account = HttpDataManager::getHttpUserInfoModel();
    if (!showsNamesAndPictures())
        return "Guest_" + getNumString(account.uniqueUserId);
    return account.name.empty() ? NetDataCenter::getUserInfo().Name : account.name;
}

// The picture that the login stored; "" for a player without one.
std::string accountPicture()
{
    const HttpUserInfo& account = HttpDataManager::getHttpUserInfoModel();
    if (!showsNamesAndPictures() || account.cid == HttpUserInfo::guest)
        return "";
    const std::string file = files().writableFolder() + account.platformAccount + ".png";
    return files().exists(file) ? file : "";
}

} // namespace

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
    localizeText(nodeNamed<Text>(this, "nameText"), shownName());
}

void UserProfileNode::showPicture()
{
    constexpr float own = 58, drawn = 64;
    auto* picture = nodeNamed<ImageView>(this, "headIcon");
    const std::string file = accountPicture();
    const bool female = GameDataBaseManager::getInstance().getUserInfo().Sex != 1;
    const float side = file.empty() ? drawn : own;
    picture->loadTexture(!file.empty() ? file : female ? "headIconFemale.png" : "headIconMale.png");
    picture->setForcedSize(true);
    picture->setContentSize({side, side});
    picture->setFlippedX(file.empty() && female);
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
