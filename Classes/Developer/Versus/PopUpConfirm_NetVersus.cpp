#include "Classes/Developer/Versus/PopUpConfirm_NetVersus.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Settings.h"
#include "Classes/Developer/Versus/NetVersusPopUpLayer.h"
#include "Classes/SocketLib/LocalNetwork.h"
#include "Classes/SocketLib/Sockets.h"
#include "Classes/Versus/BadmintonCodeMergeUtils.h"
#include "Classes/Versus/Link/NetVersusMatch.h"
#include "Classes/Versus/Lobby/NetVersusLocalModeRoomsLayer.h"
#include "Classes/Versus/Rooms/IpTypeAdresses.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

constexpr const char* sceneFile = "Csb/PopUpConfirm_NetVersus.csb";
constexpr const char *local = "LocalPanel", *remote = "RemotePanel", *ip = "IpTextField",
                     *port = "PortTextField";
constexpr int roomsZ = 10;

struct Field {
    const char *panel, *name, *key;
};
constexpr Field fields[] = {{local, ip, "kUserDefault_IpText_Local"},
                            {local, port, "kUserDefault_PortText_Local"},
                            {remote, ip, "kUserDefault_IpText_Remote"},
                            {remote, port, "kUserDefault_PortText_Remote"}};

IpTypeAdresses getOwnAddress()
{
    return IpTypeAdresses::choose(LocalNetwork::get().interfaces);
}

NetVersusLocalModeRoomsLayer* openRooms()
{
    auto* rooms = NetVersusLocalModeRoomsLayer::create();
    if (Scene* scene = Director::get().getRunningScene())
        scene->addChild(rooms, roomsZ);
    return rooms;
}

} // namespace

bool PopUpConfirm_NetVersus::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "ON");
    fillFields();
    onTap("ServerBtn", [this] { serve(); });
    onTap("ClientBtn", [this] { visit(); });
    onTap("SinglePlayerMode", [this] { playAlone(); });
    onTap("SearchPlayersBtn", [] { openRooms(); });
    onTap("GetNetworkTypeBtn", [this] { showNetwork(); });
    onTap("CloseBtn", [this] { removeFromParent(); });
    backKey.push(Global::In().m_keyBackControl.get(), sceneFile, [this] { removeFromParent(); });
    // Without the tick the match draws and reckons two frames at once, as on a slow phone.
    auto* fast = nodeNamed<CheckBox>(getRootNode(), "CheckBox_HighFrameRate");
    fast->setSelected(NetVersusMatch::framesATurn == 1);
    fast->addEventListener(
        [fast](Ref*, int) { NetVersusMatch::framesATurn = fast->isSelected() ? 1 : 2; });
    return true;
}

std::string PopUpConfirm_NetVersus::getText(const char* panel, const char* field) const
{
    return nodeNamed<TextField>(nodeNamed(getRootNode(), panel), field)->getString();
}

void PopUpConfirm_NetVersus::setText(const char* panel, const char* field, const std::string& text)
{
    nodeNamed<TextField>(nodeNamed(getRootNode(), panel), field)->setString(text);
}

void PopUpConfirm_NetVersus::fillFields()
{
    if (!preferences().getString(fields[0].key).empty())
        for (const auto& [panel, name, key] : fields)
            setText(panel, name, preferences().getString(key));
    setText(local, ip, getOwnAddress().ip);
}

bool PopUpConfirm_NetVersus::keepAddresses()
{
    const std::string own = getText(local, ip);
    const SocketAddress place(own.c_str(), 0);
    if (place.getIpString() != own || SocketUtil::CreateUDPSocket()->Bind(place) < 0) {
        NetVersusPopUpLayer::tell("Match by address",
                                  "This device has no address \"" + own + "\".");
        return false;
    }
    for (const auto& [panel, name, key] : fields)
        preferences().setString(key, getText(panel, name));
    setSetting("matchPort", getText(local, port));
    setSetting("opponentsMatchPort", getText(remote, port));
    if (own != getOwnAddress().ip)
        LocalNetwork::setSource([network = LocalNetwork::get(), own]() mutable {
            network.interfaces = {{"wlan0", own}};
            return network;
        });
    return true;
}

void PopUpConfirm_NetVersus::serve()
{
    if (!keepAddresses())
        return;
    openRooms()->host();
    removeFromParent();
}

void PopUpConfirm_NetVersus::visit()
{
    if (!keepAddresses())
        return;
    openRooms()->joinAt(getText(remote, ip));
    removeFromParent();
}

// Against himself: the other one does what he does, and nobody stakes anything.
void PopUpConfirm_NetVersus::playAlone()
{
    constexpr const char* thisPhone = "127.0.0.1";
    RoomKeeper::Joined both;
    both.isOwner = true;
    both.both.ownerSeat = {
        BadmintonCodeMergeUtils::getMyLocalBadmintonRoomClientInfo(BadmintonRoomClientInfo::owner),
        thisPhone};
    both.both.guestSeat = both.both.ownerSeat;
    BadmintonCodeMergeUtils::onP2pAdressedGetted(both);
}

void PopUpConfirm_NetVersus::showNetwork()
{
    const IpTypeAdresses own = getOwnAddress();
    if (own.isUsableForLocalNetVersus())
        setText(local, ip, own.ip);
    else
        BadmintonCodeMergeUtils::popUpRoomTips(BadmintonCodeMergeUtils::RoomNotice::otherNetwork);
}
