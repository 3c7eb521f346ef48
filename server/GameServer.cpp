#include "server/GameServer.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"
#include "server/Http.h"

using namespace server;

namespace {

// More than any test asks for; a long game must not fill the memory.
constexpr std::size_t rememberedCommands = 2000, longestRemembered = 10'000;

std::string designData(const GameServer::Options& options)
{
    return options.designData.empty() ? engine::files().fullPath("ResourcesV300/razoruvor.ur")
                                      : options.designData;
}

Sessions::Settings settings(const GameServer::Options& options)
{
    auto texts = engine::readTexts("ResourcesV300/settings.xml");
    return {{texts["messageSalt1"], texts["messageSalt2"]}, options.country, options.development};
}

} // namespace

struct GameServer::Parts {
    explicit Parts(const Options& options)
        : country(options.country),
          database(options.dataFolder + "/server.db", designData(options)),
          sessions(database, settings(options)),
          network(
              options.port, options.everybody,
              {[this](Client& client, const std::string& text) { sessions.received(client, text); },
               [this](Client& client) { sessions.closed(client); },
               [this](const HttpQuestion& question) {
                   return answerHttp(question, database, country, network.port());
               }})
    {
        sessions.heard = [this](const std::string& command, const std::string&, const Json& data) {
            std::string text = data.write();
            if (text.size() > longestRemembered)
                return;
            commands.emplace_back(command, std::move(text));
            if (commands.size() > rememberedCommands)
                commands.pop_front();
        };
    }

    const std::string country;
    std::deque<std::pair<std::string, std::string>> commands;
    Database database;
    Sessions sessions;
    // Last, as its thread uses the others.
    Network network;
};

GameServer::GameServer(const Options& options)
{
    try {
        parts = std::make_unique<Parts>(options);
        if (parts->network.port() == 0)
            parts.reset();
    } catch (const DatabaseError& error) {
        engine::log("server: can't start: %s", error.what());
    }
}

GameServer::~GameServer() = default;

bool GameServer::isRunning() const
{
    return parts != nullptr;
}

int GameServer::port() const
{
    return parts ? parts->network.port() : 0;
}

std::string GameServer::address() const
{
    return "127.0.0.1:" + std::to_string(port());
}

Json GameServer::run(int account, const std::string& command, const Json& data)
{
    return parts->network.run([&] { return parts->sessions.run(account, command, data); });
}

std::vector<int> GameServer::accounts()
{
    return parts->network.run([this] {
        std::vector<int> ids;
        for (const Json& row : parts->database.rows("SELECT id FROM account ORDER BY created, id"))
            ids.push_back(row["id"].asInt());
        return ids;
    });
}

void GameServer::setNextAccount(int id)
{
    parts->network.run([&] { parts->sessions.nextAccount = id; });
}

void GameServer::setLuck(unsigned seed)
{
    parts->network.run([&] { parts->sessions.luck.seed(seed); });
}

std::vector<std::string> GameServer::asked(const std::string& command)
{
    return parts->network.run([&] {
        std::vector<std::string> found;
        for (const auto& [number, data] : parts->commands)
            if (number == command)
                found.push_back(data);
        return found;
    });
}
