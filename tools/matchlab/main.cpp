// Plays matches between computer opponents, and prints how they go: the tables of the match are
// tuned with it. What they must keep to is tested in tests/tools/BalanceTest.cpp.
//
//   matchlab [MATCHES]         every pairing, played so often
//   matchlab offline PLAYERS   how new players fare offline, from their first match on
//   matchlab first MATCHES     how somebody fares in his first ranked match, after the lesson
//   matchlab ranks PLAYERS     how people climb the ranks, from their first ranked match on
//   matchlab road PLAYERS [WHO]  their first 250 ranked matches, twenty by twenty, and where they
//                              stand still; WHO is 0 for the pupil, and so on, 4 for a learner
//   matchlab smashes MATCHES   how often a shuttle can be smashed
//   matchlab skills MATCHES    what each skill is worth
//   matchlab cups TOURNAMENTS  how the rounds of each tournament fare, for whoever reaches them
//   matchlab season MATCHES    the same of the season's levels
//   matchlab worldcups MATCHES  the same of the cups of each of the world cup's regions
//   matchlab flights FILE.svg  draws how the strokes fly, a dot a frame

#include "Classes/Career/TournamentRules.h"
#include "Classes/Career/WorldCupRules.h"
#include "Classes/Core/GameConfig.h"
#include "Classes/Match/Simulation/ImpulseCaculate.h"
#include "engine/base/Clock.h"
#include "tools/matchlab/Lab.h"

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <fstream>

namespace {

constexpr std::pair<const char*, Hand> people[] = {{"pupil", pupil},
                                                   {"beginner", beginner},
                                                   {"average player", average},
                                                   {"trained player", trained}};

void printAll(int matches)
{
    Lab lab;
    const auto started = std::chrono::steady_clock::now();
    long frames = 0;
    const auto play = [&](const std::string& name, const Participant& left,
                          const Participant& right, int rank, int level, const Hand& hand) {
        const Tally tally = lab.play(left, right, rank, level, matches, hand);
        tally.print(name.c_str());
        frames += tally.frames;
    };

    std::puts("Equals");
    for (int rank = 1; rank <= Lab::ranks; ++rank)
        play("rank " + std::to_string(rank), lab.ofRank(rank), lab.ofRank(rank), rank,
             Lab::levelAt(rank), {});
    for (int higher : {1, 2}) {
        std::printf("Against somebody %d higher\n", higher);
        for (int rank = 1 + higher; rank <= Lab::ranks; ++rank)
            play(std::to_string(rank - higher) + " : " + std::to_string(rank),
                 lab.ofRank(rank - higher), lab.ofRank(rank), rank, Lab::levelAt(rank), {});
    }
    for (const auto& [who, hand] : people)
        for (int level : {3, 12}) {
            std::printf("A %s of level %d\n", who, level);
            for (int strength : {1, 5, 15, 25, 35, 45, 55, 65, 75, 85, 95, 100})
                play("strength " + std::to_string(strength), lab.getPlayer(),
                     Lab::ofStrength(strength), (strength + 9) / 10, level, hand);
        }
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - started;
    std::printf("%.0f times faster than real time\n", double(frames) / 60 / took.count());
}

struct Example {
    const char* name;
    const char* colour;
    ActType act;
    HitAreaHeight height;
    HitQuality quality;
    // Where it is met, from the net and from below, and how far past the net it is wanted.
    float away, y, past;
};

void drawFlights(const char* file)
{
    using enum HitAreaHeight;
    using enum HitQuality;
    const Example examples[] = {
        {"serve", "#999", ActType::hitLong, low, good, 280, 330, 275},
        {"net shot", "#2a9d3a", ActType::hitShort, low, good, 150, 250, 150},
        {"lift", "#8d6e00", ActType::hitLong, low, good, 250, 250, 400},
        {"drive", "#d77a00", ActType::hitLong, middle, good, 300, 340, 400},
        {"drop", "#00a0a0", ActType::hitShort, high, good, 350, 450, 150},
        {"perfect drop", "#006070", ActType::hitShort, high, perfect, 350, 450, 150},
        {"clear", "#3050d0", ActType::hitLong, high, good, 400, 450, 420},
        {"perfect clear", "#7030c0", ActType::hitLong, high, perfect, 400, 450, 420},
        {"smash", "#d02020", ActType::smash, smash, good, 250, 520, 320},
    };
    Lab lab;
    const MatchSimulation::Assets& assets = lab.getAssets(12);
    const Court court;
    Box2dEngine engine(court.net(), assets.shapes);
    RandomCenter random(1);
    ImpulseCaculate strokes(court, assets.strokes, random);
    std::ofstream svg(file);
    svg << "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 1136 720' font-size='18'>"
           "<rect width='1136' height='720' fill='#fff'/><path stroke='#000' stroke-width='3' "
           "d='M45 530h1046M568 530v-110'/>\n";
    int row = 0;
    for (const Example& e : examples) {
        const engine::Vec2 hit{court.net() - e.away, e.y};
        float distance = e.away + e.past;
        const engine::Vec2 impulse =
            strokes.caculateImpulse(hit, distance, e.act, e.height, e.quality, false);
        const float speed = assets.tables.areas.speed.at(e.height, e.quality);
        engine.applyHit(impulse, hit, 0.017f * speed);
        svg << "<g fill='" << e.colour << "'>";
        int frames = 0;
        for (engine.preCaculate(400); !engine.getBirdieTrace()[frames].landed; ++frames) {
            const TracePoint& p = engine.getBirdieTrace()[frames];
            svg << "<circle r='3' cx='" << p.x << "' cy='" << 720 - p.y << "'/>";
        }
        svg << "<text x='10' y='" << 560 + 18 * row++ << "'>" << e.name << ": " << frames / 60.0
            << " s</text></g>\n";
    }
    svg << "</svg>\n";
}

} // namespace

