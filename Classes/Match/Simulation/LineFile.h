#pragma once

#include <map>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/data/Json.h"

// A file of measured strokes, such as "gameData.json": an array of lines, each an array of points.

// How the shuttle is struck to fly some distance, and between which places it is above the net.
struct LineProperty {
    engine::Vec2 impulse, net1, net2;
};
// By distance.
using Line = std::map<float, LineProperty>;

// Adds the points of a line. Of two that fly as far, the first one counts. False when there is no
// such line, or one of its points is none.
bool getLineData(const engine::Json& document, int line, Line& points);
// Adds a line at the document's end. Of distances and places only whole numbers stay.
void setLineData(engine::Json& document, const Line& points);

// Files in the writable folder; false when that can't be.
bool createFile(const std::string& name);
bool readJsonFromeFile(engine::Json& document, const std::string& name);
bool writeJsonFile(const engine::Json& document, const std::string& name);
