#include "Classes/Developer/SocketIo/SocketIoClient.h"
#include "engine/base/MainThread.h"

#include <gtest/gtest.h>

// What a server of the protocol's version 5 says, and what it must hear for it.
TEST(SocketIo, AConnectionIsOpenedKeptAndGivesItsEvents)
{
    using namespace engine;
    WebSocketFarEnd server;
    std::vector<std::string> heard;
    setWebSocketStandIn({.connecting = [&](const WebSocketFarEnd& end) { server = end; },
                         .received = [&](const WebSocketFarEnd&,
                                         const std::string& text) { heard.push_back(text); },
                         .closed = {}});
    std::string events;
    const Ptr<SocketIoClient> client(SocketIoClient::connect("ws://somewhere:1"));
    client->connected = [&] { events += "connected;"; };
    client->on("xxx", [&](const std::string& data) { events += "xxx " + data + ";"; });
    client->received = [&](const std::string& data) { events += "other " + data + ";"; };
    client->closed = [&] { events += "closed"; };
    const auto pass = [] {
        for (int i = 0; i < 3; ++i)
            mainThread().runWaiting();
    };
    pass();
    EXPECT_EQ(server.address, "ws://somewhere:1/socket.io/?EIO=4&transport=websocket");
    server.open();
    for (const char* packet :
         {"0{\"sid\":\"a\"}", "40{\"sid\":\"b\"}", "2", "42[\"xxx\",\"hello\"]",
          "42[\"yyy\",{\"a\":1}]", "42nonsense", "41"}) {
        server.send(packet);
        pass();
    }
    EXPECT_EQ(heard, (std::vector<std::string>{"40", "3"}));
    EXPECT_EQ(events, "connected;xxx hello;other {\"a\":1};closed");
    setWebSocketStandIn({});
}
