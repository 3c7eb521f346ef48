/*
 * Leads the player through a cup, from the entry fee over its rounds to the chest at the end. The
 * running cup lives in Global, as a bracket and the number of rounds played, and its rows are also
 * sent to the server. enter starts it, getStanding draws or settles the bracket, save sends that,
 * countMatch adds each result, and finish pays and clears. Entry, results and the end change the
 * local copy only once the server has agreed; getStanding changes it at once. Rounds count from 0,
 * so the number played is also the index of the round that comes.
 */
#include "Classes/Career/TournamentCareer.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Career/TournamentRules.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/UnseenPrize.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Match/Simulation/LongTask.h"
#include "Classes/Match/Simulation/MatchScore.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/files/Preferences.h"

using namespace NetModelSpace;
using Bracket = TournamentBracket;
using engine::Value;

namespace {

// 0 from the entry on, then the number of rounds played, and -1 once the cup is over.
const char* const roundKey = "tournamentPlayRound";
const char* const difficultyKey = "currentDifficulty";
const char* const titlesKey = "tournamentWinV3X";
// Kept in the local preferences, unlike the three keys above, whose values are on the server.
const char* const failuresKey = "failedTournamentDifficulty";

int onServer(const char* key)
{
    return UserDefaultNetDataCenter::getDataForKey(key).asInt();
}

int drawLuck()
{
    return RandomCenter::In().getRandOfEvent(0, true);
}

// Of the running cup's matches
int getSetsToWin()
{
    // More than half of the sets: 3 of 5, or 2 of 3.
    return tournamentFormat(onServer(difficultyKey), 0).sets / 2 + 1;
}

// The last one that somebody has met or will meet.
int getEnemy(const Bracket& bracket, int round, int entrant)
{
    // Goes back from the given round until an opponent turns up, so one who is out keeps the last
    // he met. The result is not below 0, even if no round has one.
    int enemy = Bracket::nobody;
    for (; enemy == Bracket::nobody && round >= 0; --round)
        enemy = getOpponent(bracket, round, entrant);
    return std::max(enemy, 0);
}

void sendEntrants(const Bracket& bracket, int played, const char* event)
{
    SocketSendMsgUtils_TournamentInfo::Entrants rows;
    for (int i = 0; i < Bracket::entrantCount; ++i) {
        const PlayerInfo& entrant = bracket.entrants[std::size_t(i)];
        rows.push_back({i,
                        entrant.ID,
                        entrant.rankPoints,
                        entrant.isMale,
                        getEnemy(bracket, played, i),
                        {entrant.results.begin(), entrant.results.end()}});
    }
    SocketSendMsgUtils_TournamentInfo::sendMsg_updateTournamentInfo(event, rows, {});
}

// The pairs of the round that comes
void sendPlaces(const Bracket& bracket, int played)
{
    SocketSendMsgUtils_TournamentTeamInfo::Places rows;
    for (const auto& [first, second] : getPairs(bracket, played))
        for (const int entrant : {first, second})
            rows.push_back({0, int(rows.size()), entrant});
    // The size of the round is known only when all pairs are in, so it is filled in afterwards:
    // eight pairs give 16 rows, each with team 16. The two of a pair stand next to each other.
    for (TournamentTeamInfoModel& row : rows)
        row.team = int(rows.size());
    SocketSendMsgUtils_TournamentTeamInfo::sendMsg_updateTournamentTeamInfo(
        "TournamentLayer::checkResult", rows, {});
}

// Rows are not removed but overwritten with zeros: one for each entrant, and 16 + 8 + 4 + 2 = 30
// places for the knockout rounds.
void clearData()
{
    const char* const event = "TournamentLayer::clearData";
    SocketSendMsgUtils_TournamentInfo::Entrants entrants;
    for (int i = 0; i < Bracket::entrantCount; ++i)
        entrants.push_back({i, 0, 0, 0, 0, std::vector<int>(Bracket::roundCount)});
    SocketSendMsgUtils_TournamentInfo::sendMsg_updateTournamentInfo(event, entrants, {});
    SocketSendMsgUtils_TournamentTeamInfo::Places places;
    for (const int stage : {16, 8, 4, 2})
        for (int place = 0; place < stage; ++place)
            places.push_back({stage, place, 0});
    SocketSendMsgUtils_TournamentTeamInfo::sendMsg_updateTournamentTeamInfo(event, places, {});
}

// Runs once the server has taken the end of the cup. A cup that was left before its first round
// counted is not a failure, and neither is a title.
void keepEnd(int played, int placing)
{
    Global& global = Global::In();
    CaculateTools::tournamentEvent(played);
    TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfOneGameJourney(GameMode::tournament,
                                                                           placing);
    NationalDay2019::In().updateActivityTask(NationalDay2019TaskType::tournamentPlayed, 1);
    if (placing == 1)
        Global::sendBothEvent("tournamentchampion5_" + std::to_string(onServer(difficultyKey) + 1));
    else if (played > 0)
        engine::preferences().setInt(failuresKey, engine::preferences().getInt(failuresKey) + 1);
    global.m_tournamentRound = -1;
    // Last, as pointers that getNextOpponent gave out point into this bracket.
    global.m_tournamentBracket.reset();
}

} // namespace

