// Writes the strokes of a match between two phones, so that a match never has to search for one.
//
//   balltrace BallTraceDataFixedPoint.json

#include "tools/balltrace/FlightTable.h"

#include <cstdio>
#include <fstream>
#include <string>

namespace {

std::string write(const FixedPoint_Vec2& point)
{
    return "{\"x\":" + std::to_string(point.x) + ",\"y\":" + std::to_string(point.y) + "}";
}

} // namespace

// Ends with 2 when called wrongly, with 1 when the file can't be written and otherwise with 0.
int main(int count, char** arguments)
{
    if (count != 2) {
        std::fprintf(stderr, "usage: balltrace BallTraceDataFixedPoint.json\n");
        return 2;
    }
    std::string json;
    for (const auto& line : makeFlightTable()) {
        // json is empty only before the first height, so this opens the outer array once and then
        // separates. A height without launches still gives [], which keeps the later ones at their
        // index.
        json += json.empty() ? "[" : ",";
        std::string entries;
        for (const auto& [distance, launch] : line)
            entries += (entries.empty() ? "{\"dis\":" : ",{\"dis\":") + std::to_string(distance) +
                       ",\"impusle\":" + write(launch.impulse) + ",\"net1\":" + write(launch.net1) +
                       ",\"net2\":" + write(launch.net2) + "}";
        json += "[" + entries + "]";
    }
    json += "]";
    std::ofstream out(arguments[1]);
    out << json;
    // Closed before the check, so that a failure while writing out the buffer is noticed too.
    out.close();
    if (!out) {
        std::fprintf(stderr, "%s: can't be written\n", arguments[1]);
        return 1;
    }
}
