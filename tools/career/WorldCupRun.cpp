#include "Classes/Career/WorldCupCareer.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/scene/Director.h"
#include "tools/career/Career.h"
#include "tools/career/Runs.h"

#include <map>
#include <numeric>

using engine::Json;
using Outcome = Career::Outcome;
using Rules = WorldCupRules;

namespace {

constexpr int winningsOfAMatch = 30;

// A new one after each start of the game
PhysicalPowerSystemManager& getPower()
{
    return PhysicalPowerSystemManager::getInstance();
}

class Run {
public:
    Run(Career& career, int cups) : career(career), cupsLeft(cups)
    {
        career.heard = [this](const std::string& command, const Json& data) {
            if (command == "206" && data.has("CoinsNum"))
                payments.push_back(data["CoinsNum"].asInt());
            if (command == "301")
                chests.push_back(data["chestId"].asInt());
        };
    }
    ~Run() { career.heard = nullptr; }

    std::string play()
    {
        PlayerAnimate::initAnimationData();
        while (cupsLeft > 0 && problem.empty()) {
            open();
            enter();
            // Some win hardly ever, some nearly always.
            skill = 20 + career.draw(80);
            while (getRegion() >= 0 && problem.empty())
                playCup();
            endRegion();
        }
        return problem;
    }

private:
    int getRegion() { return career.getValue("curWorldCupStage", -1); }
    int getRound() { return career.getValue("curWorldCupDan", 0); }
    bool isOver()
    {
        constexpr const char* key = "WroldCupIsReward";
        return career.onServer("406", Json::object().append(key, false))[key].asBool();
    }

    void expect(bool right, const std::string& otherwise)
    {
        if (!right && problem.empty())
            problem = otherwise;
    }
    // Until it has happened or is seen to have happened; what it pays may be paid once.
    template <class Happened>
    void insist(const std::string& what, const std::function<void(const Career::Answer&)>& act,
                Happened happened)
    {
        payments.clear();
        chests.clear();
        for (int tries = 0; problem.empty() && !happened(); ++tries) {
            const Outcome outcome = career.attempt(act);
            expect(outcome != Outcome::stuck, what + " got no answer");
            if (outcome == Outcome::died)
                open();
            // The line refuses the same words each time.
            if (tries % 10 == 9) {
                career.startAnew();
                open();
            }
            expect(tries < 100, what + " never happens");
        }
    }
    void open()
    {
        int tries = 0;
        for (Outcome outcome = Outcome::died; outcome != Outcome::done && problem.empty();) {
            expect(++tries < 100, "the world cup never opens");
            outcome = career.attempt([](const auto& done) { WorldCupCareer::open(done); });
            expect(outcome != Outcome::stuck, "the world cup doesn't open");
        }
        getPower().initPhysicalPowerSystem_network({});
        if (getPower().getCurrentPowerValue() == 0)
            getPower().resumeTimerAndCalculatePhysicalPowerValue();
    }

    void enter()
    {
        if (career.getValue("curWorldCupChallengenum", 3) == 0)
            insist(
                "the next day",
                [](const auto& done) {
                    UserDefaultNetDataCenter::setDataForKey("curWorldCupChallengenum",
                                                            engine::Value(3), done);
                },
                [this] { return career.getValue("curWorldCupChallengenum", 3) == 3; });
        const int entries = career.getValue("curWorldCupChallengenum", 3);
        const int region = career.draw(career.getValue("WorldcupUnlock", 0) + 1);
        insist(
            "the entry",
            [region](const auto& done) { WorldCupCareer::enterRegion(region, 3, done); },
            [this] { return getRegion() >= 0; });
        const int fee = GameDataBaseManager::getInstance().getWorldCupData()[region].CoinNeed;
        expect(payments == std::vector{-fee}, "the fee was not paid once");
        expect(career.getValue("curWorldCupChallengenum", 3) == entries - 1, "an entry was lost");
        cupsEnded = 0;
        pointsOfCups = 0;
    }

    void playCup()
    {
        const int level = career.getValue("curWorldCupCURLEVEL", 0);
        std::string course;
        while (!isOver() && problem.empty())
            playMatch(course);
        const std::map<std::string, int> finishes = {{"0l", 0},       {"0w1l", 1},
                                                     {"0w1w2l3l", 2}, {"0w1w2l3w", 3},
                                                     {"0w1w2w4l", 4}, {"0w1w2w4w", 5}};
        const auto finish = finishes.find(course);
        expect(finish != finishes.end(), "a cup went " + course);
        if (!problem.empty())
            return;
        expect(career.getValue("MyWorldCupDan", 0) == finish->second,
               "after " + course + " he is " + std::to_string(career.getValue("MyWorldCupDan", 0)));
        expect(career.getValue("curWorldCupCURLEVEL", 0) == level + 1, "a cup was skipped");
        ++cupsEnded;
        --cupsLeft;
        countPoints(level);

        insist(
            "the cup's reward",
            [](const auto& done) {
                WorldCupCareer::collectCup([done](bool success, const auto&) { done(success); });
            },
            [this] { return !isOver(); });
        expect(payments.size() + chests.size() == (leftMatch ? 0 : 1),
               "a cup's reward was not paid once");
        expect(chests.empty() == (finish->second != 5), "the champion's chest went wrong");
        open();
    }

