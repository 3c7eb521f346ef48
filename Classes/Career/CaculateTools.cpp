/*
 * Works out what a match is worth in coins, experience, rank points and chests, and keeps the
 * counts behind these amounts. Coins and experience are a base figure times factors for result,
 * talent and kind of match, cut to whole numbers. Totals are kept on the server by key, while
 * streaks and the count of chest wins stay in the local preferences. The order of calls matters:
 * matchOverStatics moves the ranked streak on, and the rank points of the same match are worked
 * out from the new one.
 */
#include "Classes/Career/CaculateTools.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_basicUserInfo.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/base/Random.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int coinsOfWin = 50, expOfWin = 20, rankOfWin = 20, rankOfLoss = -18;

// Event numbers, and those of parameters.
constexpr int scoreEvent = 12, roundEvent = 13, firstMatchEvent = 83, countedMatches = 29;
constexpr int scoreParameter = 19, difficultyParameter = 20, scoreRankParameter = 21,
              roundParameter = 22, firstMatchParameter = 115;

int levelCount()
{
    return static_cast<int>(JsonConfig::rankDatas.size());
}

int scaledDraw()
{
    return RandomCenter::In().getRandOfEvent(0, true);
}

int onServer(const char* key)
{
    return UserDefaultNetDataCenter::getDataForKey(key).asInt();
}

// With goesOn fixed to true this is a plain counter that is not set back here, as for
// getChestTimes.
void countInARow(const char* key, bool goesOn)
{
    engine::Preferences& local = engine::preferences();
    local.setInt(key, goesOn ? local.getInt(key) + 1 : 0);
}

// Only builds the row; the count stays as it was until the caller hands it to setDataForKey.
WPair oneMore(const char* key)
{
    return {key, onServer(key) + 1};
}

void report(int event, const std::vector<AnalyticData>& more)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(event, aboutPlayer(more), 0);
}

} // namespace

// Ranks

int CaculateTools::getRankBetweenLvl(int level)
{
    // The next level's threshold is left out: between 500 and 1000 the draw gives 500 to 999.
    // Without a gap the threshold is the answer, as nothing can be divided by a span of 0.
    const int lowest = getLvlRank(level), span = getLvlRank(level + 1) - lowest;
    return span > 0 ? lowest + engine::lrand48() % span : lowest;
}

int CaculateTools::getAIWithRank(int points)
{
    if (JsonConfig::rankDatas.empty())
        return 1;
    // Rank levels count from 1 and the rows from 0. AIRangeMax is left out, so a range of 10 to 15
    // gives 10 to 14.
    const RankAIRange& rank = JsonConfig::rankDatas[getRankLvl(points) - 1];
    const int span = rank.AIRangeMax - rank.AIRangeMin;
    return span > 0 ? rank.AIRangeMin + scaledDraw() % span : rank.AIRangeMin;
}

// Rewards

float CaculateTools::getCoinFactorOfTalent()
{
    return 1 + 0.01f * Global::In().m_player->coinBonus;
}

float CaculateTools::getExpFactorOfTalent()
{
    return 1 + 0.01f * Global::In().m_player->expBonus;
}

float CaculateTools::getExpLevelFactor()
{
    const GameDataBaseManager& data = GameDataBaseManager::getInstance();
    return data.getLevelBaseInfo(data.getUserLevel()).Factor;
}

// With a factor of 1.5 and a coinBonus of 10, a win gives 50 * 1.5 * 1.1 = 82.5, cut to 82, and a
// defeat 20 * 1.5 * 1.1 = 33.
int CaculateTools::caculateCoin(bool win, float modeFactor, bool quit)
{
    if (quit)
        return 0;
    return static_cast<int>(getCoinFactorOfTalent() *
                            (getCoinFactorOfResult(win) * (modeFactor * coinsOfWin)));
}

int CaculateTools::caculateExp(bool win, float modeFactor, bool quit)
{
    if (quit)
        return 0;
    return static_cast<int>(
        getExpLevelFactor() *
        (getExpFactorOfTalent() * (getExpFactorOfResult(win) * (modeFactor * expOfWin))));
}

int CaculateTools::caculateSkillExp(bool win, int, int, int)
{
    return win ? 5 : 2;
}

// The streak has to include this win already: as ranked matches count it, the first win in a row
// gives 21, the eleventh and later ones 31.
int CaculateTools::caculateRank(bool win, int winsInARow, bool quit)
{
    return quit ? 0 : win ? rankOfWin + winsInARow : rankOfLoss;
}

// The win is counted before the number is read, so the first is number 1. The rare case is tested
// first: win 42 can be divided by 6 and by 21, and brings the rare chest.
int CaculateTools::caculateChest(bool win, int playerLevel)
{
    if (!win)
        return -1;
    countInARow("getChestTimes", true);
    const int wins = engine::preferences().getInt("getChestTimes");
    const bool rare = wins % 21 == 0;
    if (playerLevel <= 4)
        return rare ? 2 : wins % 6 == 0 ? 1 : 0;
    if (playerLevel <= 14)
        return rare ? (scaledDraw() < 50 ? 3 : 4) : wins % 6 == 0 ? 2 : 1;
    return rare ? (scaledDraw() < 50 ? 5 : 4) : wins % 3 == 0 ? 3 : 1;
}

