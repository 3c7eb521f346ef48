#pragma once

#include "package/tables/items/Kinds.h"
#include "server/Commands.h"

namespace server {

constexpr int mostMoney = 2'000'000'000;

// A player of the design tables' row, with all that a new one has.
void createAccount(Call& call, int cid, const std::string& key);
// What the design tables have had since the account last came, as a new player has it.
void addNewRows(Call& call);
// Back to a new player, with the same id.
void resetAccount(Call& call);

// The records of a login's reply.
Json basicUserInfo(Call& call);
Json chestSlots(Call& call);

// A change of coins, diamonds, tickets or pieces, by their names in the account. A price that is
// too high refuses the message, and riches end somewhere.
void addMoney(Call& call, const std::string& balance, std::int64_t change);

// The item is the player's from now on. Long-term tasks count new ones.
void own(Call& call, int kind, int id);
// One item of a kind is in use at any time; without another choice it is the first.
void keepOneInUse(Call& call, int kind);

// A save from before there was a server is taken once.
bool waitsForOldSave(Call& call);

// Long-term tasks: what the player has done counts until the last level is finished.
void countTask(Call& call, int type, int count);

// The key/value store; `otherwise` for a name without a value.
Json value(Call& call, const std::string& name, const Json& otherwise);
void setValue(Call& call, const std::string& name, const Json& value);

} // namespace server
