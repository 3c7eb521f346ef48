#include "Classes/DataStore/PhoneRecords.h"

#include "tests/Classes/AccountData.h"

using engine::preferences;

namespace {

struct SharedPhone : AccountData {
    struct Records {
        std::string task, onceTask;
        int points, wins;
        bool operator==(const Records&) const = default;
    };
    static std::string row(const std::string& table)
    {
        return data()
            .getQuery("SELECT TaskId || ' ' || CountProgress || ' ' || CompletedTime FROM " +
                      table + " WHERE ID = 1;")
            .getStringField(0);
    }
    static Records look()
    {
        return {row("UserTaskInfo"), row("UserTaskInfo_OnceDomestic"),
                preferences().getInt("DailyTaskRewardPoints"),
                preferences().getInt("continueWinV3X")};
    }
    static void earn(int amount)
    {
        for (const char* table : {"UserTaskInfo", "UserTaskInfo_OnceDomestic"})
            data().execDML(std::string("UPDATE ") + table + " SET TaskId = 201, CountProgress = " +
                           std::to_string(amount) + " WHERE ID = 1;");
        preferences().setInt("DailyTaskRewardPoints", amount);
        preferences().setInt("continueWinV3X", amount);
    }
};

TEST_F(SharedPhone, KeepsApartWhatEachPlayerEarns)
{
    engine::files().setSearchPaths({"ResourcesV300"});
    const Records newcomers = look();
    earn(5); // in a version that didn't tell accounts apart
    const Records anna = look();
    ASSERT_TRUE(PhoneRecords::useThoseOf(1));
    EXPECT_EQ(look(), anna);
    ASSERT_TRUE(PhoneRecords::useThoseOf(2));
    EXPECT_EQ(look(), newcomers);
    earn(2);
    const Records ben = look();
    ASSERT_TRUE(PhoneRecords::useThoseOf(1));
    EXPECT_EQ(look(), anna);

    // The game ends when one of the two stores is written.
    preferences().flush();
    const std::string path = preferences().path(), before = engine::files().readBytes(path).value();
    ASSERT_TRUE(PhoneRecords::useThoseOf(2));
    engine::closePreferences();
    engine::files().write(path, before);
    ASSERT_TRUE(PhoneRecords::useThoseOf(2));
    EXPECT_EQ(look(), ben);
    ASSERT_TRUE(PhoneRecords::useThoseOf(1));
    EXPECT_EQ(look(), anna);
}

} // namespace