// What winning every round would bring with the player's present coin bonus. Each round's coins
// are cut to a whole number before they are multiplied, just as they are paid.
int TournamentCareer::getMostCoins(int difficulty)
{
    return Bracket::roundCount *
           CaculateTools::caculateCoin(true, coinFactors.at(std::size_t(difficulty)), false);
}

// 0 is a running cup whose first match is still to come.
bool TournamentCareer::isRunning()
{
    return Global::In().m_tournamentRound >= 0;
}

// The fee, the difficulty and the round go out as one batch, so that nobody pays without a cup or
// plays without paying. Until the server agrees, nothing local changes.
void TournamentCareer::enter(int difficulty, const Done& done)
{
    WWebSocketUtils::sendTogether(
        "TournamentDifficutyLayer",
        [&] {
            GameDataBaseManager::getInstance().addCoin_network(
                -tournamentCostCoin.at(std::size_t(difficulty)), "tournement", {});
            UserDefaultNetDataCenter::setDataForKey(
                {{difficultyKey, Value(difficulty)}, {roundKey, Value(0)}}, {});
        },
        [difficulty, done](bool success) {
            if (success) {
                Global& global = Global::In();
                global.m_gameMode = GameMode::tournament;
                global.m_tournamentRound = 0;
                // Drops what an earlier cup left, so that getStanding draws a new bracket.
                global.m_tournamentBracket.reset();
                TaskCommonUtils::
                    updateNormalDailyTaskProgress_attendGame_calledAfterConsumedCurrency(
                        GameMode::tournament);
                Global::sendBothEvent("tournamententer5_" + std::to_string(difficulty + 1));
            }
            answer(done, success);
        });
}

TournamentCareer::Standing TournamentCareer::getStanding()
{
    Global& global = Global::In();
    Standing now;
    auto& bracket = global.m_tournamentBracket;
    // Without a usable bracket a new one is drawn and the count starts at 0 again, even if a round
    // was set. isNew tells the caller.
    if (!bracket || global.m_tournamentRound < 0 || bracket->isBlank()) {
        PlayerInfo player;
        if (global.m_player) {
            player.rankPoints = global.m_player->rankPoints;
            player.isMale = global.m_player->isMale;
        }
        engine::Preferences& local = engine::preferences();
        const int difficulty = onServer(difficultyKey);
        // The failures may lead to another field than the chosen difficulty. Once they have, they
        // are used up and count from 0 again; otherwise they are kept.
        const int field = getFieldOf(difficulty, local.getInt(failuresKey));
        if (field != difficulty)
            local.setInt(failuresKey, 0);
        bracket = std::make_unique<Bracket>(drawTournament(field, player));
        global.m_tournamentRound = 0;
        now.isNew = true;
    }
    now.played = global.m_tournamentRound;
    // Copied before the bracket is settled, so that the caller has the state on both sides of that
    // step.
    now.before = *bracket;
    *bracket = settle(std::move(*bracket), now.played, drawLuck, getSetsToWin());
    now.bracket = *bracket;
    now.isIn = isPlayerIn(now.bracket, now.played);
    return now;
}

void TournamentCareer::save(const Standing& standing)
{
    WWebSocketUtils::sendTogether("TournamentLayer::setPlayerData",
                                  [&] {
                                      // The group rounds have no places to send; these begin with
                                      // the first knockout round.
                                      if (standing.played >= Bracket::groupRounds)
                                          sendPlaces(standing.bracket, standing.played);
                                      sendEntrants(standing.bracket, standing.played,
                                                   "TournamentLayer::checkForContinue");
                                  },
                                  {});
}

