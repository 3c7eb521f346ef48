#pragma once

#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "server/GameServer.h"
#include "tests/engine/TemporaryFolder.h"
#include "tests/server/Player.h"

#include <gtest/gtest.h>

namespace engine {
inline void PrintTo(const Json& json, std::ostream* stream)
{
    *stream << json.write();
}
} // namespace engine

// A server of its own for each test, at a time that stands still.
class OnServer : public testing::Test {
protected:
    OnServer()
    {
        engine::files().setPackageRoot(PACKAGE_DIR);
        engine::setWallClock(1'700'000'000);
        start();
    }
    ~OnServer() override
    {
        server.reset();
        engine::useSystemWallClock();
    }

    void start()
    {
        server.reset();
        server = std::make_unique<GameServer>(GameServer::Options{.dataFolder = folder.path});
        ASSERT_TRUE(server->isRunning());
    }

    static engine::Json json(const std::string& text)
    {
        const auto parsed = engine::Json::parse(text);
        EXPECT_TRUE(parsed) << text;
        return parsed ? *parsed : engine::Json();
    }

    TemporaryFolder folder;
    std::unique_ptr<GameServer> server;
};
