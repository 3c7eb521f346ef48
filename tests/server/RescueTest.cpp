#include "server/Database.h"
#include "tests/server/OnServer.h"

#include <fstream>

using engine::Json;

namespace {

class Rescue : public OnServer {
protected:
    const std::string path = folder.path + "server.db";

    // Players with 500 coins and a racket each, whole in one file.
    void fill(int players)
    {
        for (int i = 0; i < players; ++i) {
            server->setNextAccount(1'000'000 + i);
            Player player(server->port());
            player.logIn("phone" + std::to_string(i));
        }
        server.reset();
        server::Database(path, PACKAGE_DIR "/ResourcesV300/razoruvor.ur")
            .run("PRAGMA wal_checkpoint(TRUNCATE)");
    }
};

} // namespace

TEST_F(Rescue, aDamagedFileGivesWhatCanBeReadAndIsKept)
{
    constexpr int players = 12;
    struct Case {
        const char* name;
        std::function<void(std::fstream& file, std::uintmax_t size)> damage;
        int least;
    };
    const auto overwrite = [](std::fstream& file, std::uintmax_t at) {
        file.seekp(std::streamoff(at));
        file << std::string(4096, '?');
    };
    const Case cases[] = {
        {"cut short", [&](auto&, auto size) { std::filesystem::resize_file(path, size * 3 / 4); },
         players},
        {"a page within",
         [&](auto& file, auto size) { overwrite(file, size / 4096 * 3 / 4 * 4096); }, players},
        {"its beginning", [&](auto& file, auto) { overwrite(file, 0); }, players},
        {"all but its beginning", [&](auto&, auto) { std::filesystem::resize_file(path, 100); }, 0},
        {"everything", [&](auto&, auto) { std::filesystem::resize_file(path, 0); }, 0},
    };
    int number = 0;
    for (const Case& one : cases) {
        SCOPED_TRACE(one.name);
        std::filesystem::remove(path);
        start();
        fill(players);
        {
            std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
            one.damage(file, std::filesystem::file_size(path));
        }
        start();
        const std::string kept = "server.db.kept" + (++number > 1 ? std::to_string(number) : "");
        EXPECT_TRUE(server->damagedFile().ends_with("/" + kept)) << server->damagedFile();
        EXPECT_TRUE(std::filesystem::exists(folder.path + kept));
        EXPECT_GE(int(server->accounts().size()), one.least);
        Player player(server->port());
        const Json login = player.logIn("phone0");
        EXPECT_EQ(login["code"], Json(0));
        EXPECT_EQ(login["data"]["basicUserInfo"]["ID"] == Json(1'000'000), one.least > 0);
        EXPECT_EQ(player.ask("720", json(R"({"empty_member":0})"))["code"], Json(0));
        start();
        EXPECT_EQ(server->damagedFile(), "") << "it is whole again";
    }
}