// How new players fare offline.
void printOffline(int players)
{
    Lab lab;
    for (const auto& [who, hand] : people) {
        constexpr int tens = 4;
        int wins[tens] = {};
        for (int i = 0; i < players; ++i) {
            const std::vector<int> his = lab.winsOffline(hand, tens, i);
            for (int ten = 0; ten < tens; ++ten)
                wins[ten] += his[ten];
        }
        std::printf("%-15s wins of ten:", who);
        for (const int count : wins)
            std::printf("  %.1f", 1.0 * count / players);
        std::puts("");
    }
}

// The first ranked match after the lesson, against each opponent that he may meet.
void printFirst(int matches)
{
    Lab lab;
    Tally all;
    for (int i = 0; i < matches; ++i) {
        MatchSetup setup = Lab::getSetup(lab.getPlayer(), lab.getFirstOpponent(), 1);
        setup.seed = i;
        lab.play(setup, 1, pupil, all);
    }
    all.print("first match");
}

// How often and how long an incoming shuttle can be smashed.
void printSmashes(int matches)
{
    Lab lab;
    for (const int level : {1, 8, 12}) {
        int flights = 0, smashable = 0, frames = 0;
        for (int i = 0; i < matches; ++i) {
            MatchSetup setup = Lab::getSetup(lab.getPlayer(), Lab::ofRank(2), 2);
            setup.seed = i;
            Tally tally;
            MatchSimulation match(setup, lab.getAssets(level), tally);
            match.startGame();
            Walker walker(match, average);
            const PlayerControl& me = *match.getControl(StandSide::left);
            int now = 0;
            bool comes = false;
            while (!match.isDecided()) {
                walker.play();
                match.step();
                const bool came =
                    std::exchange(comes, match.getRallyState() == RallyState::flying &&
                                             match.getNextHitter() == &me);
                if (comes && !me.isBusy())
                    now += walker.canSmash();
                if (came && !comes) {
                    ++flights;
                    smashable += now > 0;
                    frames += std::exchange(now, 0);
                }
            }
        }
        std::printf("level %2d: %2.0f%% of %d flights can be smashed, for %.1f frames\n", level,
                    100.0 * smashable / flights, flights, 1.0 * frames / std::max(smashable, 1));
    }
}

