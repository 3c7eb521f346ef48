// Plays matches between two phones in bulk, with average players.
//
//   versuslab [MATCHES]                               how matches go
//   versuslab line MATCHES [LOST DOUBLED LEAST MOST]  the same on two devices in step, over lines
//                                                     that lose and double a share of the datagrams
//                                                     and take so many milliseconds
//   versuslab replay LOG                              plays the log of a match again
//   versuslab fuzz SECONDS [SEED]                     is hostile devices around rooms and matches
//   versuslab relay HOST OWN [--loss PERCENT] [--double PERCENT] [--delay LEAST-MOST]
//       is a bad line between two games on this machine, until it is told to end. The host plays
//       with --network HOST/OWN; HOST and OWN are addresses of this machine, 127.0.0.2 and so on.
//       Fails when the match didn't keep its pace.

#include "engine/base/Clock.h"
#include "tools/versuslab/Fuzz.h"
#include "tools/versuslab/MadeRules.h"
#include "tools/versuslab/Relay.h"
#include "tools/versuslab/VersusLab.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <vector>

namespace {

int printMatches(const VersusRules& rules, int matches)
{
    VersusTally tally;
    for (int seed = 1; seed <= matches; ++seed)
        playMatch(rules, unsigned(seed), tally);
    const auto per = [](long count, long of) { return of ? double(count) / double(of) : 0; };
    std::printf("%d matches: left wins %.0f%%, %.0f s and %.1f points a match, %.1f strokes and "
                "%.1f s a point\n",
                tally.matches, 100 * per(tally.leftWins, tally.matches),
                0.017 * per(tally.frames, tally.matches), per(tally.points, tally.matches),
                per(tally.strokes, tally.points), 0.017 * per(tally.frames, tally.points));
    const char* const heights[] = {"low", "middle", "high"};
    for (int i = 0; i < 3; ++i) {
        const auto& [all, own] = tally.longStrokes[i];
        std::printf("%-6s long strokes, met well: %d, on the own side %.1f%%\n", heights[i], all,
                    100 * per(own, all));
    }
    return 0;
}

int printLine(const VersusRules& rules, int matches, const char* name, const LineQuality& line)
{
    int failed = 0;
    double slowest = 1, speed = 0, longestStop = 0;
    for (int seed = 1; seed <= matches; ++seed) {
        const LineResult result = playOverLine(rules, line, unsigned(seed));
        if (!result.isDecided || result.firstDifference >= 0 || !result.isSameScore) {
            ++failed;
            std::printf("%s, match %d: %s, first difference in frame %d\n", name, seed,
                        result.isDecided ? "decided" : "never decided", result.firstDifference);
        }
        slowest = std::min(slowest, result.speed);
        speed += result.speed / matches;
        longestStop = std::max(longestStop, result.longestStop);
    }
    std::printf("%-12s %d matches, %d failed; speed %.1f%%, slowest %.1f%%; longest stop %.0f ms\n",
                name, matches, failed, 100 * speed, 100 * slowest, longestStop);
    return failed > 0;
}

int fuzz(const VersusRules& rules, double seconds, unsigned seed)
{
    constexpr int messages = 100'000;
    const auto shared = std::make_shared<const VersusRules>(rules);
    const double end = engine::monotonicSeconds() + seconds;
    for (; engine::monotonicSeconds() < end; ++seed) {
        std::string wrong = fuzzMessages(messages, seed);
        if (wrong.empty())
            wrong = fuzzDevices(shared, seed);
        std::printf("seed %u: %s\n", seed, wrong.empty() ? "good" : wrong.c_str());
        std::fflush(stdout);
        if (!wrong.empty())
            return 1;
    }
    return 0;
}

bool readLine(const std::vector<std::string>& words, LineQuality& line)
{
    for (std::size_t i = 0; i < words.size(); i += 2) {
        const char* value = i + 1 < words.size() ? words[i + 1].c_str() : "";
        const std::string& word = words[i];
        double* share = word == "--loss"     ? &line.lost
                        : word == "--double" ? &line.doubled
                                             : nullptr;
        if (share)
            *share = std::atof(value) / 100;
        else if (word != "--delay" || std::sscanf(value, "%lf-%lf", &line.least, &line.most) != 2)
            return false;
    }
    return true;
}

int relay(const std::string& host, const std::string& own, const LineQuality& line)
{
    constexpr double leastSpeed = 0.9, longestStop = 2;
    // Its threads must inherit this.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGTERM);
    sigaddset(&ends, SIGINT);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    const auto relay = Relay::start(host, own, line, 1);
    if (!relay) {
        std::fprintf(stderr, "%s is not this machine's, or taken\n", own.c_str());
        return 2;
    }
    int signal = 0;
    sigwait(&ends, &signal);
    const Relay::Pace pace = relay->getPace();
    std::printf("%d frames in %.1f s: speed %.1f%%, longest stop %.0f ms; and %.1f s in which the "
                "machine was busy\n",
                pace.frames, pace.seconds, 100 * pace.getSpeed(), 1000 * pace.longestStop,
                pace.machineLate);
    return pace.getSpeed() < leastSpeed || pace.longestStop > longestStop;
}

} // namespace

int main(int count, char** arguments)
{
    const VersusRules rules = makeVersusRules(AREAS);
    const std::string what = count > 1 ? arguments[1] : "200";
    const auto number = [&](int at) { return std::atof(arguments[at]); };
    if (what == "replay" && count == 3) {
        std::ifstream log(arguments[2]);
        const std::string wrong = replay(rules, log);
        std::puts(wrong.empty() ? "same match" : wrong.c_str());
        return !wrong.empty();
    }
    if (what == "line" && count == 7)
        return printLine(rules, int(number(2)), "line",
                         {number(3), number(4), number(5), number(6)});
    if (what == "line" && count == 3)
        return printLine(rules, int(number(2)), "home", {0, 0, 2, 8}) |
               printLine(rules, int(number(2)), "next room", {0.01, 0, 5, 40}) |
               printLine(rules, int(number(2)), "bad", {0.2, 0.05, 0, 200});
    if (what == "fuzz" && (count == 3 || count == 4))
        return fuzz(rules, number(2), count == 4 ? unsigned(number(3)) : 1);
    LineQuality quality;
    if (what == "relay" && count >= 4 && readLine({arguments + 4, arguments + count}, quality))
        return relay(arguments[2], arguments[3], quality);
    if (count <= 2 && std::atoi(what.c_str()) > 0)
        return printMatches(rules, std::atoi(what.c_str()));
    std::fprintf(
        stderr,
        "usage: versuslab [MATCHES] | line MATCHES [LOST DOUBLED LEAST MOST] | "
        "replay LOG | fuzz SECONDS [SEED] | relay HOST OWN [--loss PERCENT] [--double PERCENT] "
        "[--delay LEAST-MOST]\n");
    return 2;
}
