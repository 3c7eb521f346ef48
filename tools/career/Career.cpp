#include "tools/career/Career.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Start/CsbNodeRegistMgr.h"
#include "Classes/Start/ResetDataUtils.h"
#include "Classes/Start/ShownNotices.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/files/PropertyList.h"
#include "engine/host/HostCalls.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

#include <optional>
#include <stdexcept>

using namespace engine;

namespace {

constexpr double noon = 1'700'020'800, frame = 0.25;
constexpr const char* address = "ws://career";
// Longer than any answer takes that comes at all
constexpr int patience = 600;

GameDataBaseManager& data()
{
    return GameDataBaseManager::getInstance();
}

Button* findButton(Node* node)
{
    if (!node->isVisible())
        return nullptr;
    if (auto* button = dynamic_cast<Button*>(node); button && button->isEnabled())
        return button;
    for (Node* child : node->getChildren())
        if (Button* found = findButton(child))
            return found;
    return nullptr;
}

} // namespace

Career::Career(unsigned seed) : luck(seed), now(noon)
{
    closePreferences();
    files().reset();
    files().setPackageRoot(PACKAGE_DIR);
    files().setWritableFolder(folder.path);
    setWallClock(now);
    playNoSound();
    auto phone = std::make_unique<StandInHost>();
    phone->answer("getUniquePsuedoID", std::string("phone"));
    phone->answer("isNetworkConnected", true);
    phone->answer("hasNetworkPermission", true);
    setHost(std::move(phone));

    const std::string tables = files().fullPath("ResourcesV300/razoruvor.ur");
    files().copy(tables, folder.path + "razoruvor.ur");
    auto texts = readTexts("ResourcesV300/settings.xml");
    database = std::make_unique<server::Database>(folder.path + "server.db", tables);
    // Nothing here outlives the process.
    database->run("PRAGMA synchronous = OFF");
    sessions = std::make_unique<server::Sessions>(
        *database, server::Sessions::Settings{
                       {texts["messageSalt1"], texts["messageSalt2"]},
                       "cn",
                       false,
                       Json::object()
                           .append("Level", 12)
                           .append("CoinsNum", 1'000'000)
                           .append("values", Json::object().append("tutorial2019Finished", true))});
    sessions->luck.seed(seed);
    sessions->heard = [this](const std::string& command, const std::string&, const Json& said) {
        if (heard)
            heard(command, said);
    };
    files().setSearchPaths({"ResourcesV300"});
    MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::en);
    CsbNodeRegistMgr::registCsbNodes();
    showNotices();
    Director::get().setView(View::createOffscreen({1136, 640}, false));
    Director::get().setDesignSize({1136, 640});
    startAnew();
}

Career::~Career()
{
    Director::get().shutDown();
    ResetDataUtils::resetAllData();
    GameDbMgrNetVersus::destroyInstance();
    line.reset();
    setHost(nullptr);
    closePreferences();
    useSystemWallClock();
}

void Career::turn()
{
    now += frame;
    setWallClock(now);
    line->turn();
    Director::get().turn(float(frame), false);
}

// Tries again whatever can be tried again.
void Career::answerPopUps()
{
    for (Node* child : scene->getChildren())
        if (dynamic_cast<PopUpLayerNew*>(child))
            if (Button* button = findButton(child)) {
                const Size size = button->getContentSize();
                const Vec2 place = button->convertToWorldSpace({size.width / 2, size.height / 2});
                Director::get().input().touch(0, TouchPhase::began, place);
                turn();
                Director::get().input().touch(0, TouchPhase::ended, place);
                turn();
                return;
            }
}

bool Career::logIn()
{
    scene = Scene::create();
    Director::get().replaceScene(scene);
    turn();
    data().openDataBaseWithFullPath(folder.path + "razoruvor.ur");
    data().initLevelInfo();
    JsonConfig::initParams();
    Global::In().initData();
    HttpDataManager::setHttpCallbackData({address, "cn", 101});

    std::optional<bool> result;
    const auto ended = [&result](bool success) { result = success; };
    const auto loaded = [ended](bool success) {
        if (!success) {
            ended(false);
            return;
        }
        data().initUserInfo();
        Global::In().preHandelGameCoinfig();
        Global::In().initPlayerData();
        Global::In().tournamentPreLoad(ended);
    };
    WWebSocketUtils::connectWithIpAndPort(address, [ended, loaded](bool open) {
        if (!open)
            ended(false);
        else
            UserLoginUtils_common::login(
                HttpDataManager::getHttpUserInfoModel(), LoginType::login,
                [loaded] { UserDefaultNetDataCenter::preGetAllNetUserDefault(loaded); },
                [ended](const std::string&) { ended(false); });
    });
    constexpr int longestStart = 240;
    for (int turns = 0; !result && turns < longestStart; ++turns) {
        turn();
        if (Director::get().getRunningScene() != scene)
            return false;
        answerPopUps();
    }
    player = HttpDataManager::getUniqueUserId();
    return result.value_or(false);
}

void Career::startAnew()
{
    constexpr int mostTries = 20;
    for (int tries = 0;; ++tries) {
        ResetDataUtils::resetAllData();
        // What an earlier line refused, it would refuse for ever.
        line.reset();
        line = std::make_unique<BadLine>(*sessions, luck());
        line->mishaps = tries < mostTries ? mishaps : 0;
        if (logIn())
            break;
        if (tries > 2 * mostTries)
            throw std::runtime_error("the player can't come back");
    }
    line->mishaps = mishaps;
}

Career::Outcome Career::attempt(const std::function<void(const Answer& answered)>& act)
{
    const auto result = std::make_shared<std::optional<bool>>();
    act([result](bool success) { *result = success; });
    const int lives = draw(100) < deaths ? draw(60) : 4 * patience;
    for (int turns = 0; !*result; ++turns) {
        if (turns == 4 * patience)
            return Outcome::stuck;
        if (turns >= lives || Director::get().getRunningScene() != scene) {
            startAnew();
            return Outcome::died;
        }
        turn();
        if (Director::get().getRunningScene() == scene)
            answerPopUps();
    }
    return **result ? Outcome::done : Outcome::refused;
}

Json Career::onServer(const std::string& command, const Json& question)
{
    return sessions->run(player, command, question)["data"];
}

int Career::getValue(const std::string& key, int otherwise)
{
    const Json row =
        database->row("SELECT value FROM kv WHERE account = ? AND name = ?", player, key);
    return row.isNull() ? otherwise : Json::parse(row["value"].asString()).value_or(Json()).asInt();
}

int Career::getCoins()
{
    return database->row("SELECT coins FROM account WHERE id = ?", player)["coins"].asInt();
}
