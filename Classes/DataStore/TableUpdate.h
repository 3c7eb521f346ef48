#pragma once

#include <string>

// Takes tables over into the open save from another database, which is attached to it under the
// name `source`. False: the database refused something, and the transaction around it is to end
// without a trace.
namespace tableUpdate {

// Whether a table holds what the player has; all others are design tables.
bool isPlayers(const std::string& table);

// Whether the source's design tables have all columns that the save's have, and rows where those
// have some.
bool fits(const std::string& source);

bool replaceTable(const std::string& source, const std::string& table);
bool replaceDesignTables(const std::string& source);
// The player's rows stay as they are.
bool addNewPlayersRows(const std::string& source);

} // namespace tableUpdate
