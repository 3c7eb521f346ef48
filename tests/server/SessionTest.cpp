#include "server/Sessions.h"
#include "tests/server/OnServer.h"

#include <atomic>
#include <sys/syscall.h>
#include <unistd.h>

using engine::Json;

namespace {

std::atomic<int> syncs = 0;

class Session : public OnServer {
protected:
    int coins(int account) { return server->run(account, "204")["data"]["CoinsNum"].asInt(); }
    const Json spend = json(R"({"CoinsNum":-50})");
};

// A client without a socket.
struct Phone : server::Client {
    void send(const std::string& text) override { heard.push_back(text); }
    void close() override {}
    int code() const { return Json::parse(heard.back()).value()["code"].asInt(); }

    std::vector<std::string> heard;
};

} // namespace

// SQLite waits for the disk with one of these.
extern "C" [[gnu::visibility("default")]] int fsync(int file)
{
    const int result = int(syscall(SYS_fsync, file));
    ++syncs;
    return result;
}
extern "C" [[gnu::visibility("default")]] int fdatasync(int file)
{
    return fsync(file);
}

TEST(Checksum, isWhatClientsSend)
{
    const std::string header = R"({"cmd":"206","event_name":"addCoin"})";
    EXPECT_EQ(server::checksumOf(header, 1234567, R"({"CoinsNum":-50})", {"one", "two"}),
              "2120097a4c7d9159836300623290d937");
}

TEST_F(Session, aNewPlayerIsKnownAgain)
{
    server->setNextAccount(1234567);
    Player player(server->port());
    const Json first = player.logIn("phone");
    EXPECT_EQ(first["header"]["cmd"], Json("201"));
    EXPECT_EQ(first["data"]["basicUserInfo"]["ID"], Json(1234567));
    EXPECT_EQ(first["data"]["basicUserInfo"]["Name"], Json("Guest_1234567"));
    EXPECT_EQ(first["data"]["basicUserInfo"]["CoinsNum"], Json(500));
    EXPECT_EQ(first["data"]["userChestInfoModels"].size(), 5u);
    EXPECT_EQ(first["data"]["initMsgId"], Json(0));

    EXPECT_EQ(player.ask("206", spend)["code"], Json(0));
    start();
    Player again(server->port());
    const Json second = again.logIn("phone");
    EXPECT_EQ(second["data"]["basicUserInfo"]["ID"], Json(1234567));
    EXPECT_EQ(second["data"]["basicUserInfo"]["CoinsNum"], Json(450));
    EXPECT_EQ(second["data"]["initMsgId"], Json(1));

    Player stranger(server->port());
    EXPECT_NE(stranger.logIn("other phone")["data"]["basicUserInfo"]["ID"], Json(1234567));
}

TEST_F(Session, aServerThatNobodyTalksToEndsAtOnce)
{
    double longest = 0;
    for (int i = 0; i < 10; ++i) {
        start();
        const double began = engine::monotonicSeconds();
        server.reset();
        longest = std::max(longest, engine::monotonicSeconds() - began);
    }
    EXPECT_LT(longest, 1);
}

