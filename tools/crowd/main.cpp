// How long a server lets a player wait while thousands of others play: crowd PORT [PLAYERS]
// [SECONDS]. Each of them sends a request in 3 s. The server is one of this machine, started by
// `play --serve PORT`.

#include "engine/files/Files.h"
#include "tests/server/Player.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <sys/resource.h>
#include <thread>

using namespace std::chrono;
using engine::Json;
using Clock = steady_clock;

namespace {

constexpr int groups = 1000;
constexpr auto between = 3s;

struct Request {
    const char *command, *data;
};
// What games say most often
const Request requests[] = {
    {"206", R"({"CoinsNum":1})"},
    {"401", R"({"winMatchV3X":1})"},
    {"902", R"({"updateTaskInfoModels":[{"taskType":1,"num":1,"isAdd":1}]})"},
    {"406", R"({"winMatchV3X":0,"totalMatchV3X":0})"}};

// Players who take turns. A reply that comes late also delays those after it, and their time counts
// from when they wanted to ask.
struct Group {
    std::vector<std::unique_ptr<Player>> players;
    std::vector<double> waited; // milliseconds
    int refused = 0;

    void enter(int port, int first, int count)
    {
        for (int i = first; i < first + count; ++i) {
            players.push_back(std::make_unique<Player>(port));
            refused += players.back()->logIn("crowd" + std::to_string(i))["code"] != Json(0);
        }
    }

    void play(Clock::time_point start, seconds length)
    {
        const auto step = duration_cast<Clock::duration>(between) / int(players.size());
        std::size_t turn = 0;
        for (auto due = start; due < start + length; due += step, ++turn) {
            std::this_thread::sleep_until(due);
            const Request& request = requests[turn / players.size() % std::size(requests)];
            const Json reply = players[turn % players.size()]->ask(
                request.command, Json::parse(request.data).value_or(Json()));
            refused += reply["code"] != Json(0);
            waited.push_back(duration<double, std::milli>(Clock::now() - due).count());
        }
    }
};

template <class Work> void together(std::vector<Group>& all, const Work& work)
{
    std::vector<std::jthread> threads;
    for (std::size_t i = 0; i < all.size(); ++i)
        threads.emplace_back([&, i] { work(all[i], int(i)); });
}

} // namespace

int main(int count, char** words)
{
    const int port = count > 1 ? std::atoi(words[1]) : 0;
    const int players = std::max(groups, count > 2 ? std::atoi(words[2]) : 10'000);
    const seconds length(count > 3 ? std::atoi(words[3]) : 30);
    if (port <= 0) {
        std::fprintf(stderr, "usage: crowd PORT [PLAYERS] [SECONDS]\n");
        return 2;
    }
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    engine::files().setPackageRoot(PACKAGE_DIR);

    std::vector<Group> all(groups);
    const auto arrival = Clock::now();
    together(all, [&](Group& group, int i) {
        group.enter(port, i * (players / groups), players / groups);
    });
    std::printf("%d players came in %.1f s\n", players / groups * groups,
                duration<double>(Clock::now() - arrival).count());
    const auto start = Clock::now() + 1s;
    together(all, [&](Group& group, int i) {
        group.play(start + duration_cast<Clock::duration>(between) * i / players, length);
    });

    std::vector<double> waited;
    int refused = 0;
    for (const Group& group : all) {
        waited.insert(waited.end(), group.waited.begin(), group.waited.end());
        refused += group.refused;
    }
    std::ranges::sort(waited);
    const auto share = [&waited](int percent) {
        return waited[(waited.size() - 1) * std::size_t(percent) / 100];
    };
    std::printf("%zu requests, %.0f a second, %d refused\n", waited.size(),
                double(waited.size()) / double(length.count()), refused);
    std::printf("answered within: half %.1f ms, 95 %% %.1f ms, 99 %% %.1f ms, all %.1f ms\n",
                share(50), share(95), share(99), share(100));
    return refused == 0 ? 0 : 1;
}
