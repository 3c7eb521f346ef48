#include "Classes/Developer/Data/CppCSV.h"
#include "Classes/Developer/Data/CsvToXml.h"
#include "engine/files/PropertyList.h"
#include "tests/Classes/GameData.h"

namespace {

using DataTools = GameData;

std::string own(const std::string& name)
{
    return engine::files().writableFolder() + name;
}

TEST_F(DataTools, ATableKeepsItsCellsAndLosesAnUnfinishedLine)
{
    engine::files().write(own("a.csv"), "1,12px,,2.5\nlast\nunfinished");
    CppCSV table("a.csv");
    int whole = 7;
    float real = 0;
    EXPECT_TRUE(table.GetIntValue(0, 1, whole));
    EXPECT_EQ(whole, 12);
    EXPECT_TRUE(table.GetFloatValue(0, 2, real)); // the empty cell is left out
    EXPECT_EQ(real, 2.5f);
    EXPECT_FALSE(table.GetIntValue(2, 0, whole));
    EXPECT_EQ(whole, 12);
    EXPECT_TRUE(table.SaveCSV("b.csv"));
    EXPECT_EQ(engine::files().readText(own("b.csv")), "1,12px,2.5,\nlast,\n");
    EXPECT_FALSE(table.LoadCSV("none.csv"));
}

TEST_F(DataTools, TheGameReadsTheDictionariesThatAreMade)
{
    engine::files().write(own("language_fr.csv"), "id\nTom & Jo\n\n<3\n");
    EXPECT_EQ(CsvToXml::hanelAllLanuguae(), 1); // nobody sent the others
    auto texts = engine::readTexts(own("ResourcesV300/language_fr.xml"));
    EXPECT_EQ(texts["1"], "Tom & Jo");
    EXPECT_EQ(texts["2"], "");
    EXPECT_EQ(texts["3"], "<3");
    EXPECT_EQ(texts.size(), 568u);

    engine::files().write(own("names.csv"), "id\nOld Woody\n");
    EXPECT_TRUE(CsvToXml::handelEquipNameFile("names", 1));
    texts = engine::readTexts(own("ResourcesV300/names.xml"));
    EXPECT_EQ(texts, (std::map<std::string, std::string>{{"RacketWoody", "Old Woody"}}));
}

} // namespace
