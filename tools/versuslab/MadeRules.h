#pragma once

#include "tools/balltrace/FlightTable.h"

#include <fstream>
#include <sstream>
#include <string>

// The rules that a phone finds in its package, from what the package is made of: the table of hit
// areas, and the flights.
inline VersusRules makeVersusRules(const std::string& areaTable)
{
    VersusRules made;
    made.lines = makeFlightTable();
    std::ifstream table(areaTable);
    std::size_t row = 0;
    for (std::string line; std::getline(table, line);) {
        std::istringstream words(line);
        std::string height, quality;
        std::int64_t fromX = 0, toX = 0, fromY = 0, toY = 0;
        double speed = 0;
        if (words >> height >> quality >> fromX >> toX >> fromY >> toY >> speed)
            made.areas.at(row++) = {
                {{toFixed(fromX), toFixed(fromY)}, {toFixed(toX - fromX), toFixed(toY - fromY)}},
                {static_cast<std::int64_t>(speed * 65536)}};
    }
    return made;
}
