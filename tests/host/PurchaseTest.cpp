#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdio>
#include <fstream>

namespace {

// Plays in the real program, whose process is killed as soon as it prints `last`; "" lets it end by
// itself. Gives all that it printed.
std::string play(const TemporaryFolder& folder, const std::string& script, const std::string& last,
                 const std::string& faults = "")
{
    std::ofstream(folder.path + "script") << script;
    std::ofstream(folder.path + "faults") << faults;
    const std::string command =
        "cd '" + folder.path +
        "' && echo $$ && exec " BADMINTON
        " --drive script --seed 1 --size 640x360 --data data --grants "
        "--faults faults --player '{\"Level\":9,\"DiamondsNum\":5,"
        "\"values\":{\"tutorial2019Finished\":true,\"hasBuyStartPackage\":true}}' 2>&1";
    std::string output;
    FILE* program = popen(command.c_str(), "r");
    int process = 0;
    char line[4096];
    while (program && std::fgets(line, sizeof line, program)) {
        if (process == 0)
            process = std::atoi(line);
        output += line;
        if (!last.empty() && output.ends_with("\n" + last + "\n"))
            kill(process, SIGKILL);
    }
    if (program)
        pclose(program);
    return output;
}

const char* const toTheMenu = "waitfor matchBtn 120\n"
                              "gone loading_Bar\n"
                              "wait 2\n";

} // namespace

TEST(StorePurchase, ArrivesOnceThoughTheGameWasKilled)
{
    const std::pair<const char*, const char*> cases[] = {
        {"before the server heard of it", "206 lose-request"},
        {"after the server had done it", "206 lose-reply"},
        {"on the way", ""},
    };
    for (const auto& [moment, faults] : cases) {
        const TemporaryFolder folder;
        play(folder,
             std::string(toTheMenu) + "tap DiamondsNode\n"
                                      "wait 2\n"
                                      "tap diamonds0/buyBtn\n"
                                      "wait 0.1\n"
                                      "print diamonds0/DiamondsCountText\n"
                                      "waitfor nobody 60\n",
             "+60", faults);
        for (const char* start : {"first start", "second start"}) {
            const std::string output =
                play(folder, std::string(toTheMenu) + "print DiamondsNode/NumberText\n", "");
            EXPECT_TRUE(output.ends_with("\n65\n")) << moment << ", " << start << "\n" << output;
        }
    }
}

TEST(Phone, IsTheSameWhenItsNoteIsDamaged)
{
    const TemporaryFolder folder;
    const std::string note = folder.path + "data/device-id";
    const auto read = [&note] {
        std::string id;
        std::ifstream(note) >> id;
        return id;
    };
    play(folder, toTheMenu, "");
    const std::string id = read();
    ASSERT_EQ(id.size(), 32u);
    for (const std::string& damaged : {std::string(), id.substr(0, 9)}) {
        std::ofstream(note) << damaged;
        play(folder, "wait 0\n", "");
        EXPECT_EQ(read(), id) << "a new player would begin";
    }
}
