#pragma once

#include "Classes/Versus/Rules/VersusRules.h"

// Tries out launches from each height at which a shuttle is met, weak ones first, and keeps those
// that cross the net, by the distance they fly.
decltype(VersusRules::lines) makeFlightTable();
