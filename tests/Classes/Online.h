/*
 * Fixtures for tests that run the real screens against a game server started inside the test
 * process. Online fixes the wall clock, starts the server, logs in over the web socket and keeps
 * the player's id. A test then acts on the screen, lets game time run with pass(), and compares
 * what is shown with what onServer() reads from the server itself. What a request brings is to be
 * looked for only after a pass(). OnlineNode adds the player's stored data and puts one node at a
 * time on the screen.
 */
#pragma once

#include "Classes/Core/Global.h"
#include "Classes/Core/Settings.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Start/ResetDataUtils.h"
#include "engine/base/Clock.h"
#include "engine/net/OnTheWay.h"
#include "engine/net/WebSocket.h"
#include "server/GameServer.h"
#include "tests/Classes/Screens.h"

#include <optional>
#include <thread>

// The game's own screens, logged in on a server of the test's own. Time stands still but in pass().
struct Online : Screens {
    std::unique_ptr<GameServer> server;
    int player = 0;

    void SetUp() override
    {
        // Set before the base fixture and the server start, so that both begin at the same known
        // time.
        engine::setWallClock(1'700'000'000);
        Screens::SetUp();
        phone->answer("getUniquePsuedoID", std::string("phone"));
        phone->answer("isNetworkConnected", true);
        phone->answer("hasNetworkPermission", true);
        startServer();
        HttpDataManager::setHttpCallbackData({server->address(), "cn", 101});
        ASSERT_TRUE(logIn());
        player = HttpDataManager::getUniqueUserId();
    }
    void TearDown() override
    {
        // The client side is taken down first, so that its sockets are closed before the server
        // they talk to is destroyed.
        WWebSocketUtils::cleanSomeDataWhenRelogin();
        HttpDataManager::resetWhenSwitchAccount();
        NetTimerCenter::destroyInstance();
        engine::closeWebSockets();
        server.reset();
        Screens::TearDown();
        engine::useSystemWallClock();
    }

    // Again on the same port, with what it knew.
    void startServer()
    {
        const int port = server ? server->port() : 0;
        // The old server must be gone before the new one is built: make_unique would otherwise
        // construct it while the old one still holds the port and the data folder.
        server.reset();
        server = std::make_unique<GameServer>(
            GameServer::Options{.dataFolder = folder.path, .port = port});
        ASSERT_TRUE(server->isRunning());
    }
    bool logIn()
    {
        // Stays empty if no answer comes during the pass() below, and that counts as a failed
        // login.
        std::optional<bool> result;
        WWebSocketUtils::connectWithIpAndPort(HttpDataManager::getAdressString(), [&](bool open) {
            if (!open)
                result = false;
            else
                UserLoginUtils_common::login(
                    HttpDataManager::getHttpUserInfoModel(), LoginType::login,
                    [&] { result = true; }, [&](const std::string&) { result = false; });
        });
        pass(0.1f);
        return result.value_or(false);
    }
    // Game time, in which every answer that the server doesn't hold back has come.
    static void pass(float seconds)
    {
        // The number of messages given up on. If one reply is held back, onTheWay stays at 1;
        // after two real seconds lost becomes 1 too, and later frames no longer wait for it.
        static int lost = 0;
        // The comparison includes the end, so pass(0) still runs one frame.
        for (float done = 0; done <= seconds; done += 1 / 60.0f) {
            const double end = engine::monotonicSeconds() + 2;
            while (engine::onTheWay != lost) {
                if (engine::monotonicSeconds() > end)
                    lost = engine::onTheWay;
                std::this_thread::sleep_for(std::chrono::microseconds(50));
            }
            engine::advanceWallClock(1 / 60.0);
            engine::Director::get().turn(1 / 60.0f);
        }
    }
    engine::Json onServer(const std::string& command, const std::string& question = "{}")
    {
        // Runs the command in the server directly and not over the socket, so it tells what the
        // server holds even when the game doesn't know it yet. The question must be valid JSON.
        return server->run(player, command, *engine::Json::parse(question))["data"];
    }
    int coins() { return onServer("204")["CoinsNum"].asInt(); }
};

// With the player's data there, and one node on the screen.
struct OnlineNode : Online {
    void SetUp() override
    {
        Online::SetUp();
        Global::In().initPlayerData();
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        phone->answer("getSwitchCn", true);
        pass(0);
    }
    void TearDown() override
    {
        UserDefaultNetDataCenter::destroyInstance();
        Online::TearDown();
    }
    void show(engine::Node* node)
    {
        scene->removeAllChildren();
        scene->addChild(node);
        pass(0.5f);
    }
    bool shown(const char* name) { return find(name) && find(name)->isShown(); }
};
