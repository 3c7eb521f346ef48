#include "Classes/Character/Equip.h"
#include "Classes/Character/Skill.h"
#include "tests/Classes/AccountData.h"

#include <sqlite3.h>

#include <algorithm>
#include <array>
#include <bit>

namespace {

struct DataBaseManager : AccountData {
    static int stored(const std::string& what) { return data().execScalar("SELECT " + what + ";"); }
};

} // namespace

TEST_F(DataBaseManager, EveryKindOfItemHasItsOwnTables)
{
    const std::pair<EquipType, const char*> kinds[] = {
        {EquipType::Racket, "Racket"}, {EquipType::Head, "Head"},   {EquipType::Shirt, "Shirt"},
        {EquipType::Pants, "Pants"},   {EquipType::Socks, "Socks"}, {EquipType::Shoes, "Shoes"},
        {EquipType::Skin, "Skin"}};
    for (const auto& [kind, word] : kinds) {
        SCOPED_TRACE(word);
        const std::string table = std::string("User") + word + "Info";
        EXPECT_EQ(data().getItems(kind).base.size(),
                  static_cast<std::size_t>(stored("count(*) FROM " + std::string(word) + "Info")));
        EXPECT_EQ(data().getInUseID(kind), 0);
        const int ownedBefore = stored("sum(OwnState) FROM " + table);
        data().setUserItem(kind, 3, "OwnState", 1);
        EXPECT_EQ(data().getUserItem(kind, 3).OwnState, 1);
        EXPECT_EQ(stored("sum(OwnState) FROM " + table + " WHERE ID = 3"), 1);
        EXPECT_EQ(stored("sum(OwnState) FROM " + table), ownedBefore + 1) << "no other row changes";
    }
    EXPECT_EQ(data().getItemLevel(EquipType::Racket, 0, 2).UpgradeLevel, 1);
    EXPECT_EQ(data().getUserItem(EquipType::Skin, 99).Level, 10);
    EXPECT_EQ(data().getUserItem(EquipType::Head, 99).Level, 0);
}

TEST_F(DataBaseManager, WhatIsWornFollowsStoredRowsOnly)
{
    data().setUserItem(EquipType::Head, 4, "UseState", 1);
    EXPECT_EQ(data().getInUseID(EquipType::Head), 0);
    UserItemBaseInfo row;
    row.ID = 4;
    row.UseState = 1;
    data().useUserItem(EquipType::Head, row);
    EXPECT_EQ(data().getInUseID(EquipType::Head), 4);
    data().execDML("UPDATE UserSkinInfo SET UseState = 0;");
    data().initItems(EquipType::Skin);
    EXPECT_EQ(data().getInUseID(EquipType::Skin), -1);
}

TEST_F(DataBaseManager, ALevelAboveTheTableIsHeldAtItsLastRow)
{
    const int last = stored("max(RacketLevel) FROM RacketLevelInfo WHERE RacketID = 1");
    data().execDML("UPDATE UserRacketInfo SET Level = 99 WHERE ID = 1;"
                   "UPDATE UserSkillInfo SET Level = 99 WHERE ID = 1;");
    data().initItems(EquipType::Racket);
    data().initSkillInfo();
    EXPECT_EQ(data().getUserItem(EquipType::Racket, 1).Level, last);
    const int skill = data().getUserSkillBaseInfo(1).Level;
    EXPECT_GT(data().getSkillLevelBaseInfo(1, skill).SkillValue, 0);
}

TEST_F(DataBaseManager, RefusedColumnsChangeNothing)
{
    struct Case {
        const char* name;
        std::function<void()> change;
    };
    const Case cases[] = {
        {"skins have no level", [] { data().setUserItem(EquipType::Skin, 4, "Level", 3); }},
        {"a key", [] { data().setUserItem(EquipType::Head, 4, "ID", 7); }},
        {"sex", [] { data().setUserInfo(0, "Sex", 2); }},
        {"a text for a number", [] { data().setUserInfo(0, "Level", "9"); }},
        {"a number for the name", [] { data().setUserInfo(0, "Name", 9); }},
        {"a statement", [] { data().setUserInfo(0, "Level = 9; --", 9); }},
        {"no such row", [] { data().setUserItem(EquipType::Head, 99, "OwnState", 1); }},
    };
    const int before = stored("total_changes()");
    for (const Case& refused : cases) {
        refused.change();
        EXPECT_EQ(stored("total_changes()"), before) << refused.name;
    }
    EXPECT_EQ(data().getUserItem(EquipType::Skin, 4).Level, 10);
    EXPECT_EQ(data().getUserInfo().Sex, 1);
}

