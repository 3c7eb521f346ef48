// The packed tables and texts fit together.

#include "engine/data/CppSQLite3.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>

using testing::IsEmpty;

namespace {

struct Tables : testing::Test {
    engine::CppSQLite3DB database;

    void SetUp() override
    {
        // What other tests left in files() is reset before the root is set. The relative paths in
        // json and readTexts rest on this root.
        engine::files().reset();
        engine::files().setPackageRoot(PACKAGE_DIR);
        ASSERT_TRUE(database.open(std::string(PACKAGE_DIR) + "/ResourcesV300/razoruvor.ur"));
    }
    // Gives the first column of all rows as text. A statement that fails yields no rows either, so
    // without the check of lastCallFailed a misspelt query would pass wherever an empty result is
    // wanted.
    std::vector<std::string> column(const std::string& sql)
    {
        std::vector<std::string> values;
        for (auto query = database.execQuery(sql); !query.eof(); query.nextRow())
            values.push_back(query.getStringField(0));
        EXPECT_FALSE(database.lastCallFailed()) << sql;
        return values;
    }
    // A file that doesn't parse fails the test but still gives an empty object, so the caller can
    // go on without a null check.
    engine::Json json(const std::string& name)
    {
        auto read = engine::Json::parse(engine::files().readText("ResourcesV300/" + name));
        EXPECT_TRUE(read) << name;
        return read ? std::move(*read) : engine::Json::object();
    }
};

// Where a call's second argument begins, from where its first does.
std::size_t secondArgument(const std::string& text, std::size_t at)
{
    // Counts the brackets open within the first argument; only a comma at depth 0 ends it. In
    // "f(a, b), 12)" the comma inside the brackets is passed over, and the result is where 12
    // begins. The call's own closing bracket takes the depth to -1 and ends the loop, so a call
    // with one argument gives the place just past it.
    int depth = 0;
    for (; at < text.size() && depth >= 0; ++at) {
        if (text[at] == ',' && depth == 0)
            return text.find_first_not_of(", \n", at);
        depth += (text[at] == '(') - (text[at] == ')');
    }
    return at;
}

// Collects the numbers written directly behind a mark, or at the start of the second argument, in
// all files below the folder except Markdown. Only literal numbers are found:
// "getStringWithId(12)" adds 12, while a variable in its place adds nothing.
void addNumbersAfter(const std::string& mark, const std::string& folder,
                     std::set<std::string>& numbers, bool second = false)
{
    const std::string root = std::string(SOURCE_DIR) + "/" + folder;
    for (const auto& file : std::filesystem::recursive_directory_iterator(root)) {
        if (!file.is_regular_file() || file.path().extension() == ".md")
            continue;
        const std::string text = engine::files().readText(file.path());
        for (std::size_t at = 0; (at = text.find(mark, at)) != std::string::npos;) {
            at += mark.size();
            if (second)
                at = secondArgument(text, at);
            // Without a digit here end equals at and nothing is added. Digits that run to the end
            // of the text give npos, and substr then takes the rest.
            const std::size_t end = text.find_first_not_of("0123456789", at);
            if (end != at)
                numbers.insert(text.substr(at, end - at));
        }
    }
}

} // namespace

TEST_F(Tables, EveryTextIsThereInBothLanguages)
{
    // Ids are kept as text, so that those from the database, the JSON, the code and the scenes
    // compare with the keys of the language files. An id named in several places is asked for
    // once.
    std::set<std::string> named;
    for (const char* sql : {"SELECT DescTextId FROM TaskInfo", "SELECT name FROM StaticTrophy",
                            "SELECT desc FROM StaticTrophy"})
        for (const std::string& id : column(sql))
            named.insert(id);
    const engine::Json config = json("easyConfigData.json");
    for (const engine::Json& rank : config["rankData"].elements())
        named.insert(std::to_string(rank["name"].asInt()));
    // Those that the code and the scenes name.
    addNumbersAfter("getStringWithId(", "Classes", named);
    addNumbersAfter("setTextWithLanguage(", "Classes", named, true);
    addNumbersAfter(" id ", "package/scenes", named);
    for (const char* language : {"cn", "en"}) {
        const auto texts =
            engine::readTexts("ResourcesV300/language_" + std::string(language) + ".xml");
        // The ids of this language join those asked for. As cn comes first, en must have each text
        // that cn has, even one that nothing else names.
        for (const auto& [id, text] : texts)
            named.insert(id);
        std::vector<std::string> missing;
        for (const std::string& id : named)
            if (!texts.count(id) || texts.at(id).empty())
                missing.push_back(id);
        EXPECT_THAT(missing, IsEmpty()) << language;
    }
}

