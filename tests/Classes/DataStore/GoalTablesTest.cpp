#include "tests/Classes/AccountData.h"

namespace {

struct GoalTables : AccountData {
    // What a player can still get in the game, without the shop's packs and past events.
    static int countOfNew(const std::string& kind, const std::string& condition = "")
    {
        return data().execScalar("select count(*) from " + kind + "Info join User" + kind +
                                 "Info using (ID) where OwnState = 0 and BuyType < 2"
                                 " and UnlockType in (0, 1, 6)" +
                                 condition);
    }
};

TEST_F(GoalTables, EveryCollectionCanBeCompleted)
{
    const std::pair<int, const char*> trophies[] = {{20, "Skin"},  {21, "Racket"}, {22, "Shirt"},
                                                    {23, "Pants"}, {24, "Shoes"},  {25, "Socks"},
                                                    {26, "Head"}};
    int bought = 0;
    for (const auto& [ID, kind] : trophies) {
        // The last of the three targets
        const int target =
            data().execScalar("select replace(targetCount, rtrim(targetCount, '0123456789'), '')"
                              " from StaticTrophy where ID = " +
                              std::to_string(ID));
        EXPECT_GT(target, 0) << kind;
        EXPECT_LE(target, countOfNew(kind)) << kind;
        bought += countOfNew(kind, " and UnlockType = 1");
    }
    const std::pair<int, int> tasks[] = {{9, bought},
                                         {10, countOfNew("Shirt") + countOfNew("Pants")},
                                         {11, countOfNew("Socks") + countOfNew("Shoes")},
                                         {12, countOfNew("Head") + countOfNew("Skin")},
                                         {13, countOfNew("Racket")}};
    for (const auto& [ID, count] : tasks)
        EXPECT_LE(
            data().execScalar("select taskTarget5 from task where taskId = " + std::to_string(ID)),
            count)
            << ID;
}

TEST_F(GoalTables, ANewPlayerOwnsShortsAndASkirtAndOneOfAllElse)
{
    for (const ItemKind& kind : itemKinds())
        EXPECT_EQ(data().execScalar("select count(*) from " + kind.user.name + " where OwnState"),
                  kind.type == EquipType::Pants ? 2 : 1)
            << kind.user.name;
    EXPECT_EQ(data().execScalar("select count(distinct Sex) from PantsInfo join UserPantsInfo"
                                " using (ID) where OwnState"),
              2);
}

// Tournaments open at level 6 and the world cup at 9, daily tasks at 5.
TEST_F(GoalTables, NoDailyTaskAsksForWhatIsStillClosed)
{
    EXPECT_EQ(data().execScalar("select count(*) from TaskInfo join TaskGroupLevel on"
                                " GroupId = TaskGroup where (GameMode = 3 and MinLevel < 6)"
                                " or (GameMode = 4 and MinLevel < 9)"),
              0);
}

} // namespace
