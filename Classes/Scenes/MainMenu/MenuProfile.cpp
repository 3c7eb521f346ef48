#include "Classes/Scenes/MainMenu/MenuProfile.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "Classes/Scenes/MainMenu/PlayerIdentity.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <cstdio>

using namespace engine;

namespace {

constexpr float nameMargin = 2.5f, pictureSide = 128;
constexpr int logoutText = 640, weChatText = 636, facebookText = 635;

std::string stored(const char* key)
{
    return getNumString(UserDefaultNetDataCenter::getDataForKey(key).asInt());
}

} // namespace

bool MenuProfile::init()
{
    if (!Layer::init())
        return false;
    initRootNode("MenuProfile.csb", false);
    showRecord();
    showPlayer();
    prepareAccountButtons();
    return true;
}

std::string MenuProfile::winRate(int wins, int matches)
{
    char text[32];
    std::snprintf(text, sizeof text, "%.02f%%",
                  wins < 1 || matches < 1 ? 0 : double(wins) * 100 / matches);
    return text;
}

void MenuProfile::showRecord()
{
    const auto show = [this](const char* text, const std::string& words) {
        nodeNamed<Text>(getRootNode(), text)->setString(words);
    };
    show("totalGameText", stored("totalGameV3X"));
    show("winGameRateText",
         winRate(UserDefaultNetDataCenter::getDataForKey("winGameV3X").asInt(),
                 UserDefaultNetDataCenter::getDataForKey("totalGameV3X").asInt()));
    show("tournamentText", stored("tournamentWinV3X"));
    show("highRankText", stored("highRankNum"));
}

void MenuProfile::showPlayer()
{
    Node* root = getRootNode();
    showPlayerPicture(nodeNamed<ImageView>(root, "headIcon_1"), pictureSide);
    auto* name = nodeNamed<Text>(root, "nameText");
    localizeText(name, shownPlayerName());
    CommonUtils::makeNodeAutoResizeToItsParentWidthWithMargin(name, nameMargin);

    const GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const UserInfo player = data.getUserInfo();
    const int needed = data.getLevelBaseInfo(player.Level).UpgradeExp;
    nodeNamed<Text>(root, "levelNumText1")->setString(getNumString(player.Level));
    nodeNamed<Text>(root, "levelExpText")
        ->setString(getNumString(player.LevelExp) + "/" + getNumString(needed));
    // The highest level leads to no other.
    nodeNamed<LoadingBar>(root, "LoadingBar")
        ->setPercent(needed > 0 ? float(player.LevelExp) * 100 / float(needed) : 0);
    nodeNamed<Text>(root, "guestId")->setString("Guest_" + getNumString(player.ID));
}

void MenuProfile::prepareAccountButtons()
{
    Node* root = getRootNode();
    onTap("RankingBtn", [] {
        if (const auto& player = Global::In().m_player)
            ADSdk::getInstance().submitScore(player->rankPoints);
        ADSdk::getInstance().showLeaderBoard();
    });
    onTap("LogoutBtn", [] {
        UserLoginUtils_autoLogin::clearLoginedUserThirdPartyInfo();
        Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(false));
    });
    onTap("WxLoginBtn", [this] { bindAccount(HttpUserInfo::weChat); });
    onTap("FbLoginBtn", [this] { bindAccount(HttpUserInfo::facebook); });
    setTextWithLanguage(nodeNamed<Text>(root, "LogoutBtnText"), logoutText);
    setTextWithLanguage(nodeNamed<Text>(root, "WxBtnText"), weChatText);
    setTextWithLanguage(nodeNamed<Text>(root, "FbBtnText"), facebookText);
    for (const char* name : {"RankingBtn", "LogoutBtn", "WxLoginBtn", "FbLoginBtn"})
        nodeNamed(root, name)->setVisible(false);
    if (HttpDataManager::getCid() != HttpUserInfo::guest)
        accountBound();
}

void MenuProfile::bindAccount(HttpUserInfo::EN_ACCOUNT_TYPE network)
{
    UserLoginUtils_common::thirdPartyLogin(
        network, LoginType::binding,
        whileAlive(this, [](MenuProfile& menu) { menu.accountBound(); }),
        [](const std::string&) {});
}

void MenuProfile::accountBound()
{
    Node* root = getRootNode();
    for (const char* name : {"WxLoginBtn", "FbLoginBtn"})
        nodeNamed(root, name)->setVisible(false);
    nodeNamed(root, "LogoutBtn")->setPosition(nodeNamed(root, "FbLoginBtn")->getPosition());
}
