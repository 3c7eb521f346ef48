#pragma once

#include "tools/balltrace/FlightTable.h"

#include <fstream>
#include <sstream>
#include <string>

// The rules as a phone has them, from the table that its database is made of.
inline const VersusRules& getTestRules()
{
    static const VersusRules rules = [] {
        VersusRules made;
        made.lines = makeFlightTable();
        std::ifstream table(AREAS);
        std::size_t row = 0;
        for (std::string line; std::getline(table, line);) {
            std::istringstream words(line);
            std::string height, quality;
            std::int64_t fromX = 0, toX = 0, fromY = 0, toY = 0, speed = 0;
            if (words >> height >> quality >> fromX >> toX >> fromY >> toY >> speed)
                made.areas.at(row++) = {{{toFixed(fromX), toFixed(fromY)},
                                         {toFixed(toX - fromX), toFixed(toY - fromY)}},
                                        {toFixed(speed)}};
        }
        return made;
    }();
    return rules;
}
