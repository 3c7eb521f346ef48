// A message's way to the game's own server and back to the main thread: socket, checksum and one
// transaction.

#include "engine/base/MainThread.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"
#include "engine/net/WebSocket.h"
#include "server/Checksum.h"
#include "server/GameServer.h"
#include "tests/engine/TemporaryFolder.h"

#include <benchmark/benchmark.h>

static void askServer(benchmark::State& state)
{
    // The package root comes first, since the settings below are read by a path relative to it.
    engine::files().setPackageRoot(PACKAGE_DIR);
    const TemporaryFolder folder;
    const GameServer server({.dataFolder = folder.path});
    auto settings = engine::readTexts("ResourcesV300/settings.xml");
    // The checksum of each message is made with these salts, so they must be the ones the server
    // uses.
    const server::Salts salts{settings["messageSalt1"], settings["messageSalt2"]};
    const engine::Ptr<engine::WebSocket> socket(engine::WebSocket::connect(server.address()));
    // True from the start, so that the first wait lasts until the socket is open; later ones last
    // until a reply is stored.
    bool waits = true;
    engine::Json reply;
    socket->opened = [&waits] { waits = false; };
    socket->received = [&waits, &reply](const std::string& text) {
        reply = *engine::Json::parse(text);
        waits = false;
    };
    // This user goes into the login's checksum; the login's reply then gives the ID for all later
    // ones.
    int user = -5566, id = 0;
    const auto wait = [&waits] {
        while (waits)
            engine::mainThread().runWaiting();
    };
    // Takes user and id by reference, so each call uses their present values. The login is sent
    // while id is 0 and carries no msgId; the rounds count up from 1.
    const auto ask = [&](const std::string& command, const engine::Json& data) {
        const auto header = engine::Json::object().append("cmd", command).append("event_name", "");
        auto message = engine::Json::object().append("header", header).append("data", data);
        if (id > 0)
            message.append("msgId", id);
        // Computed over the written header and data, so both must be complete by now.
        message.append("cs", server::checksumOf(header.write(), user, data.write(), salts));
        // Set before sending, so that it can't wipe out an answer already in.
        waits = true;
        socket->send(message.write());
        wait();
    };
    wait();
    ask("201", *engine::Json::parse(
                   R"({"cid":0,"imei":"phone","extraInfo":"","plat_account":"","login_type":0})"));
    user = reply["data"]["basicUserInfo"]["ID"].asInt();
    const auto coin = engine::Json::object().append("CoinsNum", 1);
    for (auto _ : state) {
        ++id;
        ask("206", coin);
        if (reply["code"] != engine::Json(0))
            state.SkipWithError("the server refused");
    }
    socket->close();
    engine::closeWebSockets();
}
BENCHMARK(askServer)->Unit(benchmark::kMicrosecond)->UseRealTime();