TEST_F(Session, aTextThatComesAgainIsDoneOnce)
{
    Player player(server->port());
    player.logIn("phone");
    const std::string text = player.request("206", spend, 1);
    player.send(text);
    const Json first = player.receiveJson();
    EXPECT_EQ(first["msgId"], Json(1));

    // Also by another connection, and after the server was away; its clock is always the present.
    engine::advanceWallClock(100);
    start();
    Player again(server->port());
    again.account = player.account;
    again.logIn("phone", 1);
    again.send(text);
    Json second = again.receiveJson();
    EXPECT_EQ(second["time"], Json(1'700'000'100));
    EXPECT_EQ(second.set("time", first["time"]), first);
    EXPECT_EQ(coins(player.account), 450);

    again.send(again.request("206", json(R"({"CoinsNum":5000})"), 1));
    EXPECT_EQ(again.receiveJson()["code"], Json(100));

    // An earlier session's text that was never done stays undone.
    Player later(server->port());
    later.ask("16", {});
    for (int id = 2; id < 4; ++id)
        server->run(player.account, "206", spend);
    later.logIn("phone");
    later.lastId = 9;
    later.ask("206", spend);
    later.logIn("phone");
    EXPECT_EQ(later.lastId, 10);
    later.send(later.request("206", spend, 7));
    EXPECT_EQ(later.ask("406", json(R"({"a":1})"))["msgId"], Json(11));
    EXPECT_EQ(coins(player.account), 300);
}

TEST_F(Session, whatAFullDiskUndoesIsConfirmedToNobody)
{
    Player one(server->port()), other(server->port());
    one.logIn("one");
    other.logIn("other");
    server.reset();
    server::Database database(folder.path + "server.db", PACKAGE_DIR "/ResourcesV300/razoruvor.ur");
    server::Sessions sessions(database, {messageSalts(), "cn"});
    Phone first, second;
    sessions.received(first, one.request("201", json(R"({"login_type":1,"cid":0,"imei":"one",
                                                         "extraInfo":""})"),
                                         0));
    sessions.received(second, other.request("201", json(R"({"login_type":1,"cid":0,"imei":"other",
                                                            "extraInfo":""})"),
                                            0));
    const auto coins = [&] { return sessions.run(one.account, "204", {})["data"]["CoinsNum"]; };

    Json much = Json::object();
    for (int i = 0; i < 200; ++i)
        much.append("value" + std::to_string(i), std::string(1000, 'x'));
    database.run("PRAGMA max_page_count = 1");
    const std::string payment = one.request("206", spend, 1);
    sessions.take(first, payment);
    EXPECT_EQ(first.heard.size(), 1u) << "it isn't kept yet";
    sessions.take(second, other.request("401", much, 1));
    sessions.answer();
    EXPECT_EQ(first.code(), 402);
    EXPECT_EQ(second.code(), 402);
    EXPECT_EQ(coins(), Json(500));

    database.run("PRAGMA max_page_count = 1000000");
    sessions.received(first, payment);
    EXPECT_EQ(first.code(), 0);
    EXPECT_EQ(coins(), Json(450));
}

TEST_F(Session, aDeliveryIsOnTheDiskBeforeItsReplyAndNothingElseWaitsForThat)
{
    Player player(server->port());
    player.logIn("phone");
    const struct {
        const char *command, *data;
        bool isSynced;
    } cases[] = {
        {"401", R"({"delivered_gems":"1"})", true},
        {"401", R"({"noAD":1})", false},
        {"801", R"([{"header":{"cmd":"206"},"data":{"DiamondsNum":60}},
                    {"header":{"cmd":"401"},"data":{"delivered_gems":"2"}}])",
         true},
        {"801", R"([{"header":{"cmd":"206"},"data":{"DiamondsNum":60}}])", false},
    };
    for (const auto& [command, data, isSynced] : cases) {
        // In one piece, so that it finds another's work begun.
        const std::string before = player.request("206", spend, ++player.lastId);
        const std::string itself = player.request(command, json(data), ++player.lastId);
        syncs = 0;
        player.sendBytes(Player::frame(before) + Player::frame(itself));
        player.receive();
        EXPECT_EQ(player.receiveJson()["code"], Json(0)) << data;
        EXPECT_EQ(syncs > 0, isSynced) << data;
    }
}

// Opening it takes the lock for writing, and whoever played just then would be told "busy".
TEST_F(Session, theLogsOwnConnectionIsOpenBeforeAnybodyPlays)
{
    server.reset();
    const GameServer forAll({.dataFolder = folder.path, .everybody = true});
    int connections = 0;
    std::error_code closed;
    for (const auto& file : std::filesystem::directory_iterator("/proc/self/fd"))
        connections += std::filesystem::read_symlink(file, closed).filename() == "server.db-wal";
    EXPECT_EQ(connections, 2);
}

TEST_F(Session, aMessageIdThatNobodyCountedToLocksNobodyOut)
{
    Player player(server->port());
    player.logIn("phone");
    player.lastId = 1'999'999'999;
    EXPECT_EQ(player.ask("206", spend)["code"], Json(100));
    player.lastId = 5; // what came between was lost
    EXPECT_EQ(player.ask("206", spend)["code"], Json(0));
    EXPECT_EQ(coins(player.account), 450);

    // An account that took such a number before counts anew from its next login on.
    server.reset();
    server::Database(folder.path + "server.db", PACKAGE_DIR "/ResourcesV300/razoruvor.ur")
        .run("UPDATE account SET msg_floor = 2000000000");
    start();
    Player again(server->port());
    EXPECT_EQ(again.logIn("phone")["data"]["initMsgId"], Json(0));
    EXPECT_EQ(again.ask("206", spend)["code"], Json(0));
    EXPECT_EQ(coins(player.account), 400);
}

