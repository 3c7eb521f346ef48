#include "Classes/Match/MatchDatabase.h"

#include "engine/data/CppSQLite3.h"

namespace {

constexpr const char* heights[] = {"low", "middle", "high", "smash"};
constexpr const char* qualities[] = {"bad_back", "bad_front", "good", "perfect"};
constexpr int middleHitLevel = 7, qualityHitLevel = 10;

struct Row {
    engine::CppSQLite3Query query;

    float real(const std::string& column) const
    {
        return static_cast<float>(query.getFloatField(column));
    }
    // Some columns hold fractions where whole numbers are played.
    int whole(const std::string& column) const { return static_cast<int>(real(column)); }
    engine::Rect zone(const std::string& end) const
    {
        const float x = real("start_x" + end), y = real("start_y" + end);
        return {x, y, real("end_x" + end) - x, real("end_y" + end) - y};
    }
    // What is given for a second, for a frame.
    float perFrame(const std::string& column) const { return real(column) / 60; }
};

// The columns that the tables of the player and of the opponents share.
Participant readShared(const Row& row)
{
    Participant who;
    who.endurance = row.real("InitEndurance");
    who.recovery = row.perFrame("RecoverEndurance");
    who.costMove = row.perFrame("MoveRoleCostEndurance");
    who.costShort = row.real("ShortBallCostEndurance");
    who.costLong = row.real("LongBallCostEndurance");
    who.costSmash = row.real("SmashBallCostEndurance");
    who.savedByGood = row.real("GoodBallCostEndurance");
    who.addedByBad = row.real("BadBallCostEndurance");
    who.energyBad = row.real("BadBallRecoverEnergy");
    who.badSmashSuccessRate = row.whole("BadSmashSuccessRate");
    who.perfectThreatRate = row.whole("GoodBallSideRate");
    who.badMissRate = row.whole("BadBallMissRate");
    who.speedForward = row.perFrame("InitForwardSpeed");
    who.speedBack = row.perFrame("InitBackSpeed");
    who.accelerationForward = row.perFrame("AcceleratedForwardSpeed");
    who.accelerationBack = row.perFrame("AcceleratedBackSpeed");
    return who;
}

} // namespace

HitAreas readHitAreas(engine::CppSQLite3DB& database, int level)
{
    HitAreas areas;
    areas.isBeginner = level < middleHitLevel;
    areas.isFull = level >= qualityHitLevel;
    const std::string table = areas.isBeginner ? "hitAreaRect_lv0_6"
                              : areas.isFull   ? "hitAreaRect"
                                               : "hitAreaRect_lv7_9";
    for (int h = 0; h < 4; ++h)
        for (int q = 0; q < 4; ++q) {
            const Row row{database.execQuery("select * from " + table + " where hitType = '" +
                                             heights[h] + "' and area = '" + qualities[q] + "'")};
            const auto height = static_cast<HitAreaHeight>(h);
            const auto quality = static_cast<HitQuality>(q);
            areas.player.at(height, quality) = row.zone("");
            areas.computer.at(height, quality) = row.zone("_AI");
            areas.widenBand(height, row.zone("_AI"));
            areas.speed.at(height, quality) = row.real("defaultSpeed");
            areas.addedSpeed.at(height, quality) = row.real("superpositionSpeed");
            areas.maxSpeed.at(height, quality) = row.real("maxSpeed");
            areas.minSpeed.at(height, quality) = row.real("minSpeed");
        }
    return areas;
}

Participant readPlayer(engine::CppSQLite3DB& database)
{
    const Row row{database.execQuery("select * from ConfigInfo")};
    Participant who = readShared(row);
    who.energyGood = row.real("HitBallRecoverEnergy");
    who.energyPerfect = row.real("GoodBallRecoverEnergy");
    return who;
}

Participant readOpponent(engine::CppSQLite3DB& database, int id)
{
    const std::string where = " where ID = " + std::to_string(id);
    const Row property{database.execQuery("select * from AIProperty" + where)};
    Participant who = readShared(property);
    // The other way round than the player's.
    who.energyGood = property.real("GoodBallRecoverEnergy");
    who.energyPerfect = property.real("HitBallRecoverEnergy");
    who.isComputer = true;
    who.skill = static_cast<SkillType>(
        Row{database.execQuery("select skill from AIDress" + where)}.whole("skill"));

    const Row row{database.execQuery("select * from AIBehaviour_new" + where)};
    NetModelSpace::AIBehaviour& b = who.behaviour;
    b.reactMin = row.real("reactMin");
    b.reactMax = row.real("reactMax");
    b.smashReactmin = row.real("smashReactmin");
    b.smashReactmax = row.real("smashReactmax");
    b.middleBallReactMin = row.real("middleBallReactMin");
    b.middleBallReactMax = row.real("middleBallReactMax");
    b.perfectSmash = row.whole("perfectSmash");
    b.smashRate = row.whole("smashRate");
    b.SmashHitRate = row.whole("SmartHitRate");
    b.hitAreaHigh = row.whole("hitAreaHigh");
    b.hitAreaMiddle = row.whole("hitAreaMiddle");
    b.shortHitRate = row.whole("shortHitRate");
    b.perfectHit = row.whole("perfectHit");
    b.badHit = row.whole("badHit");
    b.hitMoveMin = row.whole("hitMoveMin");
    b.hitMoveMax = row.whole("hitMoveMax");
    return who;
}

MatchTables readMatchTables(engine::CppSQLite3DB& database, int playerLevel)
{
    MatchTables tables;
    tables.areas = readHitAreas(database, playerLevel);
    const Row row{database.execQuery("select * from ConfigInfo")};
    tables.fatigueLimit = row.real("FatigueLimit");
    tables.fatigueLimitMax = row.real("FatigueLimitMax");
    return tables;
}