    void playMatch(std::string& course)
    {
        const int round = getRound();
        expect(WorldCupCareer::getProgress().round == round, "the game is in another round");
        if (getPower().getCurrentPowerValue() == 0)
            insist(
                "new power",
                [](const auto& done) {
                    getPower().recoverToMaxPowerWhenPlayerUpgrade_network(done);
                },
                [] { return getPower().getCurrentPowerValue() > 0; });
        Global::In().m_gameMode = GameMode::worldCup;
        PreLoadAIWithPhysicalEnergy::preGetAIId();
        const Outcome outcome = career.attempt([](const auto& done) {
            WorldCupCareer::play(PreLoadAIWithPhysicalEnergy::preLoadOpponent,
                                 [done](bool started) {
                                     // Nobody watches the match.
                                     engine::Director::get().getRunningScene()->removeAllChildren();
                                     done(started);
                                 });
        });
        expect(outcome != Outcome::stuck, "a match doesn't begin");
        if (outcome != Outcome::done) {
            expect(++vain < 100, "no match ever begins");
            open();
            expect(getRound() == round && !isOver(), "a match was lost that never began");
            return;
        }
        vain = 0;
        bool won = career.draw(100) < skill;
        leftMatch = false;
        if (career.draw(12) == 0) { // leaves the match
            won = false;
            leftMatch = true;
            career.startAnew();
        } else {
            expect(career.attempt([won](const auto& done) {
                WWebSocketUtils::sendTogether(
                    "gameOverWorldCup",
                    [won] {
                        WorldCupCareer::countMatch(won, false);
                        GameDataBaseManager::getInstance().addCoin_network(winningsOfAMatch,
                                                                           "gamereward", {});
                    },
                    done);
            }) != Outcome::stuck,
                   "a match doesn't end");
            // The game died before the server heard of it.
            won = won && career.getValue("WorldcupFailure", -1) < 0;
        }
        course += std::to_string(round) + (won ? "w" : "l");
        open();
    }

    // Whoever wins: each place of a cup is paid to one team.
    void countPoints(int level)
    {
        const auto cup = GameDataBaseManager::getInstance().getWorldCupCountryData()[level];
        pointsOfCups += 7 * cup.Top8 + 4 * cup.Top4 + cup.Top3 + 2 * cup.Top2 + cup.Top1;
        const Json rows = career.onServer("601", Json::object())["userCountryTeamModels"];
        int points = 0;
        unsigned places = 0;
        for (const Json& row : rows.elements()) {
            points += row["integral"].asInt();
            places |= 1u << row["Pos"].asInt();
        }
        expect(points == pointsOfCups, "the teams have " + std::to_string(points) +
                                           " points in place of " + std::to_string(pointsOfCups));
        expect(places == 0xffff, "two teams stand in one place");
    }

    void endRegion()
    {
        if (!problem.empty())
            return;
        const int region = career.getValue("WroldCupNewresult", -1);
        expect(region >= 0 && cupsEnded == Rules::getCupCount(region), "a region ended early");
        expect(WorldCupCareer::getPlace() > 3 || region == 3 ||
                   career.getValue("WorldcupUnlock", 0) > region,
               "a good place opened nothing");
        insist(
            "the region's prize", [](const auto& done) { WorldCupCareer::collectRegion(done); },
            [this] { return career.getValue("WroldCupNewresult", -1) < 0; });
        expect(payments.size() == 1, "a region's prize was not paid once");
        expect(WorldCupCareer::getPoints() == 0, "old points stay");
        if (career.draw(4) == 0)
            career.startAnew();
        expect(GameDataBaseManager::getInstance().getUserInfo().CoinsNum == career.getCoins(),
               "the game shows other coins than the server keeps");
    }

    Career& career;
    std::string problem;
    int cupsLeft, cupsEnded = 0, pointsOfCups = 0, skill = 50, vain = 0;
    bool leftMatch = false; // a cup that was given up pays nothing
    std::vector<int> payments, chests;
};

} // namespace

std::string playWorldCups(unsigned seed, int count)
{
    Career career(seed);
    return Run(career, count).play();
}
