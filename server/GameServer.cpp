#include "server/GameServer.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"
#include "server/Faults.h"
#include "server/Http.h"
#include "server/Rescue.h"

#include <condition_variable>
#include <fstream>

using namespace server;

namespace {

// More than any test asks for; a long game must not fill the memory.
constexpr std::size_t rememberedCommands = 2000, longestRemembered = 10'000;

std::string designData(const GameServer::Options& options)
{
    return options.designData.empty() ? engine::files().fullPath("ResourcesV300/razoruvor.ur")
                                      : options.designData;
}

// Brings what was written from SQLite's log into its file. On a thread of its own, as the disk may
// take long and thousands of players would wait.
std::jthread emptyLog(Database& players, const std::string& path, const std::string& designPath)
{
    // Theirs only has to begin the log anew at times.
    players.run("PRAGMA wal_autocheckpoint = 20000");
    // Opened before anybody plays, as that writes: players would be told that the file is busy.
    auto own = std::make_unique<Database>(path, designPath);
    return std::jthread([database = std::move(own)](const std::stop_token& end) {
        constexpr std::chrono::milliseconds usual(100), afterError(5000);
        std::mutex mutex;
        std::unique_lock lock(mutex);
        std::condition_variable_any clock;
        auto pause = usual;
        while (!clock.wait_for(lock, end, pause, [&end] { return end.stop_requested(); })) {
            try {
                database->run("PRAGMA main.wal_checkpoint");
                pause = usual;
            } catch (const DatabaseError& error) {
                // A disk that is full has room again one day.
                engine::log("server: %s", error.what());
                pause = afterError;
            }
        }
    });
}

Sessions::Settings settings(const GameServer::Options& options)
{
    auto texts = engine::readTexts("ResourcesV300/settings.xml");
    const auto newPlayer =
        engine::Json::parse(options.newPlayer.empty() ? "{}" : options.newPlayer);
    if (!newPlayer)
        throw std::runtime_error("a new player can't be " + options.newPlayer);
    return {{texts["messageSalt1"], texts["messageSalt2"]},
            options.country,
            options.development,
            *newPlayer};
}

} // namespace

struct GameServer::Parts {
    explicit Parts(const Options& options)
        : country(options.country),
          damaged(rescueAccounts(options.dataFolder + "/server.db", designData(options))),
          database(options.dataFolder + "/server.db", designData(options)),
          logEmptier(options.everybody ? emptyLog(database, options.dataFolder + "/server.db",
                                                  designData(options))
                                       : std::jthread()),
          sessions(database, settings(options)),
          network(options.port, options.everybody,
                  {[this](Line& line, const std::string& text) { clientOf(line).received(text); },
                   [this](Line& line, std::string_view begin) {
                       return sessions.isUpload(clientOf(line), begin);
                   },
                   [this](Line& line) { forget(line); },
                   [this](const HttpQuestion& question) { return answer(question); },
                   [this] { sessions.answer(); }})
    {
        if (options.seed)
            sessions.luck.seed(*options.seed);
        readFaults(options.faultsFile);
        sessions.instead = [this](const std::string& command) { return faults.instead(command); };
        // Only tests ask what came.
        if (options.everybody)
            return;
        sessions.heard = [this](const std::string& command, const std::string&, const Json& data) {
            std::string text = data.write();
            if (text.size() > longestRemembered)
                return;
            commands.emplace_back(command, std::move(text));
            if (commands.size() > rememberedCommands)
                commands.pop_front();
        };
    }

    FaultyClient& clientOf(Line& line)
    {
        auto& client = clients[&line];
        if (!client)
            client = std::make_shared<FaultyClient>(line, faults, network, sessions);
        return *client;
    }
    void forget(Line& line)
    {
        const auto client = clients.find(&line);
        if (client == clients.end())
            return;
        sessions.closed(*client->second);
        clients.erase(client);
    }

    HttpAnswer answer(const HttpQuestion& question)
    {
        // What it keeps must not hang on what players do meanwhile.
        sessions.answer();
        const HttpAnswer answer = answerHttp(question, database, country, network.port());
        return question.service == addressService ? faults.change(answer) : answer;
    }

    void readFaults(const std::string& path)
    {
        std::ifstream lines(path);
        if (!path.empty() && !lines)
            throw std::runtime_error(path + " can't be read");
        std::string line;
        for (int number = 1; std::getline(lines, line); ++number)
            if (!faults.add(line))
                throw std::runtime_error(path + ":" + std::to_string(number) + ": no such fault");
    }

    const std::string country, damaged;
    Faults faults;
    std::map<Line*, std::shared_ptr<FaultyClient>> clients;
    std::deque<std::pair<std::string, std::string>> commands;
    Database database;
    std::jthread logEmptier;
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
    } catch (const std::runtime_error& error) {
        engine::log("server: can't start: %s", error.what());
    }
}

GameServer::~GameServer() = default;

bool GameServer::isRunning() const
{
    return parts != nullptr;
}

std::string GameServer::damagedFile() const
{
    return parts ? parts->damaged : "";
}

std::string GameServer::onlyDevice()
{
    return parts->network.run([this] {
        const Json::Array devices =
            parts->database.rows("SELECT DISTINCT holder FROM account WHERE holder IS NOT NULL");
        const std::string device = devices.size() == 1 ? devices[0]["holder"].asString() : "";
        return device.substr(0, device.find('|'));
    });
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

bool GameServer::addFault(const std::string& rule)
{
    return parts->network.run([&] { return parts->faults.add(rule); });
}

void GameServer::clearFaults()
{
    parts->network.run([this] {
        parts->faults.clear();
        parts->sessions.clockError = 0;
    });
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
