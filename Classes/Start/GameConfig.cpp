#include "Classes/Core/GameConfig.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/PlayerAnimate.h"

#include <limits>

namespace {

constexpr std::array<const char*, 4> heights = {"low", "middle", "high", "smash"};
constexpr std::array<const char*, 4> qualities = {"bad_back", "bad_front", "good", "perfect"};

void readConfigInfo()
{
    const auto row = GameDataBaseManager::getInstance().getQuery("select * from ConfigInfo");
    const auto real = [&](const char* column) {
        return static_cast<float>(row.getFloatField(column));
    };
    cfg_baseEndurance = row.getIntField("InitEndurance");
    cfg_recoverEndurance = real("RecoverEndurance");
    cfg_fatigueState = real("FatigueLimit");
    cfg_exhaustedState = real("FatigueLimitMax");
    cfg_moveEndurance = real("MoveRoleCostEndurance");
    cfg_hitShortEndurance = real("ShortBallCostEndurance");
    cfg_hitLongEndurance = real("LongBallCostEndurance");
    cfg_hitSmashEndurance = real("SmashBallCostEndurance");
    cfg_perfectHitReduceEdu = real("GoodBallCostEndurance");
    cfg_badHitCostEdu = real("BadBallCostEndurance");
    cfg_perfectHitAddEnergy = real("GoodBallRecoverEnergy");
    cfg_goodHitAddEnergy = real("HitBallRecoverEnergy");
    cfg_badHitAddEnergy = real("BadBallRecoverEnergy");
    cfg_badSmashSuccessRate = row.getIntField("BadSmashSuccessRate");
    cfg_perfectNetRate = row.getIntField("GoodBallSideRate");
    cfg_badMissRate = row.getIntField("BadBallMissRate");
    cfg_forwardSpeed = row.getIntField("InitForwardSpeed");
    cfg_backwardSpeed = row.getIntField("InitBackSpeed");
    cfg_forwardAccelerate = row.getIntField("AcceleratedForwardSpeed");
    cfg_backwardAccelerate = row.getIntField("AcceleratedBackSpeed");
}

void readHitArea(const std::string& table, HitAreaHeight height, HitQuality quality)
{
    const auto row = GameDataBaseManager::getInstance().getQuery(
        "select * from " + table + " where hitType = '" + heights.at(static_cast<int>(height)) +
        "' and area = '" + qualities.at(static_cast<int>(quality)) + "'");
    const auto real = [&](const std::string& column) {
        return static_cast<float>(row.getFloatField(column));
    };
    const auto zone = [&](const std::string& of) {
        const float x = real("start_x" + of), y = real("start_y" + of);
        return engine::Rect{x, y, real("end_x" + of) - x, real("end_y" + of) - y};
    };
    hitAreas.player.at(height, quality) = zone("");
    hitAreas.computer.at(height, quality) = zone("_AI");
    hitAreas.widenBand(height, zone("_AI"));
    hitAreas.speed.at(height, quality) = real("defaultSpeed");
    hitAreas.addedSpeed.at(height, quality) = real("superpositionSpeed");
    hitAreas.maxSpeed.at(height, quality) = real("maxSpeed");
    hitAreas.minSpeed.at(height, quality) = real("minSpeed");
}

} // namespace

void Global::preHandelGameCoinfig()
{
    RandomCenter::In().setInitialedIndex(std::numeric_limits<int>::max());
    totalRounds = GameDataBaseManager::getInstance()
                      .getQuery("select * from gameConfig")
                      .getIntField("totalRounds");
    PlayerAnimate::initAnimationData();
    loadHitAreaConfig();
    readConfigInfo();
}

void Global::loadHitAreaConfig()
{
    hitAreas.isBeginner = getMatchMode(m_gameMode).hasEqualReach ||
                          !SystemOpenConditionMgr::isOpened_TutorialMiddleHit();
    hitAreas.isFull = !hitAreas.isBeginner && SystemOpenConditionMgr::isOpened_TutorialQualityHit();
    const std::string table = hitAreas.isBeginner ? "hitAreaRect_lv0_6"
                              : hitAreas.isFull   ? "hitAreaRect"
                                                  : "hitAreaRect_lv7_9";
    for (int height = 0; height < 4; ++height)
        for (int quality = 0; quality < 4; ++quality)
            readHitArea(table, static_cast<HitAreaHeight>(height),
                        static_cast<HitQuality>(quality));
}

MatchTables Global::getMatchTables()
{
    MatchTables tables;
    tables.areas = hitAreas;
    tables.fatigueLimit = cfg_fatigueState;
    tables.fatigueLimitMax = cfg_exhaustedState;
    const auto& distances = JsonConfig::hitDistanceDatas;
    tables.shortMin = distances[0];
    tables.shortMax = distances[1];
    tables.longMin = distances[2];
    tables.longMax = distances[3];
    tables.delayHitFrame = JsonConfig::m_iDelayHitFrame;
    return tables;
}
