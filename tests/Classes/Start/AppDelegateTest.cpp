#include "Classes/Start/AppDelegate.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

struct ScreenCase {
    engine::Size frame, design;
    float scale;
};

const ScreenCase screenCases[] = {
    {{2048, 1080}, {1213.63f, 640}, 1},
    {{1920, 1080}, {1136, 639}, 1},
    {{1024, 768}, {1136, 852}, 1.33125f},
    {{1800, 1000}, {1136, 631.11f}, 1},
};

TEST(AppDelegate, laysTheGameOutForTheScreen)
{
    const TemporaryFolder folder;
    engine::files().setWritableFolder(folder.path);
    for (const ScreenCase& c : screenCases) {
        engine::Director::get().setView(engine::View::createOffscreen(c.frame, false));
        AppDelegate game;
        ASSERT_TRUE(game.launched());
        EXPECT_NEAR(m_screenSize.width, c.design.width, 0.01f) << c.frame.width;
        EXPECT_NEAR(m_screenSize.height, c.design.height, 0.01f) << c.frame.width;
        EXPECT_NEAR(scaleFactor, c.scale, 0.0001f) << c.frame.width;
        engine::Director::get().shutDown();
    }
    engine::closePreferences();
}

// Some hosts end the process in the middle of the start, without a goodbye.
TEST(AppDelegate, outlivesTheEndOfTheProcess)
{
    const TemporaryFolder folder;
    for (int moment = 0; moment < 8; ++moment) {
        const pid_t child = fork();
        if (child == 0) {
            engine::files().reset();
            engine::files().setPackageRoot(PACKAGE_DIR);
            engine::files().setWritableFolder(folder.path);
            engine::playNoSound();
            engine::Director::get().setView(engine::View::createOffscreen({640, 360}, false));
            static auto* game = new AppDelegate;
            if (!game->launched())
                _exit(1);
            CommonUtils::loadWelcomeScene_BetaVersion_async();
            for (int frame = 0; frame < moment * 5; ++frame) {
                engine::Director::get().turn(1 / 60.0f);
                std::this_thread::sleep_for(std::chrono::milliseconds(5));
            }
            std::exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << "after moment " << moment;
    }
}

TEST(AppDelegate, countsAPageAsFollowedAfterLongEnough)
{
    for (const int away : {5, 6, -6}) {
        int calls = 0;
        ADSdk::getInstance().m_followCallBack = [&](bool followed) { calls += followed; };
        engine::setWallClock(1e9);
        AppDelegate game;
        game.enteredBackground();
        engine::advanceWallClock(away);
        game.enteringForeground();
        EXPECT_EQ(calls, away != 5) << away;
    }
    engine::useSystemWallClock();
    ADSdk::destroyInstance();
}

} // namespace