TEST_F(Tables, RowsNameRowsThatAreThere)
{
    // Each query selects the rows that break a rule, so an empty result is a pass. A ChestId of -1
    // in LevelInfo is let through as naming no chest. What RewardValue points to depends on
    // RewardType: a chest for 4, a skin for 11, and any other type above 4 is itself a stray.
    const char* const strays[] = {
        "SELECT ChestId FROM LevelInfo WHERE ChestId != -1 AND ChestId NOT IN (SELECT chestId FROM "
        "ChestInfo)",
        "SELECT ChestID FROM WorldCupCountryData WHERE ChestID NOT IN (SELECT chestId FROM "
        "ChestInfo)",
        "SELECT chestId FROM ChestVideoFree WHERE chestId NOT IN (SELECT chestId FROM ChestInfo)",
        "SELECT RewardChestId FROM TaskRewardChests WHERE RewardChestId NOT IN (SELECT chestId "
        "FROM "
        "ChestInfo)",
        "SELECT chestId FROM StaticTrophyChest WHERE chestId NOT IN (SELECT chestId FROM "
        "ChestInfo)",
        "SELECT RewardID FROM LevelActivityRewards_SF2020 WHERE RewardID NOT IN (SELECT chestId "
        "FROM "
        "ChestInfo)",
        "SELECT AIID FROM LevelActivityLevel_SF2020 WHERE AIID NOT IN (SELECT ID FROM AIDress)",
        "SELECT RewardValue FROM LevelActivityLevel_SF2020 WHERE RewardType = 4 AND RewardValue "
        "NOT "
        "IN (SELECT chestId FROM ChestInfo)",
        "SELECT RewardValue FROM LevelActivityLevel_SF2020 WHERE RewardType = 11 AND RewardValue "
        "NOT "
        "IN (SELECT ID FROM SkinInfo)",
        "SELECT RewardType FROM LevelActivityLevel_SF2020 WHERE RewardType > 4 AND RewardType != "
        "11",
        "SELECT UnlockLevel FROM LevelActivityRewards_SF2020 WHERE UnlockLevel NOT IN (SELECT "
        "Level "
        "FROM LevelActivityLevel_SF2020)",
        "SELECT ChestID FROM LuckyDraw WHERE RewardType = 3 AND ChestID NOT IN (SELECT chestId "
        "FROM "
        "ChestInfo)",
        "SELECT luckyDrawId FROM UserLuckyDraw WHERE luckyDrawId NOT IN (SELECT ID FROM LuckyDraw)",
        "SELECT TaskId FROM UserTaskInfo_Anniversary WHERE TaskId NOT IN (SELECT ID FROM TaskInfo)",
        "SELECT headwear FROM AIDress WHERE headwear NOT IN (SELECT ID FROM HeadInfo)",
        "SELECT shirt FROM AIDress WHERE shirt NOT IN (SELECT ID FROM ShirtInfo)",
        "SELECT pants FROM AIDress WHERE pants NOT IN (SELECT ID FROM PantsInfo)",
        "SELECT socks FROM AIDress WHERE socks NOT IN (SELECT ID FROM SocksInfo)",
        "SELECT shoe FROM AIDress WHERE shoe NOT IN (SELECT ID FROM ShoesInfo)",
        "SELECT racket FROM AIDress WHERE racket NOT IN (SELECT ID FROM RacketInfo)",
        "SELECT skinId FROM AIDress WHERE skinId NOT IN (SELECT ID FROM SkinInfo)",
        "SELECT skill FROM AIDress WHERE skill NOT IN (SELECT ID FROM SkillInfo)",
        // A player level without daily tasks, and a group without an easy or a hard one.
        "SELECT ID FROM LevelInfo WHERE ID >= 5 AND NOT EXISTS (SELECT 1 FROM TaskGroupLevel WHERE "
        "LevelInfo.ID BETWEEN MinLevel AND MaxLevel)",
        "SELECT TaskGroup FROM TaskGroupLevel WHERE (SELECT count(DISTINCT Difficulty) FROM "
        "TaskInfo "
        "WHERE GroupId = TaskGroup) != 2",
    };
    for (const char* sql : strays)
        EXPECT_THAT(column(sql), IsEmpty()) << sql;
    // The code opens these by number, so no table would show that one is missing. Asking for
    // exactly one row also catches a chestId that is there twice.
    for (const char* chest : {"0",  "1",  "2",  "3",  "4",  "5",  "6",  "7",  "16", "17", "18",
                              "19", "21", "34", "35", "36", "37", "38", "39", "68", "74"})
        EXPECT_EQ(
            column(std::string("SELECT chestId FROM ChestInfo WHERE chestId = ") + chest).size(),
            1u)
            << "the code opens chest " << chest;
}

