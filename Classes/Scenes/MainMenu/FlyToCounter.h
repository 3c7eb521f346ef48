#pragma once

#include "engine/base/Geometry.h"

#include <string>

// Something won flies from a place of the screen to its counter on the main menu, which then runs.
// The picture says what it is: "Icon-Golds.png", "diamondCOIN.png", "Ticket Icon.png" or
// "equipmentsCOIN.png". Where its counter doesn't show, nothing flies, and false comes back.
bool flyToCounter(const std::string& picture, engine::Vec2 from);