// Also counts the points of the one on the right, and the rallies in which he used his skill.
struct SkillTally : Tally {
    int won = 0, withSkill = 0;
    bool isOn = false, wasOn = false;

    void skillTurned(StandSide side, bool on) override
    {
        if (side == StandSide::right)
            wasOn |= isOn = on;
    }
    void rallyWon(StandSide winner) override
    {
        won += winner == StandSide::right;
        withSkill += wasOn;
        wasOn = isOn;
    }
    void matchDecided(bool leftWon) override
    {
        Tally::matchDecided(leftWon);
        isOn = wasOn = false;
    }
};

// What each skill is worth to a computer, against an average player who wins every second match
// against him without one. Equal computers tell less: few smashes pass them.
void printSkills(int matches)
{
    constexpr const char* names[] = {"none",         "agility", "technic",  "endurance",
                                     "strong smash", "multi",   "slow down"};
    constexpr int rank = 5, strength = 42, level = 8;
    Lab lab;
    for (int skill = -1; skill < 6; ++skill) {
        MatchSetup setup =
            Lab::getSetup(lab.getPlayer(), Lab::withSkill(Lab::ofStrength(strength), skill), rank);
        setup.sets = 1;
        SkillTally tally;
        for (int i = 0; i < matches; ++i) {
            setup.seed = 1000 + i;
            lab.play(setup, level, average, tally);
        }
        const double wins = 1 - tally.leftShare(), error = std::sqrt(wins * (1 - wins) / matches);
        std::printf(
            "%-12s wins %4.1f%% +- %.1f, %4.1f%% of the points, %.1f rallies a match with it "
            "on\n",
            names[skill + 1], 100 * wins, 100 * error, 100.0 * tally.won / tally.points,
            1.0 * tally.withSkill / matches);
        std::fflush(stdout);
    }
}

// How people climb the ranks, from their first ranked match on, without talents or better clothes.
void printRanks(int players)
{
    constexpr int tens = 8;
    Lab lab;
    for (const auto& [who, hand] : people) {
        double wins[tens] = {}, ranks[tens] = {}, first = 0;
        for (int i = 0; i < players; ++i) {
            const std::vector<Lab::Ranked> career =
                lab.playRanked([&](int) { return hand; }, 10 * tens, i);
            first += career.front().won;
            for (int match = 0; match < 10 * tens; ++match) {
                wins[match / 10] += career[match].won;
                ranks[match / 10] += career[match].rank / 10.0;
            }
        }
        std::printf("%-15s first %3.0f%%; then of ten, at rank:", who, 100 * first / players);
        for (int ten = 0; ten < tens; ++ten)
            std::printf("  %.1f at %.1f", wins[ten] / players, ranks[ten] / players);
        std::puts("");
        std::fflush(stdout);
    }
}

// Somebody who plays on buys what he can: about what the items, upgrades and talents add that an
// account of `balance` has by then.
Participant withGear(Participant player, int match)
{
    const float more = 1 + 0.005f * float(match / 10);
    player.endurance *= more;
    player.recovery *= more;
    player.speedForward *= more;
    player.speedBack *= more;
    return player;
}

// From his first lesson to a trained player, within sixty matches.
Hand learner(int match)
{
    const float share = std::min(1.0f, float(match) / 60);
    const auto between = [&](auto from, auto to) {
        return decltype(from)(std::lerp(float(from), float(to), share));
    };
    return {between(pupil.reactFrames, trained.reactFrames),
            between(pupil.misreads, trained.misreads),
            between(pupil.strikesLate, trained.strikesLate),
            between(pupil.places, trained.places),
            between(pupil.smashes, trained.smashes),
            between(pupil.strikesEarly, trained.strikesEarly)};
}