TEST_F(Tables, TheSeasonsMapHasAPlaceForEveryLevel)
{
    const engine::Json season = json("LevelActivity_SF2020.json")["levelActivityBasicInfo"];
    const int first = season["firstLevelIndex"].asInt();
    const int onAPage = season["countOfLevelsInSection"].asInt();
    // Counts the rows and is at the same time the offset of the level expected next. With a first
    // level of 1 the rows must read 1, 2, 3 and so on, without a gap or a repeat.
    int id = 0;
    for (const std::string& level :
         column("SELECT Level FROM LevelActivityLevel_SF2020 ORDER BY ID"))
        EXPECT_EQ(std::stoi(level), first + id++);
    EXPECT_GT(id, 0);
    // With ten places to a page, 30 levels would fill three pages, while 31 would leave nine
    // places empty on the fourth.
    EXPECT_EQ(id % onAPage, 0) << "the last page has empty places";
    // The join drops a level that has no user row with the same ID, so a smaller count shows that
    // one is lacking.
    EXPECT_EQ(database.execScalar("SELECT count(*) FROM UserLevelActivity_SF2020 JOIN "
                                  "LevelActivityLevel_SF2020 USING (ID)"),
              id);
    const engine::Json layouts = json("LevelActivityPositions.json")["levelActivityPositions"];
    EXPECT_GT(layouts.size(), 0u);
    for (const engine::Json& layout : layouts.elements())
        EXPECT_EQ(int(layout.size()), onAPage);
}

TEST_F(Tables, ChestsCanPayClothesOfEveryKind)
{
    // Counts the different qualities among the items with an UnlockType below 2, not the items: a
    // kind with a hundred of them in four qualities fails.
    for (const char* kind : {"Racket", "Head", "Shirt", "Pants", "Socks", "Shoes"})
        EXPECT_EQ(column(std::string("SELECT DISTINCT Quality FROM ") + kind +
                         "Info WHERE UnlockType < 2")
                      .size(),
                  5u)
            << kind;
}

TEST_F(Tables, EveryRankHasOpponents)
{
    // Starts below 0 so that a first rank at 0 cups passes. Each later rank must need more cups
    // than the one before, and a value still at -1 after the loop tells that the list was empty.
    int before = -1;
    const engine::Json config = json("easyConfigData.json");
    for (const engine::Json& rank : config["rankData"].elements()) {
        EXPECT_GT(rank["cupNum"].asInt(), before);
        before = rank["cupNum"].asInt();
        // The end is not part of the range: 100 to 120 means the IDs 100 to 119, so each of the
        // three tables must hold 20 rows there. One ID lacking in one table makes the count too
        // small.
        const int least = rank["AIRangeMin"].asInt(), end = rank["AIRangeMax"].asInt();
        ASSERT_GT(end, least);
        for (const char* table : {"AIDress", "AIProperty", "AIBehaviour_new"})
            EXPECT_EQ(database.execScalar("SELECT count(*) FROM " + std::string(table) +
                                          " WHERE ID >= " + std::to_string(least) + " AND ID < " +
                                          std::to_string(end)),
                      end - least);
        // These two opponents are named by a single ID instead of a range, so they are looked up
        // apart.
        for (const char* match : {"playOffAIM", "playOffAIF"})
            EXPECT_EQ(database.execScalar("SELECT count(*) FROM AIDress WHERE ID = " +
                                          std::to_string(rank[match]["dress"].asInt())),
                      1);
    }
    EXPECT_GE(before, 0) << "there are no ranks";
}

