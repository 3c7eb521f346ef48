#include "tools/sessions/Session.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/TalentDataManager.h"
#include "Classes/Core/AppDelegate.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/PopUpLayer.h"
#include "Classes/Core/Settings.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Login/NetSystemSceneUtils.h"
#include "Classes/NetSystem/Login/ResetDataUtils.h"
#include "Classes/NetSystem/Login/UserLoginLayer_V2.h"
#include "Classes/NetSystem/Login/WaitingLayer.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_talentSystem.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/WelcomeLayer_async.h"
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
#include "tools/sessions/BadLine.h"

#include <chrono>
#include <filesystem>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {

// What a session tries comes after the scripted first match.
Json hadHisLesson()
{
    return Json::object().set("values", Json::object().set("tutorial2019Finished", true));
}

constexpr double noon = 1'700'020'800;
constexpr float frame = 1 / 60.0f;
constexpr int mishaps = 25; // of a hundred texts

struct TemporaryFolder {
    const std::string path =
        std::filesystem::temp_directory_path() / ("session-" + std::to_string(getpid()));
    TemporaryFolder() { std::filesystem::create_directories(path); }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
};

// What the game shows the player as his, by name.
using Belongings = std::map<std::string, std::string>;

std::string list(std::initializer_list<int> values)
{
    std::string text;
    for (const int value : values)
        text += std::to_string(value) + " ";
    return text;
}

Belongings look()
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
    for (const WPair& pair : UserDefaultNetDataCenter::getInitialValues())
        all[pair.key] = UserDefaultNetDataCenter::getDataForKey(pair.key).asString();
    // The first login from level 5 on sets this one.
    all.erase("oldPlayerShouldUploadAchiveOnce");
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

class Session {
public:
    Session(unsigned seed, bool hostile);
    ~Session();
    std::string play();

private:
    int draw(int below) { return int(luck() % unsigned(below)); }
    void turn();
    void wait(double seconds);

    template <class Layer> static Layer* shown();
    static void collectButtons(Node* node, std::vector<Button*>& buttons);
    // Taps one of the buttons of the pop-up on top, as somebody does who wants to go on.
    void answerPopUps();
    void tap(Node* node);
    bool reachMenu();
    void startAnew();
    bool settle();

    void act();
    void playMatch();
    void buyItem();
    void wearItem();
    void upgradeItem();
    void learnTalent();
    void trainSkill();
    void writeValues();
    void handleChest();

    const bool hostile;
    std::mt19937 luck;
    TemporaryFolder folder;
    std::unique_ptr<server::Database> database;
    std::unique_ptr<server::Sessions> sessions;
    std::unique_ptr<BadLine> line;
    std::unique_ptr<AppDelegate> game;
    long frames = 0;
};

Session::Session(unsigned seed, bool hostile) : hostile(hostile), luck(seed)
{
    closePreferences();
    files().reset();
    files().setPackageRoot(PACKAGE_DIR);
    files().setWritableFolder(folder.path + "/");
    setWallClock(noon);
    playNoSound();
    auto phone = std::make_unique<StandInHost>();
    phone->answer("getUniquePsuedoID", std::string("phone"));
    phone->answer("isNetworkConnected", true);
    phone->answer("hasNetworkPermission", true);
    setHost(std::move(phone));

    auto texts = readTexts("ResourcesV300/settings.xml");
    database = std::make_unique<server::Database>(folder.path + "/server.db",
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

Session::~Session()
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

void Session::turn()
{
    setWallClock(noon + double(++frames) / 60);
    line->turn();
    Director::get().turn(frame, false);
    // The game's threads need a moment that is none of its time.
    if (shown<WelcomeLayer_async>() || shown<UserLoginLayer_V2>())
        std::this_thread::sleep_for(std::chrono::microseconds(200));
}

void Session::wait(double seconds)
{
    for (int left = int(seconds * 60); left >= 0; --left)
        turn();
}

template <class Layer> Layer* Session::shown()
{
    if (Scene* scene = Director::get().getRunningScene())
        for (Node* child : scene->getChildren())
            if (auto* layer = dynamic_cast<Layer*>(child))
                return layer;
    return nullptr;
}

void Session::collectButtons(Node* node, std::vector<Button*>& buttons)
{
    if (!node->isVisible())
        return;
    if (auto* button = dynamic_cast<Button*>(node); button && button->isEnabled())
        buttons.push_back(button);
    for (Node* child : node->getChildren())
        collectButtons(child, buttons);
}

void Session::tap(Node* node)
{
    const Size size = node->getContentSize();
    const Vec2 place = node->convertToWorldSpace({size.width / 2, size.height / 2});
    Director::get().input().touch(0, TouchPhase::began, place);
    turn();
    Director::get().input().touch(0, TouchPhase::ended, place);
    turn();
}

void Session::answerPopUps()
{
    std::vector<Button*> buttons;
    if (Node* notice = shown<PopUpLayerNew>())
        collectButtons(notice, buttons);
    else if (Node* waiting = shown<WaitingLayer>())
        collectButtons(waiting, buttons);
    if (!buttons.empty())
        tap(buttons[std::size_t(draw(int(buttons.size())))]);
}

bool Session::reachMenu()
{
    constexpr int patience = 600;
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
        // A player whose lesson the line made forgotten leaves the court.
        if (stuckAtLogin > 30 || shown<GameLayer>())
            startAnew();
    }
    return false;
}

void Session::startAnew()
{
    Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(false));
    wait(0.1);
}

// Until nothing is on its way any more.
bool Session::settle()
{
    line->mishaps = line->lies = 0;
    wait(40);
    return reachMenu() && NetRequestAnim_singleton::getInstance().getCountOfRequest() == 0;
}

