#include "tests/server/Player.h"

#include "engine/files/PropertyList.h"

#include <gtest/gtest.h>

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

using engine::Json;

namespace {

int connectTo(int port)
{
    const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(std::uint16_t(port));
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
    return socket;
}

void sendAll(int socket, std::string_view bytes)
{
    while (!bytes.empty()) {
        const ssize_t sent = ::send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent <= 0)
            return;
        bytes.remove_prefix(std::size_t(sent));
    }
}

} // namespace

server::Salts messageSalts()
{
    auto settings = engine::readTexts("ResourcesV300/settings.xml");
    return {settings["messageSalt1"], settings["messageSalt2"]};
}

std::string askHttp(int port, const std::string& request)
{
    const int socket = connectTo(port);
    sendAll(socket, request);
    std::string answer;
    char part[4096];
    ssize_t length;
    while ((length = recv(socket, part, sizeof part, 0)) > 0)
        answer.append(part, std::size_t(length));
    close(socket);
    return answer;
}

Player::Player(int port) : socket(connectTo(port))
{
    sendBytes("GET / HTTP/1.1\r\nHost: 127.0.0.1\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
              "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\nSec-WebSocket-Version: 13\r\n\r\n");
    open = true;
    std::string answer;
    while (open && !answer.ends_with("\r\n\r\n"))
        answer += take(1, 10);
    EXPECT_TRUE(answer.starts_with("HTTP/1.1 101")) << answer;
}

Player::~Player()
{
    close(socket);
}

Json Player::logIn(const std::string& device, int type, int network, const std::string& socialId)
{
    Json data = Json::object();
    data.append("dbVersion", 376).append("netCodeVersion", 101).append("cid", network);
    data.append("imei", device).append("extraInfo", "").append("plat_account", socialId);
    data.append("platform_token", "android").append("login_type", type).append("osType", 1);
    send(request("201", data, 0));
    const Json reply = receiveJson();
    if (reply["code"] == Json(0) && reply["data"].has("basicUserInfo")) {
        account = reply["data"]["basicUserInfo"]["ID"].asInt();
        if (type == 0)
            lastId = reply["data"]["initMsgId"].asInt();
    }
    return reply;
}

Json Player::ask(const std::string& command, const Json& data)
{
    send(request(command, data, ++lastId));
    return receiveJson();
}

std::string Player::request(const std::string& command, const Json& data, int id,
                            const std::string& event) const
{
    const Json header = Json::object().append("cmd", command).append("event_name", event);
    Json request = Json::object().append("header", header).append("data", data);
    if (id)
        request.append("msgId", id);
    request.append("cs", server::checksumOf(header.write(), account, data.write(), messageSalts()));
    return request.append("roll", 1).write();
}

std::string Player::frame(const std::string& payload, int opcode, bool last)
{
    const std::size_t length = payload.size();
    std::string frame(1, char((last ? 0x80 : 0) | opcode));
    const int bytes = length < 126 ? 0 : length < 65536 ? 2 : 8;
    frame += char(0x80 | (bytes == 0 ? int(length) : bytes == 2 ? 126 : 127));
    for (int i = bytes - 1; i >= 0; --i)
        frame += char(length >> (8 * i));
    // A mask of zeros leaves the text as it is.
    return frame + std::string(4, '\0') + payload;
}

void Player::send(const std::string& text)
{
    sendBytes(frame(text));
}

void Player::sendBytes(const std::string& bytes)
{
    sendAll(socket, bytes);
}

std::string Player::take(std::size_t length, double seconds)
{
    while (open && arrived.size() < length) {
        pollfd waiting{socket, POLLIN, 0};
        if (poll(&waiting, 1, int(seconds * 1000)) == 0)
            return "";
        char part[65536];
        const ssize_t read = recv(socket, part, sizeof part, 0);
        if (read > 0)
            arrived.append(part, std::size_t(read));
        else
            open = false;
    }
    if (arrived.size() < length)
        return "";
    const std::string taken = arrived.substr(0, length);
    arrived.erase(0, length);
    return taken;
}

std::optional<std::string> Player::receive(double seconds)
{
    std::string text;
    while (true) {
        const std::string head = take(2, seconds);
        if (head.empty())
            return std::nullopt;
        std::size_t length = head[1] & 0x7f;
        if (length >= 126) {
            const std::string more = take(length == 126 ? 2 : 8, seconds);
            length = 0;
            for (const char byte : more)
                length = length << 8 | static_cast<unsigned char>(byte);
        }
        const std::string payload = length ? take(length, seconds) : "";
        if (payload.size() < length)
            return std::nullopt;
        const int opcode = head[0] & 15;
        if (opcode == 8) {
            open = false;
            return std::nullopt;
        }
        if (opcode > 2)
            continue;
        text += payload;
        if (head[0] & 0x80)
            return text;
    }
}

Json Player::receiveJson(double seconds)
{
    const auto reply = Json::parse(receive(seconds).value_or(""));
    return reply ? *reply : Json();
}
