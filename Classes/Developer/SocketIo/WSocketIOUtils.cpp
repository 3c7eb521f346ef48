#include "Classes/Developer/SocketIo/WSocketIOUtils.h"

#include "Classes/Scenes/RunningSceneMgr.h"
#include "engine/data/Json.h"

#include <algorithm>

using namespace engine;

namespace {
constexpr std::size_t lines = 8;
}

bool WSocketIOUtils::init()
{
    if (!open("WSocketIOUtils.csb"))
        return false;
    onTap("connectBtn", [this] {
        testXXX(getShownText(*nodeNamed<TextField>(getRootNode(), "AddressTextField")));
    });
    onTap("disconnectBtn", [this] { disconnetSocketIoAndCleanUp(); });
    return true;
}

void WSocketIOUtils::onExit()
{
    DeveloperWindow::onExit();
    disconnetSocketIoAndCleanUp();
}

void WSocketIOUtils::testXXX(const std::string& address)
{
    disconnetSocketIoAndCleanUp();
    client = Ptr<SocketIoClient>(SocketIoClient::connect("ws://" + address));
    show("connecting to " + address);
    client->connected = [this] { show("connected"); };
    client->received = [this](const std::string& text) { onMessage(text); };
    client->failed = [this](const std::string& what) { show("error: " + what); };
    client->closed = [this, client = client.get()] { closeSocket(client); };
    for (const std::string event : {"201", "xxxEvent", "yyyEvent"})
        client->on(event, [this, event](const std::string& data) { show(event + ": " + data); });
}

void WSocketIOUtils::disconnetSocketIoAndCleanUp()
{
    if (const Ptr<SocketIoClient> alive = client)
        alive->disconnect();
}

void WSocketIOUtils::onMessage(const std::string& text)
{
    const auto json = Json::parse(text);
    show(json && json->has("message") ? "message: " + (*json)["message"].asString() : text);
}

void WSocketIOUtils::closeSocket(const SocketIoClient* closed)
{
    if (client.get() != closed)
        return;
    client = {};
    show("closed");
}

void WSocketIOUtils::show(const std::string& line)
{
    auto* log = nodeNamed<Text>(getRootNode(), "logText");
    std::string text = log->getString() + line + "\n";
    while (std::size_t(std::ranges::count(text, '\n')) > lines)
        text.erase(0, text.find('\n') + 1);
    log->setString(text);
}

void openSocketIoTest()
{
    RunningSceneMgr::addNodeToRunningScene(WSocketIOUtils::create(),
                                           EN_LOCAL_ZORDER_RUNNING_SCENE::common);
}
