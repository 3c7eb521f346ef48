#pragma once

#include "Classes/Match/Simulation/MatchTypes.h"
#include "engine/base/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Button;
class Layer;
class Node;
class Scene;
class Sprite;
} // namespace engine

// Small things that many screens need.

std::string getNumString(int number);
// 0 for a text that is no number.
std::int64_t stringToLL(const std::string& text);
// Every piece, empty ones and the last one, too.
std::vector<std::string> split(const std::string& text, const std::string& separator);
std::string WStrToUTF8(std::wstring_view text);

// For the statistics; "" for an act that they don't count.
std::string getActTyepString(ActType act);

// Times are texts of seconds since 1970, as the server keeps them; days are the player's own.
std::string getDayString(); // now
bool isSameDay(const std::string& a, const std::string& b);
// Whether the second is on the day after the first.
bool isNextDay(const std::string& first, const std::string& second);
// Whether a new day begins.
// A clock that is set back over midnight begins none. A `begun` further ahead is a wrong clock's,
// and nobody waits for it.
bool beginsDay(const std::string& begun, const std::string& now);
// Whether a Monday began between them.
bool isNextWeek(const std::string& first, const std::string& second);
// When the player's day began in which that time lies; both in seconds since 1970.
std::int64_t midnightBefore(std::int64_t time);

// The same seed always gives the same order.
void getRandomArray(std::vector<int>& values, int seed);

// Nodes: in Scenes/Common/NodeTools.cpp
engine::Scene* createScene(engine::Layer* layer);
void enableButtonScaleAct(engine::Button* button, float scale);
// A picture of the node as it looks now.
engine::Sprite* getBlurNode(engine::Node* node, engine::Size size);
