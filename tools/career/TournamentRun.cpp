#include "Classes/Career/CaculateTools.h"
#include "Classes/Career/TournamentCareer.h"
#include "Classes/Career/TournamentRules.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "tools/career/Career.h"
#include "tools/career/Runs.h"

#include <vector>

using engine::Json;
using Bracket = TournamentBracket;
using Outcome = Career::Outcome;

namespace {

const char* const roundKey = "tournamentPlayRound";

// Watches what the server does of a tournament.
struct Referee {
    std::vector<int> rounds; // as they were written
    int paid = 0, earned = 0, chests = 0, chest = -1;

    void hear(const std::string& command, const Json& data)
    {
        if (command == "401" && data.has(roundKey))
            rounds.push_back(data[roundKey].asInt());
        if (command == "206")
            (data["CoinsNum"].asInt() < 0 ? paid : earned) += data["CoinsNum"].asInt();
        if (command == "301") {
            ++chests;
            chest = data["chestId"].asInt();
        }
    }
};

class Run {
public:
    explicit Run(Career& career) : career(career)
    {
        career.heard = [this](const std::string& command, const Json& data) {
            referee.hear(command, data);
        };
    }
    ~Run() { career.heard = nullptr; }

    std::string play()
    {
        difficulty = career.draw(6);
        while (getRound() < 0)
            if (career.attempt([this](const auto& done) {
                    TournamentCareer::enter(difficulty, done);
                }) == Outcome::stuck)
                return "the entry got no answer";
        while (getRound() >= 0) {
            const std::string problem = playRound();
            if (!problem.empty())
                return problem;
        }
        return judge();
    }

private:
    int getRound() { return career.getValue(roundKey, -1); }

    std::string playRound()
    {
        const auto standing = TournamentCareer::getStanding();
        if (standing.played != getRound())
            return "the game is in another round than the server";
        if (const std::string problem = compare(standing); !problem.empty())
            return problem;
        seen = standing;
        const bool givesUp = career.draw(40) == 0;
        if (standing.isOver() || givesUp) {
            placing = getPlacing(standing.played, standing.isIn);
            if (career.attempt([&](const auto& done) {
                    TournamentCareer::finish(standing,
                                             [done](bool success, const auto&) { done(success); });
                }) == Outcome::stuck)
                return "the end got no answer";
            return "";
        }
        TournamentCareer::save(standing);
        if (career.draw(15) == 0) {
            career.startAnew();
            return "";
        }
        if (!TournamentCareer::getNextOpponent())
            return "the player meets nobody";
        return playMatch(standing.played);
    }

    std::string playMatch(int round)
    {
        // He wins more often than not, so that some get far.
        const bool won = career.draw(10) < 8, quit = !won && career.draw(4) == 0;
        const int lost = difficulty == 0 ? 0 : career.draw(2), sets = difficulty == 0 ? 1 : 2;
        const int coins =
            CaculateTools::caculateCoin(won, getMatchMode(GameMode::tournament).coinFactor(), quit);
        const Outcome outcome = career.attempt([&](const auto& done) {
            WWebSocketUtils::sendTogether(
                "gameOverTournament",
                [&] {
                    TournamentCareer::countMatch(won ? sets : lost, won ? lost : sets, quit);
                    GameDataBaseManager::getInstance().addCoin_network(coins, "gamereward", {});
                },
                done);
        });
        if (outcome == Outcome::stuck)
            return "a match got no answer";
        if (getRound() == round + 1)
            expected += coins;
        else if (outcome == Outcome::done)
            return "the server took a match and stayed in its round";
        return "";
    }

    // What was played stays, whatever happened since.
    std::string compare(const TournamentCareer::Standing& now) const
    {
        if (!isDrawn(seen.bracket))
            return "";
        for (std::size_t i = 0; i < Bracket::entrantCount; ++i) {
            const PlayerInfo &before = seen.bracket.entrants[i], &after = now.bracket.entrants[i];
            // Nobody has met anybody yet.
            if (now.played == 0)
                break;
            if (before.ID != after.ID || before.rankPoints != after.rankPoints)
                return "somebody else takes part";
            for (int round = 0; round < now.played - 1; ++round)
                if (before.results[std::size_t(round)] != after.results[std::size_t(round)])
                    return "a match was played twice";
        }
        return "";
    }
    static bool isDrawn(const Bracket& bracket) { return !bracket.isBlank(); }

    std::string judge()
    {
        std::vector<int> rounds;
        for (int round = 0; round <= seen.played; ++round)
            rounds.push_back(round);
        rounds.push_back(-1);
        if (referee.rounds != rounds)
            return "a round was skipped or counted twice";
        if (referee.paid != -TournamentCareer::tournamentCostCoin[std::size_t(difficulty)])
            return "the fee was paid " + std::to_string(referee.paid);
        if (referee.earned != expected)
            return "the matches paid " + std::to_string(referee.earned) + " in place of " +
                   std::to_string(expected);
        const int prize = getPrize(placing);
        const int chest = prize ? CaculateTools::caculateTournamentChest(prize) : -1;
        if (referee.chests != (prize ? 1 : 0) || referee.chest != chest)
            return "the prize was paid " + std::to_string(referee.chests) + " times";
        const Bracket last = playOut(seen.bracket, seen.played, [this] { return career.draw(96); });
        if (getChampion(last) == Bracket::nobody)
            return "nobody is the champion";
        if (TournamentCareer::isRunning())
            career.startAnew();
        if (GameDataBaseManager::getInstance().getUserInfo().CoinsNum != career.getCoins())
            return "the game shows other coins than the server keeps";
        return "";
    }

    Career& career;
    Referee referee;
    TournamentCareer::Standing seen;
    int difficulty = 0, expected = 0, placing = 32;
};

} // namespace

std::string playTournaments(unsigned seed, int count)
{
    Career career(seed);
    for (int i = 0; i < count; ++i)
        if (const std::string problem = Run(career).play(); !problem.empty())
            return "tournament " + std::to_string(i) + ": " + problem;
    return "";
}
