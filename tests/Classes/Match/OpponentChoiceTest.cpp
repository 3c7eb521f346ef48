#include "Classes/Career/CaculateTools.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "tests/Classes/GameData.h"

#include <limits>
#include <set>

namespace {

struct Streak {
    int level, wins;
    // Of the opponent, and how much faster than the best rank's he reacts.
    int opponentLevel, boost;
};

struct OpponentChoice : GameData {
    static const RankAIRange& rank(int level)
    {
        return JsonConfig::rankDatas.at(std::size_t(level - 1));
    }
};

TEST_F(OpponentChoice, winnersMeetStrongerOnes)
{
    const int top = int(JsonConfig::rankDatas.size());
    const Streak streaks[] = {
        {1, 11, 1, 0}, {2, 3, 2, 0}, {2, 4, 3, 0},     {2, 6, 5, 0},     {3, 3, 4, 0},
        {4, 1, 4, 0},  {4, 2, 5, 0}, {top, 1, top, 0}, {top, 2, top, 1}, {top, 4, top, 3},
    };
    Global& global = Global::In();
    global.initPlayerData();
    global.m_gameMode = GameMode::ranked;
    for (const Streak& streak : streaks) {
        global.m_player->rankPoints = rank(streak.level).cupNum;
        engine::preferences().setInt("continueWinV3X", streak.wins);
        PreLoadAIWithPhysicalEnergy::preGetAIId();
        const int ID = global.m_opponent->propertyId;
        const RankAIRange& expected = rank(streak.opponentLevel);
        EXPECT_TRUE(ID >= expected.AIRangeMin && ID < expected.AIRangeMax)
            << "level " << streak.level << ", " << streak.wins << " wins: opponent " << ID;
        EXPECT_EQ(global.m_aiLevelOverflow, streak.boost)
            << "level " << streak.level << ", " << streak.wins << " wins";
    }
}

// The draws are few, and leave some numbers of a range out.
TEST_F(OpponentChoice, everyOpponentIsMetOneDay)
{
    Global::In().m_gameMode = GameMode::offline;
    std::set<int> met;
    for (int i = 0; i < 10000; ++i) {
        // As at another start of the game: each leaves out others.
        if (i % 1000 == 0) {
            RandomCenter::In().clearEvent();
            RandomCenter::In().setInitialedIndex(std::numeric_limits<int>::max());
        }
        PreLoadAIWithPhysicalEnergy::preGetAIId();
        met.insert(Global::In().m_opponent->dressId);
    }
    EXPECT_EQ(*met.begin(), 1);
    EXPECT_EQ(*met.rbegin(), 100);
    EXPECT_EQ(met.size(), 100u);
}

TEST_F(OpponentChoice, promotionIsPlayedAgainstTheLevelsOwnOpponent)
{
    Global& global = Global::In();
    global.initPlayerData();
    global.m_gameMode = GameMode::ranked;
    global.m_isPlayOff = true;
    global.m_player->rankPoints = rank(3).cupNum;
    engine::preferences().setInt("continueWinV3X", 9);
    for (const bool male : {true, false}) {
        global.m_player->isMale = male;
        PreLoadAIWithPhysicalEnergy::preGetAIId();
        EXPECT_EQ(global.m_opponent->propertyId,
                  male ? rank(3).playOffPropertyM : rank(3).playOffPropertyF);
        EXPECT_EQ(global.m_opponent->dressId, male ? rank(3).playOffDressM : rank(3).playOffDressF);
    }
}

} // namespace