// How people fare on their way up, and where they stand still. `only` chooses one of them; -1 is
// all.
void printRoad(int players, int only)
{
    constexpr int matches = 250, early = 10, band = 20, bands = (matches + band - 1) / band;
    std::puts(
        "| player | first 10 | won of each twenty, in % | close | promotion match: tries, won by "
        "the third | without a new best: half, 9 of 10, all | rank at 50, 100, 250 |\n"
        "|---|---|---|---|---|---|---|");
    Lab lab;
    std::vector<std::pair<const char*, Lab::Practice>> walkers;
    for (const auto& [who, hand] : people)
        walkers.emplace_back(who, [&hand](int) { return hand; });
    walkers.emplace_back("learner", learner);
    for (int person = 0; const auto& [who, practice] : walkers) {
        if (only >= 0 && person++ != only)
            continue;
        int first = 0, wins[bands] = {}, close = 0, tries = 0, promotions = 0, soon = 0, gates = 0;
        double ranks[3] = {};
        std::vector<int> still;
        for (int i = 0; i < players; ++i) {
            const std::vector<Lab::Ranked> career = lab.playRanked(
                practice, matches, i, [&](int match) { return withGear(lab.getPlayer(), match); });
            int best = 0, since = 0, longest = 0, tried = 0, highest = 1;
            for (int match = 0; match < matches; ++match) {
                const Lab::Ranked& now = career[std::size_t(match)];
                first += match < early && now.won;
                wins[match / band] += now.won;
                close += now.close;
                // Once he has been in the higher rank, the match for it is another one.
                if (now.isPlayOff && now.rank >= highest) {
                    ++tried;
                    if (now.won) {
                        tries += tried;
                        ++promotions;
                        soon += tried <= 3;
                        ++gates;
                        tried = 0;
                        highest = now.rank + 1;
                    }
                }
                since = now.points > best ? 0 : since + 1;
                best = std::max(best, now.points);
                longest = std::max(longest, since);
            }
            gates += tried >= 3;
            still.push_back(longest);
            ranks[0] += career[49].rank;
            ranks[1] += career[99].rank;
            ranks[2] += career[249].rank;
        }
        std::ranges::sort(still);
        const double all = players;
        std::printf("| %s | %.1f |", who, first / all);
        for (int i = 0; i < bands; ++i)
            std::printf(" %.0f", 100 * wins[i] / all / std::min(band, matches - band * i));
        std::printf(" | %.0f%% | %.1f, %.0f%% | %d, %d, %d | %.1f, %.1f, %.1f |\n",
                    100 * close / all / matches, 1.0 * tries / std::max(promotions, 1),
                    100.0 * soon / std::max(gates, 1), still[still.size() / 2],
                    still[still.size() * 9 / 10], still.back(), ranks[0] / all, ranks[1] / all,
                    ranks[2] / all);
        std::fflush(stdout);
    }
}

// The opponents are those that the draw and the other matches bring.
void printCups(int tournaments)
{
    Lab lab;
    std::mt19937 upsets(1);
    const auto draw = [&] { return int(upsets() % 96); };
    for (const auto& [who, hand] : people)
        for (int difficulty = 0; difficulty < 6; ++difficulty) {
            std::printf("%-15s cup %d:", who, difficulty);
            Tally rounds[TournamentBracket::roundCount];
            double strength[TournamentBracket::roundCount] = {};
            for (int i = 0; i < tournaments; ++i) {
                engine::setWallClock(1'700'000'000 + 86'413 * i);
                TournamentBracket bracket = drawTournament(difficulty, {});
                for (int round = 0; round < TournamentBracket::roundCount; ++round) {
                    const int opponent = getOpponent(bracket, round, TournamentBracket::player);
                    const int ID = bracket.entrants[std::size_t(opponent)].ID;
                    strength[round] += ID;
                    MatchSetup setup =
                        lab.getCupSetup(tournamentFormat(difficulty, round), Lab::getOpponent(ID));
                    setup.seed = 1000 * i + round;
                    lab.play(setup, 12, hand, rounds[round]);
                    bracket = settle(withResult(bracket, round, 2, 0, false), round + 1, draw);
                }
            }
            for (int round = 0; round < TournamentBracket::roundCount; ++round)
                std::printf("  %3.0f%% (%2.0f)", 100 * rounds[round].leftShare(),
                            strength[round] / tournaments);
            std::puts("");
        }
    engine::useSystemWallClock();
}

