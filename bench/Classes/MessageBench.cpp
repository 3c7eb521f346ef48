#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"
#include "engine/base/MainThread.h"
#include "engine/files/Files.h"
#include "engine/net/WebSocket.h"
#include "server/GameServer.h"
#include "tests/engine/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <thread>

using namespace engine;

namespace {

void waitFor(const bool& done)
{
    while (!done) {
        mainThread().runWaiting();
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
    HttpDataManager::setCidAndAccount(HttpUserInfo::weChat, "somebody");
    WWebSocketUtils::connectWithIpAndPort(server.address(), [&](bool) {
        UserLoginUtils_common::login(HttpDataManager::getHttpUserInfoModel(), LoginType::login,
                                     [&] { in = true; }, {});
    });
    waitFor(in);
    for (auto _ : state) {
        bool answered = false;
        SocketSendMsgUtils_abstract::tell("206", "coins", Json::object().append("CoinsNum", 1),
                                          [&](bool success) {
                                              answered = true;
                                              if (!success)
                                                  state.SkipWithError("refused");
                                          });
        waitFor(answered);
    }
    WWebSocketUtils::cleanSomeDataWhenRelogin();
    HttpDataManager::resetWhenSwitchAccount();
    closeWebSockets();
}
BENCHMARK(MessageThereAndBack)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
