#pragma once

#include "Classes/Match/MatchData.h"

namespace engine {
class CppSQLite3DB;
}

// The design tables of the match, as the match wants them. Missing rows and columns read as 0.

// The reach for a player's level.
HitAreas readHitAreas(engine::CppSQLite3DB& database, int playerLevel);
// The player before talents and clothes.
Participant readPlayer(engine::CppSQLite3DB& database);
// The row of that number in both tables of computer opponents.
Participant readOpponent(engine::CppSQLite3DB& database, int id);
// The fatigue limits and the reach; the distances come from the tuning file.
MatchTables readMatchTables(engine::CppSQLite3DB& database, int playerLevel);
