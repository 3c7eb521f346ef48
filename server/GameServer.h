#pragma once

#include "engine/data/Json.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// The game's server: keeps each player's account and answers the game's messages, on a thread of
// its own. Its clock is engine::secondsSince1970().
class GameServer {
public:
    struct Options {
        // Where the accounts are kept, in "server.db"
        std::string dataFolder = {};
        // The game's design database; "" for the one in the package.
        std::string designData = {};
        // 0 lets the system choose.
        int port = 0;
        // Other machines may play too.
        bool everybody = false;
        std::string country = "cn";
        // Players may start anew by the developer menu.
        bool development = false;
        // What a new player has beside the usual: what command 203 would store, the chests that he
        // won, how many levels of the season's map he has finished, and under "values" what 401
        // would store: {"Level":9,"chests":[0,3],"season":4}
        std::string newPlayer = {};
        // Rules for what goes wrong on purpose; see Faults.h.
        std::string faultsFile = {};
        // For the same new ids and chests each time
        std::optional<unsigned> seed = {};
    };
    explicit GameServer(const Options& options);
    // What has arrived is still done.
    ~GameServer();

    // False, with a line in the log, when it could not start.
    bool isRunning() const;
    int port() const;
    // For the setting "serverHost": 127.0.0.1:PORT
    std::string address() const;

    // For tests, from any thread.

    // Lets go wrong what Faults.h describes, from now on. False for a rule that makes no sense.
    bool addFault(const std::string& rule);
    // Has the command answered with this "data" instead of done.
    bool answer(const std::string& command, const std::string& data)
    {
        return addFault(command + " answer " + data);
    }
    void clearFaults();

    // Runs a command as if that player had sent it; "code" and "data" of the reply. So 204 reads
    // his record, 203 sets it, 406 and 401 read and set his values.
    engine::Json run(int account, const std::string& command, const engine::Json& data = {});
    std::vector<int> accounts();
    // The id of the next new player
    void setNextAccount(int id);
    // What chests hold from now on
    void setLuck(unsigned seed);
    // The "data" of each such command that came, also inside batches
    std::vector<std::string> asked(const std::string& command);

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};
