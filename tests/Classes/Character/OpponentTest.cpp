#include "Classes/Core/JsonConfig.h"
#include "Classes/Match/MatchModes.h"
#include "tests/Classes/GameData.h"

namespace {

using Opponent = GameData;

} // namespace

TEST_F(Opponent, EveryOneThatARankCanDrawIsWhole)
{
    ASSERT_FALSE(JsonConfig::rankDatas.empty());
    for (const RankAIRange& rank : JsonConfig::rankDatas)
        for (int ID = rank.AIRangeMin; ID < rank.AIRangeMax; ID += 7) {
            SCOPED_TRACE(ID);
            CharacterData opponent;
            opponent.behaviourId = opponent.propertyId = opponent.dressId = ID;
            opponent.initLocalAIData();
            const Participant& match = opponent.getParticipant();
            EXPECT_TRUE(match.isComputer);
            EXPECT_GT(match.endurance, 0);
            EXPECT_GT(match.speedForward, 2);
            EXPECT_GT(match.behaviour.reactMax, 0);
            EXPECT_GT(match.skillSeconds, 0);
            EXPECT_EQ(match.energyPerFrame, 0);
            EXPECT_FALSE(opponent.name.empty());
            for (const EquipType kind : {EquipType::Racket, EquipType::Head, EquipType::Shirt,
                                         EquipType::Pants, EquipType::Socks, EquipType::Shoes})
                EXPECT_FALSE(opponent.worn(kind).getName().empty()) << static_cast<int>(kind);
        }
}

TEST_F(Opponent, ColoursFollowTheirCodes)
{
    const int ID = JsonConfig::rankDatas.front().AIRangeMin;
    struct Case {
        int skinCode, hairCode;
        const char *skin, *hair;
    };
    const Case cases[] = {{0, 0, "black", "black"},
                          {1, 1, "brown", "orange"},
                          {2, 2, "white", "yellow"},
                          {2, 3, "white", "orange"},
                          {9, 0, "white", "black"}}; // an unknown skin stays as it was
    CharacterData opponent;
    for (const Case& c : cases) {
        data().update("UPDATE AIDress SET SkinColor = " + std::to_string(c.skinCode) +
                      ", HairColor = " + std::to_string(c.hairCode) +
                      " WHERE ID = " + std::to_string(ID) + ";");
        opponent.initAIDress(ID);
        EXPECT_EQ(opponent.skinColor, c.skin);
        EXPECT_EQ(opponent.hairColor, c.hair);
    }
}

TEST_F(Opponent, RankedOnesAreNearThePlayer)
{
    Global& global = Global::In();
    global.m_gameMode = GameMode::ranked;
    global.m_player = std::make_shared<CharacterData>();
    for (const int points : {0, 100, 150, 2000})
        for (int matches = 0; matches < 2; ++matches) {
            global.m_player->rankPoints = points;
            UserDefaultNetDataCenter::setDataForKeyLocal("totalMatchV3X", engine::Value(matches));
            for (int draw = 0; draw < 30; ++draw) {
                const int opponent = drawOpponentRank();
                EXPECT_GE(opponent, matches ? std::max(0, points - 150) : points);
                EXPECT_LE(opponent, matches ? points : points + 100);
            }
        }
    // Promotion is won against the next level.
    global.m_player->rankPoints = getLvlRank(2);
    global.m_isPlayOff = true;
    EXPECT_EQ(drawOpponentRank(), getLvlRank(3));
}

TEST_F(Opponent, OthersAreOfThePlayersRankLevel)
{
    Global& global = Global::In();
    global.m_gameMode = GameMode::tournament;
    global.m_player = std::make_shared<CharacterData>();
    const int levels = static_cast<int>(JsonConfig::rankDatas.size());
    for (int level = 1; level <= levels; ++level) {
        global.m_player->rankPoints = getLvlRank(level);
        for (int draw = 0; draw < 30; ++draw)
            EXPECT_EQ(getRankLvl(drawOpponentRank()), level);
    }
}

TEST_F(Opponent, ServerThatIsNotThereGivesNone)
{
    const auto opponent = std::make_shared<CharacterData>();
    opponent->name = "before";
    bool answered = false;
    opponent->getAIDataFromServer([&](bool success) {
        answered = true;
        EXPECT_FALSE(success);
    });
    EXPECT_TRUE(answered);
    EXPECT_EQ(opponent->name, "before");
}
