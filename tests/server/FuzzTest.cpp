#include "tools/serverfuzz/Fuzz.h"

#include "tests/server/OnServer.h"

TEST(Fuzz, spoiltMessagesLeaveAccountsWhole)
{
    for (const unsigned seed : {3, 4}) {
        const TemporaryFolder folder;
        EXPECT_EQ(fuzzServer(folder.path, PACKAGE_DIR "/ResourcesV300/razoruvor.ur", 2000, seed),
                  "");
    }
}

TEST_F(OnServer, textsThatNoClientSendsHarmNobody)
{
    Player player(server->port());
    player.logIn("phone");
    const std::string good = player.request("204", engine::Json::object(), 0);
    const std::string deep(60'000, '[');
    for (const std::string& text :
         {std::string(), std::string("null"), std::string("{}"), std::string("{\"header\":{}}"),
          std::string("{\"header\":{\"cmd\":204}}"), good.substr(0, good.size() / 2), deep,
          std::string("\xff\0\n%s%n", 7)})
        player.send(text);
    // In pieces, as a network may bring it
    player.sendBytes(Player::frame(good.substr(0, 20), 1, false));
    player.sendBytes(Player::frame("", 9));
    player.sendBytes(Player::frame(good.substr(20), 0));
    EXPECT_EQ(player.receiveJson()["header"]["cmd"], engine::Json("204"));

    // One that never ends costs its sender the connection.
    const std::string much(64 << 10, ' ');
    player.sendBytes(Player::frame(much, 1, false));
    player.sendBytes(Player::frame(" ", 0, false));
    EXPECT_FALSE(player.receive());
    EXPECT_FALSE(player.isOpen());
    Player next(server->port());
    EXPECT_EQ(next.logIn("phone")["code"], engine::Json(0));
}
