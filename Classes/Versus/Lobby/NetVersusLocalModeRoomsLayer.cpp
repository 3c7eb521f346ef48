#include "Classes/Versus/Lobby/NetVersusLocalModeRoomsLayer.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "Classes/Versus/BadmintonCodeMergeUtils.h"
#include "Classes/Versus/Lobby/NetVersusLocalModeRoomItem.h"
#include "Classes/Versus/NetVersusLoadingSpinner.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Scrolling.h"

#include <algorithm>
#include <utility>

using namespace engine;
using Answer = RoomKeeper::Answer;
using Notice = BadmintonCodeMergeUtils::RoomNotice;

namespace {

constexpr const char* sceneFile = "Csb/NetVersusLocalModeRoomsLayer.csb";
constexpr const char* lastBet = "NetVersusLocalModeRoomsLayer_LastBetNum";
constexpr int leastBet = NetMessageOfPlayer::leastBet, mostBet = NetMessageOfPlayer::mostBet;
constexpr int betStep = 100, firstBet = 500;
constexpr int helpPages = 4;
constexpr int spinnerZ = 10;
constexpr std::size_t fewRooms = 2; // leave room for a word below them

// Offers coins to who can't put in so many.
bool canPay(int bet)
{
    if (GameDataBaseManager::getInstance().getUserInfo().CoinsNum >= bet)
        return true;
    IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(bet, nullptr);
    return false;
}

} // namespace

bool NetVersusLocalModeRoomsLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    timeline = playTimeline(getRootNode(), sceneFile, "Play");
    nodeNamed<Text>(getRootNode(), "VersionText")
        ->setString(CommonUtils::getVersionStringForShowing());
    // It searches: the sign breathes.
    for (const char* sign : {"nobodySign", "moreSign"})
        nodeNamed(getRootNode(), sign)
            ->runAction(repeatForever(sequence({fadeTo(0.8f, 110), fadeTo(0.8f, 255)})));
    list = nodeNamed<ListView>(getRootNode(), "ListView");

    const auto goBack = [this] {
        if (helpPage == closedHelp)
            close();
        else
            showHelp(closedHelp);
    };
    backKey.push(Global::In().m_keyBackControl.get(), "closeRooms", goBack);
    onTap("CloseBtn", goBack);
    onTap("hostBtn", [this] { host(); });
    onTap("plusBtn_R", [this] { addBetNum(betStep); });
    onTap("plusBtn_L", [this] { addBetNum(-betStep); });
    onTap("HelpBtn", [this] { showHelp(helpPage == closedHelp ? 1 : closedHelp); });
    onTap("nextStepBtn", [this] { showHelp(std::min(helpPage + 1, helpPages)); });
    onTap("preStepBtn", [this] { showHelp(std::max(helpPage - 1, 1)); });
    addBetNum(preferences().getInt(lastBet, firstBet));

    keeper.onRooms = [this](const std::vector<RoomKeeper::Room>& open) { showRooms(open); };
    keeper.onJoined = [this](const RoomKeeper::Joined& joined) {
        wait(true);
        BadmintonCodeMergeUtils::onP2pAdressedGetted(joined);
    };
    keeper.onRoomLost = [this] {
        isHosting = false;
        showWhatStands();
        BadmintonCodeMergeUtils::popUpRoomTips(Notice::otherNetwork);
    };
    showWhatStands();
    keeper.search();
    return true;
}

void NetVersusLocalModeRoomsLayer::addBetNum(int delta)
{
    bet = std::clamp(bet + delta, leastBet, mostBet);
    nodeNamed<Button>(getRootNode(), "plusBtn_R")->setEnabled(bet < mostBet);
    nodeNamed<Button>(getRootNode(), "plusBtn_L")->setEnabled(bet > leastBet);
    // Each row of the list has a text of that name, too.
    nodeNamed<Text>(nodeNamed(getRootNode(), "hostPanel"), "goldNumTxt")
        ->setString(std::to_string(bet));
}

void NetVersusLocalModeRoomsLayer::showHelp(int page)
{
    helpPage = page;
    timeline->play(page == closedHelp ? "Play" : "help" + std::to_string(page), false);
}

void NetVersusLocalModeRoomsLayer::close()
{
    if (!isHosting || cancel())
        removeFromParent();
}

// The own room

void NetVersusLocalModeRoomsLayer::host()
{
    if (isHosting || !canPay(bet))
        return;
    isHosting = true;
    showWhatStands();
    keeper.host(
        BadmintonCodeMergeUtils::getMyLocalBadmintonRoomClientInfo(BadmintonRoomClientInfo::owner),
        bet, whileAlive(this, [](auto& rooms, Answer answer) { rooms.hosted(answer); }));
}

void NetVersusLocalModeRoomsLayer::hosted(Answer answer)
{
    if (!isHosting)
        return;
    if (answer != Answer::good) {
        isHosting = false;
        showWhatStands();
        BadmintonCodeMergeUtils::popUpRoomTips(answer == Answer::noNetwork ? Notice::otherNetwork
                                                                           : Notice::notOpened);
        return;
    }
    preferences().setInt(lastBet, bet);
    const BadmintonRoomClientInfo me =
        BadmintonCodeMergeUtils::getMyLocalBadmintonRoomClientInfo(BadmintonRoomClientInfo::owner);
    addRow({.host = {.name = me.name,
                     .bet = bet,
                     .ranks = me.ranks,
                     .version = versusVersion,
                     .uniqueUserId = me.uniqueUserId},
            .address = ""},
           true, [this] { cancel(); });
}