TEST_F(Session, onlyAnOldSaveMayBeLongAndOnlyOnce)
{
    std::string rows =
        R"({"ID":0,"Level":3,"UseState":1,"ActiveState":1,"OwnState":1,"UnlockState":1})";
    for (int i = 1; i < 1000; ++i)
        rows += "," + rows.substr(0, rows.find('}') + 1);
    const Json save = json(R"([{"header":{"cmd":"1101","event_name":"0"},"data":{"tables":[{
        "table":"UserRacketInfo","matchKey":"ID","data":[)" +
                           rows + R"(]}]}},{"header":{"cmd":"401","event_name":"1"},
        "data":{"userDataNeedToUpload":false}}])");
    struct Case {
        const char *name, *event;
        bool loggedIn, taken;
    };
    static const Case cases[] = {{"a guest before his login", "startUpload", false, false},
                                 {"another batch", "gameOverMatch", true, false},
                                 {"the upload", "startUpload", true, true},
                                 {"once more", "startUpload", true, false}};
    for (const Case& one : cases) {
        Player player(server->port());
        if (one.loggedIn)
            player.logIn("phone");
        player.send(player.request("801", save, player.lastId + 1, one.event));
        EXPECT_EQ(player.receive().has_value(), one.taken) << one.name;
        EXPECT_EQ(player.isOpen(), one.taken) << one.name;
    }
}

TEST_F(Session, aBatchOfThousandsIsRefused)
{
    Player player(server->port());
    player.logIn("phone");
    Json batch = Json::array();
    for (int i = 0; i < 301; ++i)
        batch.add(Json::object());
    EXPECT_EQ(player.ask("801", batch)["code"], Json(101));
}

TEST_F(Session, aBatchIsDoneWholeOrNotAtAll)
{
    Player player(server->port());
    player.logIn("phone");
    const std::string good =
        R"([{"header":{"cmd":"206","event_name":"a0"},"data":{"CoinsNum":-400}},
            {"header":{"cmd":"401","event_name":"a1"},"data":{"flag":true}},
            {"header":{"cmd":"406","event_name":"a2"},"data":{"flag":false}}])";
    const Json done = player.ask("801", json(good));
    EXPECT_EQ(done["code"], Json(0));
    EXPECT_EQ(done["data"][2], json(R"({"header":{"cmd":"406","event_name":"a2"},"code":0,
                                        "data":{"flag":true}})"));

    const std::string poor =
        R"([{"header":{"cmd":"401","event_name":"a0"},"data":{"flag":false}},
            {"header":{"cmd":"206","event_name":"a1"},"data":{"CoinsNum":-400}},
            {"header":{"cmd":"401","event_name":"a2"},"data":{"flag":false}}])";
    const Json undone = player.ask("801", json(poor));
    EXPECT_EQ(undone["code"], Json(204));
    ASSERT_EQ(undone["data"].size(), 3u);
    EXPECT_EQ(undone["data"][0]["code"], Json(100));
    EXPECT_EQ(undone["data"][1]["code"], Json(204));
    EXPECT_EQ(undone["data"][2]["code"], Json(100));
    EXPECT_EQ(undone["data"][2]["data"], Json::object());
    EXPECT_EQ(coins(player.account), 100);
    EXPECT_EQ(player.ask("406", json(R"({"flag":false})"))["data"]["flag"], Json(true));
}

TEST_F(Session, onlyOneDevicePlays)
{
    const std::string friendId(32, 'a');
    Player first(server->port());
    first.logIn("phone", 0, 1, friendId);

    // The same program comes again: its dead connection ends without a word.
    auto back = std::make_unique<Player>(server->port());
    back->account = first.account;
    EXPECT_EQ(back->logIn("phone", 1, 1, friendId)["code"], Json(0));
    EXPECT_FALSE(first.receive());
    EXPECT_FALSE(first.isOpen());

    // Another device takes the place, and the first one is told, also when it was away.
    Player second(server->port());
    EXPECT_EQ(second.logIn("tablet", 0, 1, friendId)["data"]["basicUserInfo"]["ID"],
              Json(back->account));
    const Json push = back->receiveJson();
    EXPECT_EQ(push["header"]["cmd"], Json("299"));
    EXPECT_EQ(push["code"], Json(0));
    EXPECT_FALSE(back->receive());
    Player late(server->port());
    late.account = back->account;
    EXPECT_EQ(late.logIn("phone", 1, 1, friendId)["header"]["cmd"], Json("299"));
    EXPECT_FALSE(late.receive());
    EXPECT_EQ(second.ask("206", spend)["code"], Json(0));
}

