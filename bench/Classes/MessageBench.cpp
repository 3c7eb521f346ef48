/*
 * Times one message's round trip through the client's own classes and a GameServer started in the
 * same process. The function connects and logs in once off the clock. Each round then sends
 * command "206" and pumps the main thread until the callback has set its flag. The client's state
 * is shared by the whole process, so it is set up before the rounds and taken down after them.
 */
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"
#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/host/HostCalls.h"
#include "engine/net/WebSocket.h"
#include "server/GameServer.h"
#include "tests/engine/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <thread>

using namespace engine;

namespace {

// Returns when the flag turns true or after ten seconds, without telling which, so a caller who
// needs to know looks at the flag again.
void waitFor(const bool& done)
{
    const double end = monotonicSeconds() + 10;
    while (!done && monotonicSeconds() < end) {
        mainThread().runWaiting();
        drainAutoreleased();
        std::this_thread::yield();
    }
}

// From a request to its answer, through the server's database.
void MessageThereAndBack(benchmark::State& state)
{
    TemporaryFolder folder;
    files().setPackageRoot(PACKAGE_DIR);
    files().setWritableFolder(folder.path);
    GameServer server({.dataFolder = folder.path});
    bool in = false;
    auto phone = std::make_unique<StandInHost>();
    // The answer must be given before setHost, which takes the object over and leaves phone empty.
    phone->answer("getUniquePsuedoID", std::string("phone"));
    setHost(std::move(phone));
    WWebSocketUtils::connectWithIpAndPort(server.address(), [&](bool) {
        UserLoginUtils_common::login(HttpDataManager::getHttpUserInfoModel(), LoginType::login,
                                     [&] { in = true; }, {});
    });
    // This one wait covers both connecting and logging in, as only the login's callback sets the
    // flag.
    waitFor(in);
    if (!in)
        state.SkipWithError("no login");
    for (auto _ : state) {
        bool answered = false;
        SocketSendMsgUtils_abstract::tell("206", "coins", Json::object().append("CoinsNum", 1),
                                          [&](bool success) {
                                              // Set on a refusal too, so that the wait ends at
                                              // once and not after ten seconds.
                                              answered = true;
                                              if (!success)
                                                  state.SkipWithError("refused");
                                          });
        waitFor(answered);
    }
    // The client is closed while the server still runs: the server is a local, and ends only when
    // the function returns.
    WWebSocketUtils::cleanSomeDataWhenRelogin();
    HttpDataManager::resetWhenSwitchAccount();
    closeWebSockets();
    setHost(nullptr);
    closePreferences();
}
BENCHMARK(MessageThereAndBack)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