// The row follows the player's level and the column the placing, where 3 stands for the highest
// chest number: level 10 and placing 3 give 19.
int CaculateTools::caculateTournamentChest(int placing)
{
    constexpr int chests[3][4] = {{0, 16, 17, 18}, {0, 17, 18, 19}, {0, 18, 19, 21}};
    const int level = GameDataBaseManager::getInstance().getUserLevel();
    return chests[level < 5 ? 0 : level < 15 ? 1 : 2][std::clamp(placing, 0, 3)];
}

// Levels

std::vector<int> CaculateTools::caculateExpWithLevel(int experience)
{
    // If three levels in a row ask for 100, 200 and 300, then 350 from the first of them leads two
    // levels up with 50 left, and the answer is {100, 200, 300}: one entry more than levels
    // gained.
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const int before = data.getUserLevel();
    int level = before;
    std::vector<int> asked = {data.getLevelBaseInfo(level).UpgradeExp};
    while (asked.back() > 0 && experience >= asked.back()) {
        const int next = data.getLevelBaseInfo(level + 1).UpgradeExp;
        // The last level keeps what is too much for it.
        if (next <= 0)
            break;
        experience -= asked.back();
        ++level;
        asked.push_back(next);
    }

    WWebSocketUtils::startCollect("caculateExpWithLevel");
    if (level > before) {
        TrophyFacadeTools::setCountWithMaxValue(TrophyFacadeTools::playerLevel, level, {});
        PhysicalPowerSystemManager::getInstance().recoverToMaxPowerWhenPlayerUpgrade_network({});
    }
    SocketSendMsgUtils_basicUserInfo::sendMsg_setBasicUserInfo(
        "caculateExpWithLevel", {{"Level", level}, {"LevelExp", experience}},
        [level, experience](bool success) {
            // The local copy changes only after success, so until then getUserLevel tells the old
            // level.
            if (!success)
                return;
            GameDataBaseManager::getInstance().setUserLevel(level);
            GameDataBaseManager::getInstance().setUserLevelExp(experience);
        });
    WWebSocketUtils::endCollect({});
    return asked;
}

// Counts

int CaculateTools::getWinsInARowAfterNext()
{
    // Stops at 11: a streak of 3 gives 4, and both 10 and 11 give 11.
    return std::min(engine::preferences().getInt("continueWinV3X"), 10) + 1;
}

// The number played is read before this match is added, so the first 29 matches use events 83 to
// 111 and parameters 115 to 143.
void CaculateTools::matchOverStatics(bool win)
{
    // Only the first matches have events of their own.
    if (const int played = onServer("totalMatchV3X"); played < countedMatches)
        FacebookAnalytics::SharedAnalyticsController().AnalyticPushParamWithUmeng(
            firstMatchEvent + played, {{firstMatchParameter + played, "1"}}, 0);

    std::vector<WPair> counts = {oneMore("totalGameV3X"), oneMore("totalMatchV3X")};
    if (win) {
        counts.push_back(oneMore("winGameV3X"));
        counts.push_back(oneMore("winMatchV3X"));
    }
    engine::Preferences& local = engine::preferences();
    local.setInt("continueWinV3X", win ? getWinsInARowAfterNext() : 0);
    countInARow("continueLoseV3X", !win);
    countInARow("continueWinAllMode", win);
    UserDefaultNetDataCenter::setDataForKey(counts, {});
}

// The ranked streaks are left alone, so a match of another kind neither lengthens nor breaks them.
void CaculateTools::countGame(bool win)
{
    std::vector<WPair> counts = {oneMore("totalGameV3X")};
    if (win)
        counts.push_back(oneMore("winGameV3X"));
    countInARow("continueWinAllMode", win);
    UserDefaultNetDataCenter::setDataForKey(counts, {});
}

void CaculateTools::matchScoreEvent(int leftScore, int rightScore, bool quit)
{
    const std::string score = std::to_string(leftScore) + ":" + std::to_string(rightScore);
    report(scoreEvent, {{scoreRankParameter, std::to_string(Global::In().m_player->getRankLvl())},
                        {scoreParameter, quit ? "quit" : score}});
}

// Takes the number of rounds played, from 0 to 7, as the place in the list; other numbers send
// nothing.
void CaculateTools::tournamentEvent(int round)
{
    constexpr const char* rounds[] = {"group0", "group_1", "group_2", "group_3",
                                      "16",     "8",       "4",       "2"};
    if (round < 0 || round >= static_cast<int>(std::size(rounds)))
        return;
    report(roundEvent, {{difficultyParameter, std::to_string(onServer("currentDifficulty") + 1)},
                        {roundParameter, rounds[round]}});
}

void CaculateTools::matchEvent(bool win)
{
    const int points = Global::In().m_player->rankPoints;
    // 730 points give 730 - 230 + 500, so match1000. They are the points before this match, as
    // ranked calls this ahead of the change of rank.
    const std::string name = points < getLvlRank(levelCount())
                                 ? "match" + std::to_string(points - points % 500 + 500)
                                 : "matchMax";
    if (win)
        ADSdk::getInstance().finishedLevel(name);
    else
        ADSdk::getInstance().failedLevel(name);
}
