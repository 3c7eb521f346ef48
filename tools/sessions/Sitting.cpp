#include "tools/sessions/Sitting.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Character/TalentDataManager.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Settings.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_talentSystem.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "Classes/Scenes/Login/UserLoginLayer_V2.h"
#include "Classes/Scenes/Login/WaitingLayer.h"
#include "Classes/Scenes/MainLayer_offLine.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/WelcomeLayer_async.h"
#include "Classes/Start/AppDelegate.h"
#include "Classes/Start/ResetDataUtils.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/files/PropertyList.h"
#include "engine/host/HostCalls.h"
#include "engine/net/Http.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"
#include "server/Sessions.h"

#include <chrono>
#include <csignal>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {

// What a session tries comes after the scripted first match.
Json hadHisLesson()
{
    return Json::object().set("values", Json::object().set("tutorial2019Finished", true));
}

constexpr float frame = 1 / 60.0f;

std::string list(std::initializer_list<int> values)
{
    std::string text;
    for (const int value : values)
        text += std::to_string(value) + " ";
    return text;
}

} // namespace

Belongings lookAtBelongings()
{
    Belongings all;
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const UserInfo player = data.getUserInfo();
    all["player"] = player.Name + " " + player.HairColor + " " + player.BodyColor + " " +
                    list({player.Sex, player.Level, player.LevelExp, player.RanksNum});
    all["coins, diamonds, tickets, pieces"] =
        list({player.CoinsNum, player.DiamondsNum, player.TicketsNum, player.BlocksNum});
    for (const ItemKind& kind : itemKinds())
        for (const auto& [ID, design] : data.getItems(kind.type).base) {
            const UserItemBaseInfo row = data.getUserItem(kind.type, ID);
            all[kind.user.name + " " + std::to_string(ID)] =
                list({row.Level, row.UseState, row.OwnState, row.BuyState});
        }
    for (const auto& [ID, row] : data.getSkillInfo().user)
        all["skill " + std::to_string(ID)] =
            list({row.Level, row.UseState, row.OwnState, row.SkillPoints});
    all["talents"] = std::to_string(TalentDataManager::getInstance().getCountOfLearnedTalents());
    for (const auto& slot : OpenChestDataManager::getInstance().getUserChestInfoModelsVector())
        all["chest slot " + std::to_string(slot.holderId)] =
            list({slot.isUnlocked, slot.hasChest, slot.chestId, slot.startOpenTime});
    for (const WPair& pair : UserDefaultNetDataCenter::getInitialValues()) {
        const Value value = UserDefaultNetDataCenter::getDataForKey(pair.key);
        // Some writers send 1 for a truth.
        all[pair.key] = pair.value.getType() == Value::Kind::boolean
                            ? std::to_string(value.asBool())
                            : value.asString();
    }
    // The first login from level 5 on sets these.
    all.erase("oldPlayerShouldUploadAchiveOnce");
    all.erase("ChestItemsCounted");
    all.erase("LastChest"); // the server's words and the game's differ
    return all;
}

std::string difference(const Belongings& before, const Belongings& after)
{
    std::string text;
    for (const auto& [name, value] : before)
        if (const std::string now = after.count(name) ? after.at(name) : "nothing"; now != value)
            text += "\n  " + name + ": " + value + "-> " + now;
    return text;
}

Sitting::Sitting(const std::string& folder, unsigned seed, double time, std::unique_ptr<Host> phone)
    : luck(seed), start(time)
{
    closePreferences();
    files().reset();
    files().setPackageRoot(PACKAGE_DIR);
    files().setWritableFolder(folder + "/");
    setWallClock(start);
    playNoSound();
    if (!phone) {
        auto plain = std::make_unique<StandInHost>();
        plain->answer("getUniquePsuedoID", std::string("phone"));
        plain->answer("isNetworkConnected", true);
        plain->answer("hasNetworkPermission", true);
        phone = std::move(plain);
    }
    setHost(std::move(phone));

    auto texts = readTexts("ResourcesV300/settings.xml");
    database = std::make_unique<server::Database>(folder + "/server.db",
                                                  files().fullPath("ResourcesV300/razoruvor.ur"));
    sessions = std::make_unique<server::Sessions>(
        *database,
        server::Sessions::Settings{
            {texts["messageSalt1"], texts["messageSalt2"]}, "cn", false, hadHisLesson()});
    sessions->luck.seed(seed);
    line = std::make_unique<BadLine>(*sessions, seed);
    setSetting("serverHost", "session");
    setHttpStandIn([this](const HttpRequest&, HttpAnswer answer) {
        HttpReply reply;
        reply.success = draw(100) >= line->mishaps;
        if (reply.success) {
            reply.code = 200;
            reply.body = R"({"address":"ws://session","countryCode":"cn","netCodeVersion":101,
                             "param":{"displayNameAndAvatar":true}})";
        }
        answer(reply);
    });

    Director::get().setView(View::createOffscreen({1136, 640}, false));
    game = std::make_unique<AppDelegate>();
    game->launched();
}

