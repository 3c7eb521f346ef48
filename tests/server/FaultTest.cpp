#include "tests/server/OnServer.h"

#include "engine/net/OnTheWay.h"

#include <fstream>

using engine::Json;

namespace {

class Fault : public OnServer {
protected:
    Fault() : player(std::make_unique<Player>(server->port())) { player->logIn("phone"); }

    void comeBack()
    {
        const Player& old = *player;
        auto again = std::make_unique<Player>(server->port());
        again->account = old.account;
        again->lastId = old.lastId;
        player = std::move(again);
        player->logIn("phone", 1);
    }
    int coins() { return server->run(player->account, "204")["data"]["CoinsNum"].asInt(); }

    const Json spend = json(R"({"CoinsNum":-50})");
    std::unique_ptr<Player> player;
};

} // namespace

// Whatever happens to a text or its reply: the same text sent again is answered, and grants once.
TEST_F(Fault, aLostMessageIsDoneOnceInTheEnd)
{
    struct Case {
        const char* fault;
        bool closes, isDone;
    };
    static const Case cases[] = {
        {"206 lose-request", false, false}, {"206 lose-reply", false, true},
        {"206 close-before", true, false},  {"206 close-instead", true, true},
        {"206 close-within", true, true},   {"801 lose-reply", false, true},
        {"206 delay 9", false, true},       {"206 refuse-connections 0", true, true},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.fault);
        const int before = coins();
        ASSERT_TRUE(server->addFault(one.fault));
        const std::string text = player->request(
            "801", json(R"([{"header":{"cmd":"206","event_name":"a0"},"data":{"CoinsNum":-50}}])"),
            ++player->lastId);
        player->send(text);
        EXPECT_FALSE(player->receive(one.closes ? 10 : 0.1));
        EXPECT_EQ(player->isOpen(), !one.closes);
        EXPECT_EQ(coins(), before - (one.isDone ? 50 : 0));
        server->clearFaults();
        if (one.closes)
            comeBack();
        player->send(text);
        EXPECT_EQ(player->receiveJson()["code"], Json(0));
        EXPECT_EQ(coins(), before - 50);
    }
}

TEST_F(Fault, changesReplies)
{
    struct Case {
        const char* fault;
        const char* reply;
    };
    static const Case cases[] = {
        {"206 remove code", R"({"header":0,"time":1,"msgId":1,"data":{"status":true}})"},
        {"206 set data null", R"({"header":0,"code":0,"time":1,"msgId":1,"data":null})"},
        {"206 set data.status [1]",
         R"({"header":0,"code":0,"time":1,"msgId":1,"data":{"status":[1]}})"},
        {"206 text {\"half", "{\"half"},
        {"206 code 305", R"({"header":0,"code":305,"time":1,"msgId":1,"data":{}})"},
        {"206 busy", R"({"header":0,"code":402,"time":1,"msgId":1,"data":{}})"},
        {"206 answer {\"status\":false}",
         R"({"header":0,"code":0,"time":1,"msgId":1,"data":{"status":false}})"},
        {"206 text", ""},
    };
    for (const Case& one : cases) {
        ASSERT_TRUE(server->addFault(one.fault));
        ASSERT_TRUE(server->addFault("206 set header 0"));
        ASSERT_TRUE(server->addFault("206 set time 1"));
        ASSERT_TRUE(server->addFault("206 set msgId 1"));
        player->send(player->request("206", spend, ++player->lastId));
        EXPECT_EQ(player->receive(), one.reply) << one.fault;
        server->clearFaults();
    }
    EXPECT_EQ(coins(), 500 - 50 * 5);
    for (const char* nonsense : {"206", "206 dance", "206 delay", "206 delay soon", "206:0 swap",
                                 "206 set code {", "206:2x swap"})
        EXPECT_FALSE(server->addFault(nonsense)) << nonsense;
}

TEST_F(Fault, changesTheOrderAndTimeOfReplies)
{
    const std::string path = folder.path + "faults";
    std::ofstream(path) << "# the second one\n206:2 swap\n\n204 repeat 5\n16 clock 100\n";
    server.reset();
    server = std::make_unique<GameServer>(
        GameServer::Options{.dataFolder = folder.path, .faultsFile = path});
    comeBack();
    EXPECT_EQ(player->ask("206", spend)["msgId"], Json(1));
    player->send(player->request("206", spend, 2));
    player->send(player->request("206", spend, 3));
    EXPECT_EQ(player->receiveJson()["msgId"], Json(3));
    EXPECT_EQ(player->receiveJson()["msgId"], Json(2));
    player->lastId = 3;

    EXPECT_EQ(player->ask("204", Json::object())["msgId"], Json(4));
    EXPECT_FALSE(player->receive(0.05));
    engine::advanceWallClock(5);
    EXPECT_EQ(player->receiveJson()["msgId"], Json(4));
    player->send(player->request("16", Json::object(), 0));
    EXPECT_EQ(player->receiveJson()["time"], Json(1'700'000'105));
}

TEST_F(Fault, meetsTheAddressToo)
{
    const auto ask = [this] {
        return askHttp(
            server->port(),
            "POST /badminton/public/?s=Server_ServerAddress.Index HTTP/1.1\r\nHost: a\r\n"
            "Connection: close\r\nContent-Length: 0\r\n\r\n");
    };
    server->addFault("http:1 status 500");
    server->addFault("http:2 remove address");
    EXPECT_TRUE(ask().starts_with("HTTP/1.1 500"));
    const std::string answer = ask();
    EXPECT_FALSE(json(answer.substr(answer.find("\r\n\r\n") + 4)).has("address"));
    EXPECT_NE(ask().find("ws://a"), std::string::npos);
}