// Plays on from a copy, so the running cup does not change. The results are drawn, so ask once and
// keep the answer.
Bracket TournamentCareer::getLastRounds(const Standing& standing)
{
    return playOut(standing.bracket, standing.played, drawLuck, getSetsToWin());
}

// Null without a bracket or without an opponent in this round. The pointer leads into the running
// bracket, so it must not be kept beyond the end of the cup.
const PlayerInfo* TournamentCareer::getNextOpponent()
{
    const Global& global = Global::In();
    const Bracket* bracket = global.m_tournamentBracket.get();
    const int opponent = bracket ? getOpponent(*bracket, global.m_tournamentRound, Bracket::player)
                                 : Bracket::nobody;
    return opponent == Bracket::nobody ? nullptr : &bracket->entrants[std::size_t(opponent)];
}

void TournamentCareer::countMatch(int leftSets, int rightSets, bool quit)
{
    const Global& global = Global::In();
    if (!global.m_tournamentBracket || !getNextOpponent())
        return;
    // Includes this match, so the round just played is played - 1. For the same reason the test
    // for the places asks for more than groupRounds, where save asks for at least as many.
    const int played = global.m_tournamentRound + 1;
    const Bracket after = withResult(*global.m_tournamentBracket, played - 1, leftSets, rightSets,
                                     quit, getSetsToWin());
    // Again, as the round's draw may not have reached the server.
    if (played > Bracket::groupRounds)
        sendPlaces(after, played - 1);
    // Given the new count, so each row names the opponent of the next round, or the last one met.
    sendEntrants(after, played, "TournamentLayer::checkForContinue");
    UserDefaultNetDataCenter::setDataForKey(roundKey, Value(played), [after, played](bool success) {
        // Looked up again when the answer comes, as the cup may be gone by then. The bracket and
        // the round change together or not at all.
        Global& global = Global::In();
        if (!success || !global.m_tournamentBracket)
            return;
        *global.m_tournamentBracket = after;
        global.m_tournamentRound = played;
    });
}

void TournamentCareer::finish(const Standing& standing,
                              const std::function<void(bool success, const End& end)>& done)
{
    Bracket* const running = Global::In().m_tournamentBracket.get();
    // Only one end may be under way: a second call would pay the chest twice. It hears a failure
    // with an empty End.
    if (!running || running->isEnding) {
        answer(done, false, End());
        return;
    }
    running->isEnding = true;
    // Shared, as the chest's answer and the closing function both need it after this function has
    // returned.
    const auto end = std::make_shared<End>();
    end->placing = getPlacing(standing.played, standing.isIn);
    // The chest follows from the prize and not from the placing itself. Without a prize it keeps
    // its starting value, which the steps below take as none if it is under 0.
    if (const int prize = getPrize(end->placing))
        end->chest = CaculateTools::caculateTournamentChest(prize);
    WWebSocketUtils::sendTogether(
        "TournamentLayer::gameOverShowReward",
        [&] {
            if (end->placing == 1) {
                if (TaskCenter* tasks = Global::In().m_taskCenter.get()) {
                    tasks->pushTaskUpdateAddQuene(tournamentsWonTask, 1);
                    tasks->updateAllTaskInMap();
                }
                UserDefaultNetDataCenter::setDataForKey(titlesKey, Value(onServer(titlesKey) + 1),
                                                        {});
            }
            clearData();
            UserDefaultNetDataCenter::setDataForKey(roundKey, Value(-1), {});
            // Leaves only these steps: the cleared rows and the round of -1 are still sent.
            if (end->chest < 0)
                return;
            UnseenPrize::note({UnseenPrize::Prize::chest, end->chest});
            OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(
                end->chest, [end](bool, const std::vector<ChestRewardData>& rewards) {
                    end->rewards = rewards;
                });
        },
        [end, played = standing.played, done](bool success) {
            // The count of rounds was copied, as the caller's standing may be gone by now. After a
            // failure isEnding is taken back, so that finish can be tried again; after success the
            // whole bracket goes.
            if (success)
                keepEnd(played, end->placing);
            else if (Bracket* const running = Global::In().m_tournamentBracket.get())
                running->isEnding = false;
            answer(done, success, *end);
        });
}
