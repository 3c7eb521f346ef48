#include "Classes/Versus/VersusData.h"

#include "engine/base/Log.h"
#include "engine/data/CppSQLite3.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"

#include <algorithm>
#include <cinttypes>
#include <string>

namespace {

const std::string database = "netversusbadmintonV300.db";
const std::string flightTable = "BallTraceDataFixedPoint.json";

// In the order of the numbers that stand for them
constexpr const char* heights[] = {"low", "middle", "high", "smash"};
constexpr const char* qualities[] = {"bad_back", "bad_front", "good", "perfect"};

// A database in the package may not be a file of its own, so it is read from a copy, which an
// update of the game renews.
bool openDatabase(engine::CppSQLite3DB& db)
{
    engine::Files& files = engine::files();
    const auto bytes = files.readBytes(database);
    if (!bytes)
        return false;
    const std::string copy = files.writableFolder() + database;
    if (files.readBytes(copy) != bytes && !files.write(copy, *bytes))
        return false;
    return db.openToRead(copy);
}

bool readAreas(VersusRules& rules)
{
    engine::CppSQLite3DB db;
    if (!openDatabase(db))
        return false;
    const auto indexOf = [](const auto& words, const std::string& word) {
        return std::find(std::begin(words), std::end(words), word) - std::begin(words);
    };
    std::array<bool, std::tuple_size_v<decltype(rules.areas)>> found{};
    for (auto row = db.execQuery("select * from hitAreaRect_fixedPoint"); !row.eof();
         row.nextRow()) {
        const auto height = indexOf(heights, row.getStringField("hitType"));
        const auto quality = indexOf(qualities, row.getStringField("area"));
        if (height == std::ssize(heights) || quality == std::ssize(qualities))
            continue;
        const auto number = [&](const char* column) { return row.getInt64Field(column); };
        const FixedPoint_Vec2 from{number("start_x"), number("start_y")};
        const FixedPoint_Vec2 size = FixedPoint_Vec2{number("end_x"), number("end_y")} - from;
        const auto index = static_cast<std::size_t>(4 * height + quality);
        rules.areas[index] = {{from, {size.x, size.y}},
                              {number("defaultSpeed"), number("superpositionSpeed"),
                               number("maxSpeed"), number("minSpeed")}};
        found[index] = true;
    }
    return std::find(found.begin(), found.end(), false) == found.end();
}

FixedPoint_Vec2 readPoint(const engine::Json& point)
{
    return {point["x"].asInt64(), point["y"].asInt64()};
}

bool readLines(VersusRules& rules)
{
    const auto json = engine::Json::parse(engine::files().readText(flightTable));
    if (!json || json->size() != rules.lines.size())
        return false;
    for (std::size_t i = 0; i < rules.lines.size(); ++i) {
        auto& line = rules.lines[i];
        for (const engine::Json& entry : (*json)[i].elements())
            line.try_emplace(entry["dis"].asInt64(),
                             BallTraceLineProperty{readPoint(entry["impusle"]),
                                                   readPoint(entry["net1"]),
                                                   readPoint(entry["net2"])});
        if (line.empty())
            return false;
    }
    return true;
}

} // namespace

std::shared_ptr<const VersusRules> loadVersusRules()
{
    auto rules = std::make_shared<VersusRules>();
    const bool hasAreas = readAreas(*rules);
    if (!hasAreas || !readLines(*rules)) {
        engine::log("versus: %s is missing or incomplete",
                    (hasAreas ? flightTable : database).c_str());
        return nullptr;
    }
    engine::log("versus: data %016" PRIx64, rules->getDigest());
    return rules;
}