void printSeason(int matches)
{
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    Lab lab;
    for (const auto& [who, hand] : people)
        for (const int level : {6, 12}) {
            std::printf("%-15s level %2d:", who, level);
            for (const int step : {1, 5, 9, 10, 15, 20, 25, 30, 35, 40, 45, 50}) {
                Tally tally;
                MatchSetup setup = lab.getCupSetup(levelActivityFormat(step, totalRounds),
                                                   Lab::getOpponent(200 + step));
                for (int i = 0; i < matches; ++i) {
                    setup.seed = 1000 * i + step;
                    lab.play(setup, level, hand, tally);
                }
                std::printf(" %d:%.0f%%/%.1fmin", step, 100 * tally.leftShare(),
                            tally.frames / 3600.0 / matches);
            }
            std::puts("");
        }
}

void printWorldCups(int matches)
{
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    using Rules = WorldCupRules;
    Lab lab;
    for (const auto& [who, hand] : people)
        for (int region = 0; region < Rules::regionCount; ++region)
            for (int cup = 0; cup < Rules::getCupCount(region); ++cup) {
                std::printf("%-15s region %d cup %2d:", who, region, cup);
                const int level = Rules::getFirstLevel(region) + cup;
                for (const int round : {Rules::lastSixteen, Rules::quarterFinal, Rules::semiFinal,
                                        Rules::thirdPlaceMatch, Rules::final}) {
                    Tally tally;
                    for (int i = 0; i < matches; ++i) {
                        constexpr int firstTeam = 512, teamsOfARegion = 15;
                        MatchSetup setup = lab.getCupSetup(
                            worldCupFormat(region, totalRounds),
                            Lab::getOpponent(Rules::getOpponentStrength(region, level, round),
                                             firstTeam + teamsOfARegion * region +
                                                 i % teamsOfARegion));
                        setup.seed = 1000 * i + round;
                        lab.play(setup, 12, hand, tally);
                    }
                    std::printf(" %3.0f%%", 100 * tally.leftShare());
                }
                std::puts("");
            }
}

int main(int count, char** arguments)
{

    if (count == 3 && std::string(arguments[1]) == "flights")
        drawFlights(arguments[2]);
    else if (count == 3 && std::string(arguments[1]) == "offline")
        printOffline(std::atoi(arguments[2]));
    else if (count == 3 && std::string(arguments[1]) == "first")
        printFirst(std::atoi(arguments[2]));
    else if (count == 3 && std::string(arguments[1]) == "ranks")
        printRanks(std::atoi(arguments[2]));
    else if (count >= 3 && std::string(arguments[1]) == "road")
        printRoad(std::atoi(arguments[2]), count > 3 ? std::atoi(arguments[3]) : -1);
    else if (count == 3 && std::string(arguments[1]) == "smashes")
        printSmashes(std::atoi(arguments[2]));
    else if (count == 3 && std::string(arguments[1]) == "cups")
        printCups(std::atoi(arguments[2]));
    else if (count == 3 && std::string(arguments[1]) == "season")
        printSeason(std::atoi(arguments[2]));
    else if (count == 3 && std::string(arguments[1]) == "worldcups")
        printWorldCups(std::atoi(arguments[2]));
    else if (count == 3 && std::string(arguments[1]) == "skills")
        printSkills(std::atoi(arguments[2]));
    else
        printAll(count > 1 ? std::atoi(arguments[1]) : 40);
}