TEST_F(DataBaseManager, AWholeRowKeepsItsKeyAndLeavesTheOthers)
{
    const auto others = [] {
        return stored("sum(UpgradePrice) FROM RacketLevelInfo WHERE NOT (RacketID = 3 AND "
                      "RacketLevel = 2)");
    };
    const int before = others();
    ItemLevelBaseInfo level = data().getItemLevel(EquipType::Racket, 3, 2);
    level.UpgradePrice = 77;
    data().setItemLevel(EquipType::Racket, level);
    data().setItemLevel(EquipType::Racket, 3, 2, "TalentValue", 1.5f);
    EXPECT_EQ(stored("count(*) FROM RacketLevelInfo WHERE RacketID = 3 AND RacketLevel = 2 AND "
                     "UpgradePrice = 77 AND TalentValue = 1.5"),
              1);
    EXPECT_EQ(others(), before);

    LevelBaseInfo reached = data().getLevelBaseInfo(5);
    reached.UpgradeExp = 123;
    data().setLevelBaseInfo(reached);
    EXPECT_EQ(stored("ChestId FROM LevelInfo WHERE ID = 5 AND UpgradeExp = 123"), reached.ChestId);

    ItemBaseInfo unknown;
    unknown.ID = 9999;
    data().setItemBase(EquipType::Shirt, unknown);
    EXPECT_EQ(stored("count(*) FROM ShirtInfo WHERE ID = 9999"), 0);

    data().execDML("UPDATE UserTeamUnlock SET WEST = 1, isUnlock = 0 WHERE ID = 4;");
    data().initWorldCupTeamUnlock();
    const auto teams = data().getWorldCupTeamUnlock();
    const auto denmark = std::ranges::find(teams, 4, &WorldCupTeamUnlock::ID);
    ASSERT_NE(denmark, teams.end());
    EXPECT_TRUE(denmark->WEST && !denmark->isUnlock);
}

TEST_F(DataBaseManager, NobodySpendsMoreThanHeHas)
{
    data().setUserInfo(0, "CoinsNum", 50);
    EXPECT_FALSE(data().addCoin(-51, "test"));
    EXPECT_TRUE(data().addCoin(-50, "test"));
    EXPECT_EQ(stored("CoinsNum FROM UserInfo"), 0);
    data().addRank(30);
    data().addRank(-100);
    EXPECT_EQ(stored("RanksNum FROM UserInfo"), 0);
    EXPECT_EQ(engine::preferences().getInt("highRankNum"), 30);

    bool success = true, enough = true;
    data().addCoin_network(-1, "test", [&](bool s, bool e) { success = s, enough = e; });
    EXPECT_FALSE(success);
    EXPECT_FALSE(enough);
}

TEST_F(DataBaseManager, ItemsOfALevelAreUnlockedWithOneWrite)
{
    data().setUserInfo(0, "Level", 100);
    int writes = 0;
    sqlite3_commit_hook(
        GameDbMgrNetVersus::getInstance().handle(),
        [](void* count) { return ++*static_cast<int*>(count), 0; }, &writes);
    for (const ItemKind& kind : itemKinds())
        for (const auto& [ID, row] : data().getItems(kind.type).base) {
            Equip item;
            item.init(kind.type, ID);
            EXPECT_TRUE(item.isUnlocked() || row.UnlockType != 0) << row.Name;
        }
    for (const auto& [ID, row] : data().getSkillInfo().base) {
        Skill skill;
        skill.init(ID);
        EXPECT_TRUE(skill.isUnlockState() || row.UnlockType != 0) << row.Name;
    }
    EXPECT_EQ(writes, 1);
}

TEST_F(DataBaseManager, MoreThanCanBeCountedMakesNobodyPoor)
{
    data().setUserInfo(0, "CoinsNum", 2147483000);
    EXPECT_TRUE(data().addCoin(5000, "test"));
    EXPECT_EQ(data().getUserInfo().CoinsNum, 2147483647);
}

TEST_F(DataBaseManager, CupsStandOnceHoweverOftenTheyAreLoaded)
{
    for (int time = 0; time < 2; ++time) {
        data().initWorldCupData();
        data().initWorldCupCountryData();
    }
    EXPECT_EQ(int(data().getWorldCupData().size()), stored("count(*) FROM WorldCupLevelData"));
    EXPECT_EQ(int(data().getWorldCupCountryData().size()),
              stored("count(*) FROM WorldCupCountryData"));
    EXPECT_EQ(data().getWorldCupCountryData()[0].CountryName, "Denmark");
    bool success = true;
    data().initWorldCupTeamUnlock_network([&](bool answer) { success = answer; });
    EXPECT_FALSE(success) << "there is no server";
}

