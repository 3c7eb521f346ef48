#pragma once

#include "Classes/Versus/Rules/VersusRules.h"

#include <memory>

// What a match between two phones reads, from the package: never from the player's database, which
// the server may change, or two phones would play two matches. Called when a match starts. Null,
// with a line in the log, when anything is missing: no match may begin then.
std::shared_ptr<const VersusRules> loadVersusRules();
