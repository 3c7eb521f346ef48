/*
 * Converts between lines of measured strokes and their JSON form, and keeps such documents in the
 * writable folder. To build a file, start from an array, append lines with setLineData() and store
 * it with writeJsonFile(); readJsonFromeFile() and getLineData() go the opposite way. A line is
 * known only by its place in the array, so the order of adding matters.
 */
#include "Classes/Match/Simulation/LineFile.h"

#include <charconv>

#include "engine/files/Files.h"

namespace {

engine::Vec2 readPoint(const engine::Json& point)
{
    return {static_cast<float>(point["x"].asDouble()), static_cast<float>(point["y"].asDouble())};
}

// As short as the number can be written.
engine::Json real(float value)
{
    // Widening 0.1f directly would write 0.10000000149; going through its shortest text gives the
    // double 0.1.
    char text[32];
    const char* const end = std::to_chars(text, text + sizeof text, value).ptr;
    double written = 0;
    std::from_chars(text, end, written);
    return written;
}

template <class Write> engine::Json point(engine::Vec2 place, Write write)
{
    return engine::Json::object().append("x", write(place.x)).append("y", write(place.y));
}

engine::Json whole(float value)
{
    // The cast cuts towards zero: 12.9 becomes 12.
    return static_cast<int>(value);
}

} // namespace

bool getLineData(const engine::Json& document, int line, Line& points)
{
    if (!document[line].isArray())
        return false;
    for (const engine::Json& entry : document[line].elements()) {
        // Points read before a bad entry stay in the map, so after false the caller should drop
        // it.
        if (!entry["dis"].isNumber() || !entry["impusle"]["x"].isNumber())
            return false;
        points.emplace(static_cast<float>(entry["dis"].asInt()),
                       LineProperty{readPoint(entry["impusle"]), readPoint(entry["net1"]),
                                    readPoint(entry["net2"])});
    }
    return true;
}

void setLineData(engine::Json& document, const Line& points)
{
    engine::Json line = engine::Json::array();
    // The map is walked by rising distance, whatever the order of insertion.
    for (const auto& [distance, property] : points)
        line.add(engine::Json::object()
                     .append("dis", whole(distance))
                     .append("impusle", point(property.impulse, real))
                     .append("net1", point(property.net1, whole))
                     .append("net2", point(property.net2, whole)));
    document.add(std::move(line));
}

bool createFile(const std::string& name)
{
    return writeJsonFile(engine::Json::array(), name);
}

bool readJsonFromeFile(engine::Json& document, const std::string& name)
{
    auto read =
        engine::Json::parse(engine::files().readText(engine::files().writableFolder() + name));
    // On a failed parse the caller's document stays as it was.
    if (read)
        document = std::move(*read);
    return read.has_value();
}

bool writeJsonFile(const engine::Json& document, const std::string& name)
{
    return engine::files().write(engine::files().writableFolder() + name, document.write());
}