TEST_F(DataBaseManager, MissingRowsReadAsEmpty)
{
    EXPECT_EQ(data().getLevelBaseInfo(5000).ChestId, -1);
    EXPECT_EQ(data().getLevelBaseInfo(5000).UpgradeExp, 0);
    EXPECT_EQ(data().getSkillLevelBaseInfo(0, 99).SkillValue, 0);
    EXPECT_EQ(data().getSkillBaseInfo(99).Name, "");
    EXPECT_GT(data().getSkillLevelBaseInfo(0, 1).SkillValue, 0);
}

TEST_F(DataBaseManager, EveryColumnOfARewardBoxHasItsField)
{
    std::array<int, sizeof(RewardBoxBaseInfo) / sizeof(int)> numbers;
    std::string values;
    for (int number = 1; int& value : numbers) {
        value = number++;
        values += (values.empty() ? "" : ", ") + std::to_string(value);
    }
    data().execDML("INSERT INTO RewardBoxInfo VALUES (" + values + ");");
    data().initRewardBoxInfo();
    EXPECT_EQ(std::bit_cast<decltype(numbers)>(data().getRewardBoxBaseInfo(1)), numbers);
    EXPECT_EQ(data().getRewardBoxInfo().size(), 1u);
    EXPECT_EQ(std::bit_cast<decltype(numbers)>(data().getRewardBoxBaseInfo(2)),
              decltype(numbers){});
}

TEST_F(DataBaseManager, OffersAreChangedInMemoryAndInTheFile)
{
    data().execDML("INSERT INTO GoodsInfo VALUES (1, 'Box', 'Full', 0.99, 2, 3, 4, 5, 6, 7, 8);"
                   "INSERT INTO UserGoodsInfo VALUES (1, 9);"
                   "INSERT INTO LoginRewardInfo VALUES (1, 'Day', 'One', 2, 3, 4, 5, 6);"
                   "INSERT INTO UserLoginRewardInfo VALUES (1, 1, 0);");
    data().initGoodsInfo();
    data().initLoginRewardInfo();
    data().initTalentInfo();

    const GoodsBaseInfo box = data().getGoodsBaseInfo(1);
    EXPECT_EQ(box.Name + box.Desc, "BoxFull");
    EXPECT_EQ(box.BuyEquipCount, 7);
    data().setGoodsBaseInfo(1, "Price", 1.999f);
    data().setGoodsBaseInfo(1, "Price", 5);
    EXPECT_FLOAT_EQ(data().getGoodsBaseInfo(1).Price, 1.999f);
    EXPECT_EQ(stored("count(*) FROM GoodsInfo WHERE Price = 2.0"), 1);
    data().setUserGoodsBaseInfo(1, "BuyTimes", 10);
    EXPECT_EQ(stored("BuyTimes FROM UserGoodsInfo"), data().getUserGoodsBaseInfo(1).BuyTimes);

    LoginRewardBaseInfo day = data().getLoginRewardBaseInfo(1);
    EXPECT_EQ(day.RewardBoxCount, 5);
    day.Name = "Ann's day";
    data().setLoginRewardBaseInfo(day);
    EXPECT_EQ(stored("count(*) FROM LoginRewardInfo WHERE Name = 'Ann''s day' AND SortID = 6"), 1);
    EXPECT_EQ(stored("count(*) FROM LoginRewardInfo"), 1);
    data().setUserLoginRewardBaseInfo({1, 1, 1});
    EXPECT_EQ(stored("RewardReceive FROM UserLoginRewardInfo"), 1);

    EXPECT_EQ(int(data().getTalentInfo().user.size()), stored("count(*) FROM UserTalentInfo"));
    TalentBaseInfo talent = data().getTalentBaseInfo(1);
    EXPECT_EQ(talent.Type, 11);
    talent.Value = 3;
    data().setTalentBaseInfo(talent);
    EXPECT_EQ(stored("ShowSwitch FROM TalentInfo WHERE ID = 1 AND Value = 3"), 1)
        << "what the record doesn't have stays";
    data().setUserTalentBaseInfo(1, "OwnState", 1);
    EXPECT_EQ(stored("OwnState FROM UserTalentInfo WHERE ID = 1"), 1);
}