std::string Session::play()
{
    if (!reachMenu())
        return "a new player doesn't reach the menu";
    const Json rich = Json()
                          .append("CoinsNum", 5000)
                          .append("DiamondsNum", 500)
                          .append("TicketsNum", 50)
                          .append("BlocksNum", 50);
    sessions->run(NetDataCenter::getUserLogin().basicUserInfo.ID, "206", rich);
    startAnew();
    for (int evening = 0; evening < 3; ++evening) {
        if (hostile) { // most of what is ever received comes on the way to the menu
            line->lies = mishaps;
            for (int seconds = 0; seconds < 60; ++seconds) {
                wait(1);
                answerPopUps();
            }
            line->lies = 0;
        }
        if (!reachMenu())
            return "the player is stuck on his way to the menu";
        (hostile ? line->lies : line->mishaps) = mishaps;
        for (int i = 0; i < 10; ++i) {
            act();
            wait(draw(10));
            answerPopUps();
            if (!shown<MainLayer5>() && !reachMenu())
                return "the player is stuck after a mishap";
        }
        if (draw(3) == 0) { // leaves in the middle of things
            startAnew();
            continue;
        }
        if (!settle())
            return "something waits for ever";
        const Belongings before = look();
        startAnew();
        if (!reachMenu())
            return "the player can't come back";
        if (const std::string changed = difference(before, look()); !hostile && !changed.empty())
            return "the server keeps something else:" + changed;
    }
    return "";
}

void Session::act()
{
    constexpr void (Session::*acts[])() = {
        &Session::playMatch,   &Session::playMatch,   &Session::buyItem,    &Session::wearItem,
        &Session::upgradeItem, &Session::learnTalent, &Session::trainSkill, &Session::writeValues,
        &Session::handleChest, &Session::handleChest, &Session::handleChest};
    (this->*acts[draw(int(std::size(acts)))])();
}

void Session::playMatch()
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

void Session::buyItem()
{
    const ItemKind& kind = itemKinds()[std::size_t(draw(int(itemKinds().size())))];
    for (const auto& [ID, design] : GameDataBaseManager::getInstance().getItems(kind.type).base) {
        Equip item;
        item.init(kind.type, ID);
        if (item.isOwned())
            continue;
        WWebSocketUtils::sendTogether("EquipView_itemBuyCallBack",
                                      [&] {
                                          GameDataBaseManager::getInstance().addCoin_network(
                                              -30, "getEquip", {});
                                          item.own_network({});
                                      },
                                      {});
        return;
    }
}

void Session::wearItem()
{
    const auto kind = static_cast<EquipType>(draw(6));
    for (const auto& [ID, design] : GameDataBaseManager::getInstance().getItems(kind).base) {
        Equip item;
        item.init(kind, ID);
        if (item.isOwned() && !item.getUseState()) {
            CommonUtils::makePlayerWearEquip_network(item, {});
            return;
        }
    }
}

void Session::upgradeItem()
{
    const Equip item = Global::In().m_player->worn(static_cast<EquipType>(draw(6)));
    WWebSocketUtils::sendTogether("MenuEquiponUpgradeClickedCallBack",
                                  [&] {
                                      GameDataBaseManager& data =
                                          GameDataBaseManager::getInstance();
                                      data.addBlock_network(-1, "upgrade", {});
                                      data.addCoin_network(-20, "upgrade", {});
                                      item.upgrade_network({});
                                  },
                                  {});
}

void Session::learnTalent()
{
    SocketSendMsgUtils_talentSystem::sendMsg_learnTalent(
        "learn", draw(6), [](bool success, const NetModelSpace::LearnTalent& reply) {
            if (!success)
                return;
            GameDataBaseManager::getInstance().addTicket(-reply.cost.ticketsNum, "talents");
            GameDataBaseManager::getInstance().addDaimond(-reply.cost.diamondsNum, "talents");
            TalentDataManager::getInstance().learnTalent(reply.talentID);
        });
}

void Session::trainSkill()
{
    const Skill& skill = Global::In().m_player->skill;
    skill.setPointsNum_network(skill.getPointsNum() + 5, {});
}

void Session::writeValues()
{
    UserDefaultNetDataCenter::setDataForKey("unlock_stage", Value(draw(9)), {});
    UserDefaultNetDataCenter::setDataForKey(
        {{"SignDay_5", draw(7)}, {"noAD", draw(2) == 1}, {"SignDaysReward", "100000"}}, {});
}

void Session::handleChest()
{
    OpenChestDataManager& chests = OpenChestDataManager::getInstance();
    const int slot = draw(OpenChestDataManager::slotCount);
    const UserChestInfoModel& record = chests.getUserChestInfoModelsVector()[std::size_t(slot)];
    if (draw(4) == 0)
        OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(draw(8), {});
    else if (!record.isUnlocked)
        chests.unlockChestSlot_network(slot, {});
    else if (!record.hasChest)
        chests.insertChestInfoModelIntoChestSlot_network(draw(6), {});
    else if (draw(2))
        OpenChestAwardDistributeManager::distributeAwards_openChestAtMenuChestScene_network(slot,
                                                                                            {});
    else if (chests.getUnlockingModel() == &record)
        chests.speedUpUnlocking_network(slot, {});
    else
        chests.startToUnlockChest_network(slot, {});
}

} // namespace

std::string playSession(unsigned seed)
{
    return Session(seed, false).play();
}

std::string playHostileSession(unsigned seed)
{
    return Session(seed, true).play();
}
