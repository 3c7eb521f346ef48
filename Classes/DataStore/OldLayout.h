#pragma once

#include "Classes/DataStore/GameDataVersionController.h"

// Saves of version 212 and before kept the player in other tables than today's. Such a save is
// never changed: a new one is made beside it from the package and takes its place when it is whole.
namespace oldLayout {

// Whether the save has those tables; its noted version may be wrong.
bool isThere();
// Neither those tables nor today's.
bool isUnknown();

// Keeps copies of the save, the preferences and the strokes under names with the version. On
// success the save still has to be brought up to date like any other.
DataProblem migrate(int version);
// For a player whose save is gone, or was put aside because of its damage: the coins and tickets of
// that time lie in the preferences, and stay his.
DataProblem beginAnew(int version);
// What a game that was ended in the middle left behind.
void clearUp();

} // namespace oldLayout
