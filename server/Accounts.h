#pragma once

#include "server/Commands.h"

namespace server {

// The clothes' kinds, by the numbers that chests know them by.
constexpr const char* itemKinds[] = {"Racket", "Head", "Shirt", "Pants", "Socks", "Shoes", "Skin"};
constexpr int skinKind = 6;

// A player of the design tables' row, with all that a new one has.
void createAccount(Call& call, int cid, const std::string& key);
// What the design tables have had since the account last came, as a new player has it.
void addNewRows(Call& call);
// Back to a new player, with the same id.
void resetAccount(Call& call);

// The records of a login's reply.
Json basicUserInfo(Call& call);
Json chestSlots(Call& call);

// The key/value store; `otherwise` for a name without a value.
Json value(Call& call, const std::string& name, const Json& otherwise);
void setValue(Call& call, const std::string& name, const Json& value);

} // namespace server
