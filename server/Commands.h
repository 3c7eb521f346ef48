#pragma once

#include "server/Database.h"

#include <cstdint>
#include <random>
#include <span>
#include <string>

namespace server {

// What the player sees of a refusal hangs on its number. `refused` shows nothing; those from
// `checksum` on, but for `chestSlotsFull` and `databaseBusy`, lead to the login screen, so they
// are for a client and a server that disagree.
enum Code {
    done = 0,
    checksum = 98,
    alreadyBound = 99,
    refused = 100,
    badData = 101,
    noAccount = 104,
    tooFewDiamonds = 201,
    tooFewTickets = 202,
    levelTooLow = 203,
    tooFewCoins = 204,
    tooFewPieces = 205,
    slotLocked = 301,
    slotEmpty = 303,
    slotOpenAlready = 304,
    chestSlotsFull = 305,
    noSuchChest = 306,
    databaseBusy = 402,
};

// Thrown by a command: nothing of its message is done.
struct Refusal {
    Code code;
};

// What a command works on: one account, inside the message's transaction.
struct Call {
    Database& database;
    int account;
    std::int64_t now;
    std::mt19937& luck;
    bool development;
};

struct Command {
    const char* number;
    // Gives the reply's "data".
    Json (*run)(Call& call, const Json& data);
    // Done twice it would grant twice, so that it needs a message id.
    bool grants = false;
};

// Null when there is no such command.
const Command* findCommand(const std::string& number);

// One family a file.
std::span<const Command> playerCommands();
std::span<const Command> valueCommands();
std::span<const Command> itemCommands();
std::span<const Command> chestCommands();
std::span<const Command> talentCommands();
std::span<const Command> progressCommands();
std::span<const Command> cupCommands();
std::span<const Command> designCommands();
std::span<const Command> oldSaveCommands();

// Whether the request notes that something paid in the store has arrived.
bool delivers(const std::string& number, const Json& data);

// The usual reply.
Json status(bool good = true);

// Members of a request. One that is missing, of another kind or outside the range refuses it.
int number(const Json& value, int least, int most);
// Clients write truths as 1 and 0 or as true and false.
bool truth(const Json& value);
std::string text(const Json& value, std::size_t longest);

} // namespace server