// See the notes in the tables: what a networked match relies on.
TEST_F(Tables, TheNetworkedReachIsWhole)
{
    // In SQL || joins texts, so this counts the different pairs of hitType and area.
    EXPECT_EQ(
        database.execScalar("SELECT count(DISTINCT hitType || area) FROM hitAreaRect_fixedPoint"),
        16);
    // Two rows set the bounds for all others: the start of low bad_back and the end of smash
    // perfect. A row that starts before the one or ends beyond the other, in x or y, is listed.
    EXPECT_THAT(
        column("SELECT a.hitType || a.area FROM hitAreaRect_fixedPoint a, "
               "hitAreaRect_fixedPoint low, hitAreaRect_fixedPoint high WHERE low.hitType = "
               "'low' AND low.area = 'bad_back' AND high.hitType = 'smash' AND high.area = "
               "'perfect' AND (a.start_x < low.start_x OR a.start_y < low.start_y OR a.end_x "
               "> high.end_x OR a.end_y > high.end_y)"),
        IsEmpty());
}

TEST_F(Tables, WhatLacksItsWordsIsToldWhenThePackageIsMade)
{
    // In a copy of file, from is replaced by to; told is what the packer must then say.
    struct Mistake {
        const char *file, *from, *to, *told;
    };
    const Mistake mistakes[] = {
        {"tables/items/Socks.table", "table SocksInfo", "table SockInfo", "\"table SocksInfo\""},
        {"tables/items/Socks.table", "en:name", "fr:name", "the texts have no ['fr']"},
        {"tables/items/Socks.table", "en:name", "english:note", "lacks the column \"en\""},
        {"tables/items/Socks.table", "White Socks", "\"\"", "\"Basic\" has no name in \"en\""},
        {"tables/items/Socks.table", "look:note", "look:text", "nothing reads the column \"look\""},
        {"texts/shop.table", "en:text", "fr:text", "other languages: ['en', 'fr']"},
    };
    // The mistakes go into a copy, so the real tables stay as they are. The space in the name is
    // why the shell command puts the path in quotes.
    const std::filesystem::path root = testing::TempDir() + "mistaken package";
    for (const auto& [file, from, to, told] : mistakes) {
        SCOPED_TRACE(std::string(file) + ": " + to);
        // Each mistake gets a fresh copy, so only one is in it at a time. An interrupted run may
        // also have left the folder behind, and copying onto files that exist would throw.
        std::filesystem::remove_all(root);
        std::filesystem::create_directory(root);
        for (const std::string folder : {"tables", "texts"})
            std::filesystem::copy(SOURCE_DIR "/package/" + folder, root / folder,
                                  std::filesystem::copy_options::recursive);
        std::string text = engine::files().readText(root / file);
        // Fatal, because replace throws when given npos. It also tells when a table has been
        // reworded and the row above no longer fits it. Only the first place found is changed.
        ASSERT_NE(text.find(from), text.npos);
        text.replace(text.find(from), std::string(from).size(), to);
        std::ofstream(root / file) << text;
        // The command changes into the copy, so that the relative names tables and texts mean the
        // spoilt ones, and the errors land in said beside them.
        const std::string command = "cd '" + root.string() +
                                    "' && python3 " SOURCE_DIR
                                    "/tools/tables/pack.py tables texts made 1 2> said";
        EXPECT_NE(std::system(command.c_str()), 0);
        // The exit status alone could come from some other failure, so the message has to name
        // this mistake.
        EXPECT_THAT(engine::files().readText(root / "said"), testing::HasSubstr(told));
    }
    std::filesystem::remove_all(root);
}
