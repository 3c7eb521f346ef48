#include "Classes/Developer/SocketIo/SocketIoClient.h"

#include "Classes/Core/Answer.h"
#include "engine/data/Json.h"

using namespace engine;

namespace {

// What packets begin with: the connection's own, and messages with their kind
constexpr const char *opened = "0", *ping = "2", *pong = "3", *connection = "40",
                     *disconnection = "41", *event = "42", *refusal = "44";

} // namespace

bool SocketIoClient::init(const std::string& url)
{
    socket = Ptr<WebSocket>(WebSocket::connect(url + "/socket.io/?EIO=4&transport=websocket"));
    socket->received = [this](const std::string& packet) {
        const Ptr<SocketIoClient> alive(this);
        take(packet);
    };
    socket->failed = [this](WebSocket::Problem) { answer(failed, std::string("no connection")); };
    socket->closed = [this] {
        const Ptr<SocketIoClient> alive(this);
        answer(closed);
    };
    return true;
}

void SocketIoClient::disconnect()
{
    socket->send(disconnection);
    socket->close();
}

void SocketIoClient::take(const std::string& packet)
{
    if (packet.starts_with(opened))
        socket->send(connection);
    else if (packet == ping)
        socket->send(pong);
    else if (packet.starts_with(connection))
        answer(connected);
    else if (packet.starts_with(disconnection))
        socket->close();
    else if (packet.starts_with(refusal))
        answer(failed, packet.substr(2));
    else if (packet.starts_with(event))
        takeEvent(packet.substr(2));
}

// ["name", data]
void SocketIoClient::takeEvent(const std::string& data)
{
    const auto json = Json::parse(data);
    if (!json || !(*json)[0].isString())
        return;
    const Json& content = (*json)[1];
    const std::string text = content.isString() ? content.asString() : content.write();
    const auto wanted = events.find((*json)[0].asString());
    if (wanted != events.end())
        answer(wanted->second, text);
    else
        answer(received, text);
}
