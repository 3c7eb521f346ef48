/*
 * Checks that the rules are loaded from the package alone and only when complete. The fixture
 * points the global file service at the package and a temporary writable folder. One test compares
 * digests with rules made from the source table, the other fills an empty package piece by piece.
 */
#include "Classes/Versus/VersusData.h"

#include "engine/data/CppSQLite3.h"
#include "engine/files/Files.h"
#include "tests/engine/TemporaryFolder.h"
#include "tools/versuslab/MadeRules.h"

#include <gtest/gtest.h>

namespace {

struct VersusData : testing::Test {
    TemporaryFolder writable, package;

    VersusData()
    {
        engine::files().reset();
        engine::files().setPackageRoot(PACKAGE_DIR);
        engine::files().setSearchPaths({"ResourcesV300"});
        engine::files().setWritableFolder(writable.path);
    }
    // The file service outlives the test, so it must let go of the folders before they are
    // destroyed.
    ~VersusData() override { engine::files().reset(); }
};

TEST_F(VersusData, IsWhatThePackageWasMadeOfWhateverThePlayersCopyHolds)
{
    const std::string copy = writable.path + "netversusbadmintonV300.db";
    // Has the name of the package's database, so a loader that preferred the writable folder would
    // read this text instead.
    ASSERT_TRUE(engine::files().write(copy, "of an older game"));
    const auto rules = loadVersusRules();
    ASSERT_TRUE(rules);
    EXPECT_EQ(rules->getDigest(),
              makeVersusRules(SOURCE_DIR "/package/tables/hitareas_versus.table").getDigest());
}

TEST_F(VersusData, IsRefusedWhenAnythingIsMissing)
{
    constexpr const char* tables = "netversusbadmintonV300.db";
    constexpr const char* flights = "BallTraceDataFixedPoint.json";
    // Both paths are looked up now, because the next lines turn the file service to the empty
    // package.
    const std::string allTables = engine::files().fullPath(tables);
    const std::string allFlights = engine::files().fullPath(flights);
    engine::Files& files = engine::files();
    files.setSearchPaths({});
    files.setPackageRoot(package.path);
    EXPECT_FALSE(loadVersusRules());
    ASSERT_TRUE(files.copy(allTables, package.path + tables));
    EXPECT_FALSE(loadVersusRules());
    // Well-formed, but its lines hold no launches.
    ASSERT_TRUE(files.write(package.path + flights, "[[],[]]"));
    EXPECT_FALSE(loadVersusRules());
    ASSERT_TRUE(files.copy(allFlights, package.path + flights));
    // Shows that the package is complete here, so the refusal below comes from the deleted rows
    // alone.
    EXPECT_TRUE(loadVersusRules());

    engine::CppSQLite3DB db;
    ASSERT_TRUE(db.open(package.path + tables));
    db.execDML("delete from hitAreaRect_fixedPoint where hitType = 'smash' and area = 'good'");
    // Closed before loading, so that the loader opens the changed file afresh.
    db.close();
    EXPECT_FALSE(loadVersusRules());
}

} // namespace
