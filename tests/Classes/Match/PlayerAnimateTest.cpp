#include "Classes/Match/PlayerAnimate.h"

#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "engine/files/Files.h"
#include "engine/skeleton/Skeleton.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

using enum GameAnimationType;

namespace {

class PlayerAnimateTest : public testing::Test {
protected:
    void SetUp() override
    {
        engine::files().setPackageRoot(PACKAGE_DIR);
        engine::files().setSearchPaths({"ResourcesV300"});
        // The versus database copies itself there.
        engine::files().setWritableFolder(folder.path);
        auto& database = GameDbMgrNetVersus::getInstance();
        database.openDataBaseWithFullPath(":memory:");
        database.myExecDML(
            "create table animation (spineName text, typeID int, locked int);"
            "insert into animation values ('stand_Exhibition', 0, 0), ('wave', 1, 0),"
            " ('taunt', 4, 0), ('move', 11, 0), ('ready', 13, 0), ('high', 14, 0),"
            " ('won', 8, 0), ('lost', 99, 0)");
        PlayerAnimate::initAnimationData();
        figure = PlayerAnimate::create();
        ASSERT_TRUE(figure);
        // From here on only the test holds it.
        engine::drainAutoreleased();
    }
    void TearDown() override
    {
        figure.reset();
        engine::drainAutoreleased();
        GameDbMgrNetVersus::destroyInstance();
        engine::files().reset();
    }
    std::string shown() const { return figure->getSkeleton()->getState().getAnimation(); }
    void finishPass() { figure->getSkeleton()->advance(60); }

    TemporaryFolder folder;
    engine::Ptr<PlayerAnimate> figure;
};

TEST_F(PlayerAnimateTest, goesOnByItselfWhenAnAnimationEnds)
{
    const struct {
        GameAnimationType type, then;
        const char* shown;
    } cases[] = {
        {high, none, "high"}, // and stays in its last pose
        {bored, idle, "stand_Exhibition"},
        {reward, idle, "stand_Exhibition"},
        {matchWon, matchWon, "won"},
    };
    for (const auto& test : cases) {
        figure->displayAnimation(test.type, false);
        finishPass();
        EXPECT_EQ(figure->getCurrentType(), test.then);
        EXPECT_EQ(shown(), test.shown);
    }
}

TEST_F(PlayerAnimateTest, keepsWhatItShows)
{
    EXPECT_EQ(shown(), "stand_Exhibition");
    figure->displayAnimation(ready, true);
    figure->getSkeleton()->advance(0.1f);
    const float time = figure->getSkeleton()->getState().getTime();
    figure->displayAnimation(ready, false);
    EXPECT_EQ(figure->getSkeleton()->getState().getTime(), time);
    // No table has a row of this type.
    figure->displayAnimation(37, true);
    EXPECT_EQ(figure->getCurrentType(), ready);
    EXPECT_EQ(shown(), "ready");
}

TEST_F(PlayerAnimateTest, tellsItsOwnerBeforeItGoesOn)
{
    std::vector<GameAnimationType> ended;
    figure->setAnimationEndCallBack([&](GameAnimationType type) {
        ended.push_back(type);
        // The owner may let go of the figure here.
        figure.reset();
    });
    figure->displayAnimation(reward, false);
    engine::Skeleton* skeleton = figure->getSkeleton();
    skeleton->advance(60); // and the checks of the build see a figure that went too early
    EXPECT_EQ(ended, std::vector{reward});
}

} // namespace