bool NetVersusLocalModeRoomsLayer::cancel()
{
    auto* hostButton = nodeNamed<Button>(getRootNode(), "hostBtn");
    // The next room can open once this one's doors are shut.
    hostButton->setEnabled(false);
    const bool closes = keeper.cancel(whileAlive(this, [](auto& rooms) {
        nodeNamed<Button>(rooms.getRootNode(), "hostBtn")->setEnabled(true);
    }));
    if (!closes) {
        wait(true);
        return false;
    }
    isHosting = false;
    showWhatStands();
    return true;
}

// Others'

void NetVersusLocalModeRoomsLayer::showRooms(const std::vector<RoomKeeper::Room>& open)
{
    // Whoever changed his stake gets a new row: a finger that is down on the old one joins nothing.
    for (std::size_t i = rooms.size(); i-- > 0;) {
        if (std::ranges::find(open, rooms[i]) != open.end())
            continue;
        rooms.erase(rooms.begin() + std::ptrdiff_t(i));
        if (!isHosting)
            list->removeItem(int(i));
    }
    for (const RoomKeeper::Room& room : open) {
        if (std::ranges::find(rooms, room) != rooms.end())
            continue;
        rooms.push_back(room);
        if (!isHosting)
            addRow(room, false, [this, room] { join(room); });
    }
    nodeNamed(getRootNode(), "nobodyPanel")->setVisible(!isHosting && rooms.empty());
    nodeNamed(getRootNode(), "morePanel")
        ->setVisible(!isHosting && !rooms.empty() && rooms.size() <= fewRooms);
}

void NetVersusLocalModeRoomsLayer::join(const RoomKeeper::Room& room)
{
    if (room.host.version != versusVersion) {
        BadmintonCodeMergeUtils::popUpRoomTips(Notice::otherVersion);
        return;
    }
    if (spinner || !canPay(room.host.bet))
        return;
    wait(true);
    keeper.join(
        room,
        BadmintonCodeMergeUtils::getMyLocalBadmintonRoomClientInfo(BadmintonRoomClientInfo::guest),
        whileAlive(this, [room](auto& rooms, Answer answer) {
            if (answer != Answer::good)
                rooms.refused(room, answer);
        }));
}

void NetVersusLocalModeRoomsLayer::joinAt(const std::string& address)
{
    if (spinner || isHosting)
        return;
    wait(true);
    keeper.look(address, whileAlive(this, [](auto& rooms, const auto& room) {
                    rooms.wait(false);
                    if (room)
                        rooms.join(*room);
                    else
                        BadmintonCodeMergeUtils::popUpRoomTips(Notice::gone);
                }));
}

void NetVersusLocalModeRoomsLayer::refused(const RoomKeeper::Room& room, Answer answer)
{
    wait(false);
    if (answer == Answer::noNetwork) {
        BadmintonCodeMergeUtils::popUpRoomTips(Notice::otherNetwork);
        return;
    }
    // Its row shows the new stake by itself.
    if (answer == Answer::otherBet) {
        BadmintonCodeMergeUtils::popUpRoomTips(Notice::otherBet);
        return;
    }
    std::vector<RoomKeeper::Room> others = rooms;
    std::erase(others, room);
    showRooms(others);
    BadmintonCodeMergeUtils::popUpRoomTips(answer == Answer::full ? Notice::full : Notice::gone);
}

// What is to be seen

void NetVersusLocalModeRoomsLayer::showWhatStands()
{
    Node* root = getRootNode();
    nodeNamed(root, "hostPanel")->setVisible(!isHosting);
    nodeNamed(root, "waitPanel")->setVisible(isHosting);
    nodeNamed(root, "friendPanel")->setVisible(isHosting);
    Node* orbit = nodeNamed(root, "waitOrbit");
    orbit->stopAllActions();
    if (isHosting)
        orbit->runAction(repeatForever(rotateBy(1.2f, 360)));

    list->removeAllItems();
    showRooms(std::exchange(rooms, {}));
}

void NetVersusLocalModeRoomsLayer::addRow(const RoomKeeper::Room& room, bool isOwn,
                                          std::function<void()> tapped)
{
    const float width = list->getContentSize().width;
    auto* item =
        NetVersusLocalModeRoomItem::createManually(room.host, isOwn, width, std::move(tapped));
    item->setName("NetVersusRoomNode");
    Panel* container = Panel::create();
    container->setName("PanelContainer");
    container->setContentSize(item->getContentSize());
    container->setTouchEnabled(false);
    container->addChild(item);
    if (addition)
        addition(*container, room, isOwn);
    list->pushBackCustomItem(container);
}

void NetVersusLocalModeRoomsLayer::wait(bool on)
{
    if (on == (spinner != nullptr))
        return;
    if (on) {
        spinner = NetVersusLoadingSpinner::create();
        addChild(spinner, spinnerZ);
    } else {
        spinner->removeFromParent();
        spinner = nullptr;
    }
}