TEST_F(Session, aGuestBindsHisPlayerToASocialAccount)
{
    const std::string mine(32, 'b'), taken(32, 'c');
    Player other(server->port());
    other.logIn("tablet", 0, 2, taken);
    Player player(server->port());
    player.logIn("phone");
    const int account = player.account;
    EXPECT_EQ(player.logIn("phone", 2, 2, taken)["code"], Json(99));
    for (int time = 0; time < 2; ++time) // its question may come twice
        EXPECT_EQ(player.logIn("phone", 2, 2, mine)["data"]["basicUserInfo"]["ID"], Json(account));
    EXPECT_EQ(player.logIn("phone", 2, 2, std::string(32, 'd'))["code"], Json(104));

    Player again(server->port());
    EXPECT_NE(again.logIn("phone")["data"]["basicUserInfo"]["ID"], Json(account));
    Player elsewhere(server->port());
    EXPECT_EQ(elsewhere.logIn("tablet", 0, 2, mine)["data"]["basicUserInfo"]["ID"], Json(account));
}

TEST_F(Session, whoIsNotKnownOrSignsWronglyIsRefused)
{
    Player player(server->port());
    EXPECT_EQ(player.ask("206", spend)["code"], Json(104));
    EXPECT_EQ(player.logIn("phone", 1)["code"], Json(104)); // nothing to come back to
    EXPECT_EQ(player.logIn("")["code"], Json(104));
    player.logIn("phone");
    const int account = player.account;
    player.account = account + 1;
    EXPECT_EQ(player.ask("206", spend)["code"], Json(98));
    player.account = account;
    player.send(player.request("206", spend, 0)); // could be done twice
    EXPECT_EQ(player.receiveJson()["code"], Json(100));
    EXPECT_EQ(coins(account), 500);
    EXPECT_EQ(player.ask("16", json(R"({"time_interval":180})"))["data"]["time1970"],
              Json(1'700'000'000));
}

TEST_F(Session, valuesKeepTheirKindAndAMissingOneIsTheAskersDefault)
{
    Player player(server->port());
    player.logIn("phone");
    player.ask("401", json(R"({"n":3,"n":4,"flag":1,"text":"Zoë\"","highRankNum":7})"));
    player.ask("203", json(R"({"RanksNum":21})"));
    player.ask("203", json(R"({"RanksNum":3})"));
    player.ask("401", json(R"({"highRankNum":5})"));
    EXPECT_EQ(player.ask("406", json(R"({"n":0,"flag":false,"text":"","none":"0","none":"0",
                                         "highRankNum":0})"))["data"],
              json(R"({"n":4,"flag":true,"text":"Zoë\"","none":"0","highRankNum":21})"));
    for (const char* wrong : {R"({"a":null})", R"({"a":{}})", R"({"":1})", R"([1])"})
        EXPECT_EQ(player.ask("401", json(wrong))["code"], Json(101)) << wrong;
}

TEST_F(Session, addressAndFeedbackComeByHttp)
{
    const std::string body = "osType=1&localNetCodeVersion=101";
    const std::string answer =
        askHttp(server->port(), "POST /badminton/public/?s=Server_ServerAddress.Index HTTP/1.1\r\n"
                                "Host: game.example:81\r\nConnection: close\r\nContent-Length: " +
                                    std::to_string(body.size()) + "\r\n\r\n" + body);
    EXPECT_TRUE(answer.starts_with("HTTP/1.1 200")) << answer;
    const Json address = json(answer.substr(answer.find("\r\n\r\n") + 4));
    EXPECT_EQ(address["address"], Json("ws://game.example:81"));
    EXPECT_EQ(address["countryCode"], Json("cn"));
    EXPECT_EQ(address["param"]["VideoControl"]["shopChest"].size(), 5u);
    EXPECT_TRUE(askHttp(server->port(), "GET /../settings.xml HTTP/1.1\r\nHost: a\r\n"
                                        "Connection: close\r\n\r\n")
                    .starts_with("HTTP/1.1 404"));
}
