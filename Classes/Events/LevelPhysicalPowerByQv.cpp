#include "Classes/Events/LevelPhysicalPowerByQv.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/files/Preferences.h"

using Keys = UserDefaultNetDataCenter;

namespace {

constexpr const char *countKey = "LevelPPCnt", *startKey = "PPLastConsumeTime";
constexpr const char* videosToday = "2020NewYear_VideoBoughtLAPPTimes";
constexpr int videosADay = 3;

season::Stamina getStamina()
{
    return {Keys::getDataForKey(countKey).asInt(), Keys::getDataForKey(startKey).asInt()};
}

int getNow()
{
    return Global::getTimeNowSecondsSince1970_COMMON();
}

} // namespace

int LevelPhysicalPowerByQv::getCount()
{
    return getStamina().at(getNow()).count;
}

void LevelPhysicalPowerByQv::addPhysicalPower(int change,
                                              const std::function<void(bool, bool)>& done)
{
    const season::Stamina changed = getStamina().changed(change, getNow());
    if (changed.count < 0) {
        answer(done, false, false);
        return;
    }
    Keys::setDataForKey({{countKey, changed.count}, {startKey, int(changed.start)}},
                        [done](bool success) { answer(done, success, true); });
}

void LevelPhysicalPowerByQv::keepTime_network()
{
    const int now = getNow();
    if (getStamina().start > now + NetTimerCenter::tolerance)
        Keys::setDataForKeyAtOnce(startKey, engine::Value(now));
}

void LevelPhysicalPowerByQv::refill_network(const std::function<void(bool success)>& done)
{
    const int missing = getMissing();
    if (missing <= 0) {
        answer(done, false);
        return;
    }
    WWebSocketUtils::sendTogether(
        "LevelPhysicalPower_refill",
        [missing] {
            GameDataBaseManager::getInstance().addDaimond_network(
                -priceOfAllInDiamonds, LevelActivityConfigDataMgr::getLevelActivityName(), {});
            addPhysicalPower(missing, {});
        },
        done);
}

std::string LevelPhysicalPowerByQv::getCountDownTime()
{
    const int left = getStamina().secondsToNext(getNow());
    return left <= 0 ? "" : CommonUtils::getLocalizedTimeStringWithTimeInSeconds(left);
}

bool LevelPhysicalPowerByQv::canBoughtWithVideo()
{
    return engine::preferences().getInt(videosToday) < videosADay;
}

void LevelPhysicalPowerByQv::recordBuyWithVideoSucceed()
{
    engine::preferences().setInt(videosToday, engine::preferences().getInt(videosToday) + 1);
    engine::preferences().flush();
}

void LevelPhysicalPowerByQv::resetBuyPPTimes()
{
    engine::preferences().setInt(videosToday, 0);
}
