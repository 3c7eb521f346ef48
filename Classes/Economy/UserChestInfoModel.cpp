#include "Classes/Economy/UserChestInfoModel.h"

#include "Classes/NetSystem/Connection/NetTimerCenter.h"

#include <algorithm>
#include <cstdint>

namespace {

constexpr int secondsForADiamond = 600;
constexpr int noPrice = 999;

} // namespace

UserChestInfoModel::UserChestInfoModel(const NetModelSpace::UserChestInfoModel& told)
    : NetModelSpace::UserChestInfoModel(told)
{
    if (holdsChest())
        chest = ChestInfoModel::read(chestId);
}

UserChestInfoModel::OpenState UserChestInfoModel::getChestOpenStateWhenHasChest() const
{
    if (!holdsChest() || startOpenTime == 0)
        return waiting;
    return getLeftedTimeInSecondsToUnlock() > 0 ? unlocking : ready;
}

int UserChestInfoModel::getLeftedTimeInSecondsToUnlock() const
{
    if (!holdsChest())
        return -1;
    if (startOpenTime == 0)
        return chest.unlockTime;
    const auto now = std::int64_t(NetTimerCenter::getTimeSince1970InSeconds());
    // The device's idea of the server's clock may run a little behind.
    return int(std::clamp<std::int64_t>(std::int64_t(startOpenTime) + chest.unlockTime - now, 0,
                                        chest.unlockTime));
}

int UserChestInfoModel::openNowNeededDiamonsCount() const
{
    return holdsChest()
               ? (getLeftedTimeInSecondsToUnlock() + secondsForADiamond - 1) / secondsForADiamond
               : noPrice;
}
