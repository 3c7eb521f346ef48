#include "Classes/Scenes/MainMenu/PlayerIdentity.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "engine/files/Files.h"
#include "engine/render/FontFiles.h"
#include "engine/ui/Widgets.h"

namespace {

bool showsNamesAndPictures()
{
    return OnlineParamCenter::getInstance().getOnlineParam().displayNameAndAvatar;
}

// The picture that the login stored; "" for a player without one.
std::string accountPicture()
{
    const HttpUserInfo& account = HttpDataManager::getHttpUserInfoModel();
    if (!showsNamesAndPictures() || account.cid == HttpUserInfo::guest)
        return "";
    const std::string file = engine::files().writableFolder() + account.platformAccount + ".png";
    return engine::files().exists(file) ? file : "";
}

} // namespace

std::string nameToShow(const std::string& name, int userId)
{
    const std::string shown = engine::leaveOutMissing(name);
    return shown.find_first_not_of(' ') == std::string::npos ? "Guest_" + getNumString(userId)
                                                             : shown;
}

std::string shownPlayerName()
{
    const HttpUserInfo& account = HttpDataManager::getHttpUserInfoModel();
    if (!showsNamesAndPictures())
        return nameToShow("", account.uniqueUserId);
    return nameToShow(account.name.empty() ? NetDataCenter::getUserInfo().Name : account.name,
                      account.uniqueUserId);
}

void showPlayerPicture(engine::ImageView* picture, float side)
{
    constexpr float photoInItsRing = 0.9f;
    const std::string file = accountPicture();
    const bool female = GameDataBaseManager::getInstance().getUserInfo().Sex != 1;
    picture->loadTexture(!file.empty() ? file : female ? "headIconFemale.png" : "headIconMale.png");
    picture->setForcedSize(true);
    if (!file.empty())
        side *= photoInItsRing;
    picture->setContentSize({side, side});
    picture->setFlippedX(file.empty() && female);
}