Sitting::~Sitting()
{
    Director::get().shutDown();
    ResetDataUtils::resetAllData();
    game.reset();
    GameDbMgrNetVersus::destroyInstance();
    line.reset();
    setHttpStandIn({});
    setSetting("serverHost", "");
    setHost(nullptr);
    closePreferences();
    useSystemWallClock();
}

void Sitting::turn()
{
    if (frames == lastFrame)
        kill(getpid(), SIGKILL);
    ++frames;
    setWallClock(now());
    line->turn();
    Director::get().turn(frame, false);
    // The game's threads need a moment that is none of its time.
    if (shown<WelcomeLayer_async>() || shown<UserLoginLayer_V2>())
        std::this_thread::sleep_for(std::chrono::microseconds(200));
}

double Sitting::now() const
{
    return start + double(frames) / 60;
}

void Sitting::leaveFor(double seconds)
{
    start += seconds;
    startAnew();
}

void Sitting::wait(double seconds)
{
    for (int left = int(seconds * 60); left >= 0; --left)
        turn();
}

Node* Sitting::findInScene(bool (*wanted)(Node* node))
{
    if (Scene* scene = Director::get().getRunningScene())
        for (Node* child : scene->getChildren())
            if (wanted(child))
                return child;
    return nullptr;
}

void Sitting::collectButtons(Node* node, std::vector<Button*>& buttons)
{
    if (!node->isVisible())
        return;
    if (auto* button = dynamic_cast<Button*>(node); button && button->isEnabled())
        buttons.push_back(button);
    for (Node* child : node->getChildren())
        collectButtons(child, buttons);
}

void Sitting::tap(Node* node)
{
    const Size size = node->getContentSize();
    const Vec2 place = node->convertToWorldSpace({size.width / 2, size.height / 2});
    Director::get().input().touch(0, TouchPhase::began, place);
    turn();
    Director::get().input().touch(0, TouchPhase::ended, place);
    turn();
}

void Sitting::answerPopUps()
{
    std::vector<Button*> buttons;
    if (Node* notice = shown<PopUpLayerNew>())
        collectButtons(notice, buttons);
    else if (Node* waiting = shown<WaitingLayer>())
        collectButtons(waiting, buttons);
    if (!buttons.empty())
        tap(buttons[std::size_t(draw(int(buttons.size())))]);
}

bool Sitting::reachMenu()
{
    constexpr int patience = 3000; // a busy machine answers late
    int stuckAtLogin = 0;
    for (int seconds = 0; seconds < patience; ++seconds) {
        wait(1);
        if (shown<MainLayer5>() && !shown<WelcomeLayer_async>() && !shown<PopUpLayerNew>() &&
            !shown<WaitingLayer>())
            return true;
        answerPopUps();
        // Whoever closed the question whether to try again has the game without a server, or a new
        // start.
        const Node* login = shown<UserLoginLayer_V2>();
        stuckAtLogin =
            login && !shown<PopUpLayerNew>() && !shown<WaitingLayer>() ? stuckAtLogin + 1 : 0;
        // A player whose lesson the line made forgotten leaves the court, and who chose to play
        // offline comes back.
        if (stuckAtLogin > 30 || shown<GameLayer>() || shown<MainLayer_offLine>())
            startAnew();
    }
    return false;
}

void Sitting::startAnew()
{
    Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(false));
    wait(0.1);
}

bool Sitting::settle()
{
    line->mishaps = line->lies = 0;
    wait(40);
    return reachMenu() && NetRequestAnim_singleton::getInstance().getCountOfRequest() == 0;
}

void Sitting::playMatch()
{
    Global::In().m_gameMode = GameMode::ranked;
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    Global::In().m_opponent->getAIDataFromServer({});
    wait(2);
    if (!shown<MainLayer5>() || !Global::In().m_player)
        return;
    const bool won = draw(2);
    WWebSocketUtils::sendTogether(
        "gameOverMatch",
        [&] {
            CaculateTools::matchOverStatics(won);
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            data.addRank_network(won ? 21 : -18, {});
            data.addCoin_network(50, "gamereward", {});
            CaculateTools::caculateExpWithLevel(data.getUserLevelExp() + draw(60));
        },
        {});
}
