#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>
#include <sys/wait.h>

namespace {

struct Result {
    int status;
    std::string output;
};

// Plays a script in the real program, as a new player.
Result play(const TemporaryFolder& folder, const std::string& script,
            const std::string& data = "data", const std::string& meanwhile = "")
{
    std::ofstream(folder.path + "script") << script;
    const std::string command = "cd '" + folder.path + "' || exit; " + meanwhile +
                                "exec " BADMINTON
                                " --drive script --seed 1 --size 640x360 --server none --data " +
                                data + " 2>&1";
    Result result{-1, ""};
    if (FILE* program = popen(command.c_str(), "r")) {
        char part[4096];
        while (const std::size_t length = std::fread(part, 1, sizeof part, program))
            result.output.append(part, length);
        const int ended = pclose(program);
        result.status = WIFEXITED(ended) ? WEXITSTATUS(ended) : -1;
    }
    return result;
}

struct WrongStep {
    const char* step;
    const char* complaint;
    const char* before = "# the first line";
};

const char* const login = "waitfor feedback";

const WrongStep wrongSteps[] = {
    {"dance", "no such step: dance"},
    {"wait", "wait needs more words"},
    {"background now", "background takes fewer words"},
    {"wait long", "long is no number of seconds"},
    {"wait -1", "-1 is no number of seconds"},
    {"waitfor nobody 0.1", "nobody did not appear"},
    {"gone feedback 0.1", "feedback did not go away", login},
    {"tap nobody", "nobody is not to be seen, or pressed already"},
    {"tap 5 up", "no place: 5 up"},
    {"release feedback", "feedback is not pressed", login},
    {"key any", "no such key: any"},
    {"type \"hello\"", "no field takes words now"},
    {"text nobody \"hello\"", "nobody is not to be seen"},
    {"text feedback \"hello", "a quote has no end"},
    {"text OfflineBtnText \"hello\"", "OfflineBtnText shows \"离线游玩\"", login},
    {"shot no/such/folder.png", "cannot write no/such/folder.png"},
};

} // namespace

TEST(Drive, namesTheLineThatFailed)
{
    for (const WrongStep& wrong : wrongSteps) {
        const TemporaryFolder folder;
        const Result result =
            play(folder, std::string(wrong.before) + "\n\n" + wrong.step + "\nwait 1\n");
        EXPECT_EQ(result.status, 1) << wrong.step;
        EXPECT_NE(result.output.find("script:3: " + std::string(wrong.complaint) + "\n"),
                  std::string::npos)
            << result.output;
    }
}

TEST(Drive, playsAllStepsOfOneScript)
{
    const TemporaryFolder folder;
    const Result result = play(folder, "waitfor doors/OfflineBtn 20 # the login screen\n"
                                       "waitfor CloseBtn\n"
                                       "wait 1\n"
                                       "press CloseBtn\n"
                                       "press OfflineBtn\n"
                                       "wait 0.5\n"
                                       "text OfflineBtnText \"离线游玩\"\n"
                                       "release OfflineBtn\n"
                                       "release CloseBtn\n"
                                       "gone CloseBtn\n"
                                       "print OfflineBtnText\n"
                                       "shot login.png\n"
                                       "tap OfflineBtn\n"
                                       "background\n"
                                       "foreground\n"
                                       "gone OfflineBtn\n");
    EXPECT_EQ(result.status, 0) << result.output;
    EXPECT_NE(result.output.find("离线游玩\n"), std::string::npos);
    EXPECT_GT(std::filesystem::file_size(folder.path + "login.png"), 10000u);
}

TEST(Drive, endsInOrderWhenTheSystemAsksForIt)
{
    const TemporaryFolder folder;
    const Result result = play(folder, "shot shown.png\nwait 1000000\n", "data",
                               "(until [ -f shown.png ]; do sleep 0.1; done; kill -TERM $$) & ");
    EXPECT_EQ(result.status, 1);
    EXPECT_NE(result.output.find("script:2: ended from outside"), std::string::npos)
        << result.output;
}

TEST(Program, startsOnlyOnceOnAPlayersData)
{
    const TemporaryFolder folder;
    const Result second =
        play(folder, "wait 1\n", "data", "mkdir data; exec 9< data; flock 9 || exit; ");
    EXPECT_EQ(second.status, 1);
    EXPECT_NE(second.output.find("uses"), std::string::npos) << second.output;
}

TEST(Program, startsOnlyWhereItCanKeepThePlayersData)
{
    const TemporaryFolder folder;
    std::ofstream(folder.path + "file");
    const Result result = play(folder, "wait 1\n", "file/data");
    EXPECT_EQ(result.status, 1);
    EXPECT_NE(result.output.find("the player's data can't be kept in"), std::string::npos);
}
