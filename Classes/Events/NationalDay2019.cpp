#include "Classes/Events/NationalDay2019.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Events/EventDates.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/base/Clock.h"
#include "engine/base/Events.h"
#include "engine/base/TextPattern.h"

#include <algorithm>
#include <memory>

using Keys = UserDefaultNetDataCenter;
using Type = NationalDay2019TaskType;

namespace {

constexpr const char *taskKey = "NationalDay2019Task", *claimedKey = "NationalDay2019HasGetPoint",
                     *openedKey = "NationalDay2019HasGetReward",
                     *pointsKey = "NationalDay2019Point",
                     *batch = "AnniversaryLayer::getRewardEffect";
constexpr int dayCount = 7;

using Day = std::array<NationalDay2019::Task, NationalDay2019::taskCount>;
constexpr Day makeDay(NationalDay2019::Task special,
                      NationalDay2019::Task last = {Type::chestOpened, 1, 20, 691})
{
    return {{{Type::localNetPlayed, 1, 40, 686},
             {Type::rankedPlayed, 5, 10, 687},
             {Type::rankedWon, 5, 10, 688},
             special,
             last}};
}
constexpr std::array<Day, dayCount> days = {
    makeDay({Type::rankedPlayed, 10, 30, 687}),
    makeDay({Type::worldCupPlayed, 5, 30, 689}),
    makeDay({Type::tournamentPlayed, 1, 30, 690}),
    makeDay({Type::rankedPlayed, 10, 40, 687}),
    makeDay({Type::worldCupPlayed, 5, 30, 689}),
    makeDay({Type::tournamentPlayed, 1, 30, 690}),
    makeDay({Type::chestOpened, 3, 40, 691}, {Type::videoWatched, 1, 50, 62})};
constexpr std::array<NationalDay2019::Chest, NationalDay2019::chestCount> chests = {
    {{100, 68}, {200, 69}, {300, 70}, {400, 71}, {500, 72}, {600, 73}, {700, 74}}};

std::string keyOf(Type type)
{
    return taskKey + std::to_string(int(type));
}

std::string getFlags(const char* key, int count)
{
    std::string flags = Keys::getDataForKey(key).asString();
    flags.resize(std::size_t(count), '0');
    return flags;
}

std::string with(std::string flags, int place)
{
    flags[std::size_t(place)] = '1';
    return flags;
}

void tellChange()
{
    engine::NotificationCentre::get().post("onActivityWarnChange");
}

} // namespace

NationalDay2019& NationalDay2019::In()
{
    static NationalDay2019 instance;
    return instance;
}

bool NationalDay2019::isActivityOn() const
{
    return HttpDataManager::isCountryCodeChina() && isToday(Festival::nationalDay);
}

int NationalDay2019::getDay() const
{
    const EventDays window = getDays(Festival::nationalDay);
    const std::tm reset =
        engine::localCalendar(stringToLL(Keys::getDataForKey("DailyTaskDay").asString()));
    return (window.include(reset) ? reset : getToday()).tm_mday - window.first;
}

bool NationalDay2019::hasTasks() const
{
    return isActivityOn() && getDay() >= 0 && getDay() < dayCount;
}

void NationalDay2019::updateActivityTask(Type type, int amount)
{
    if (!hasTasks())
        return;
    const std::string key = keyOf(type);
    Keys::setDataForKey(key, engine::Value(Keys::getDataForKey(key).asInt() + amount),
                        [](bool success) {
                            if (success)
                                tellChange();
                        });
}

const NationalDay2019::Task& NationalDay2019::getTask(int task) const
{
    return days[std::size_t(std::clamp(getDay(), 0, dayCount - 1))].at(std::size_t(task));
}

int NationalDay2019::getCount(int task) const
{
    return Keys::getDataForKey(keyOf(getTask(task).type)).asInt();
}

bool NationalDay2019::isTaskClaimed(int task) const
{
    return getFlags(claimedKey, taskCount).at(std::size_t(task)) != '0';
}

int NationalDay2019::getPoints() const
{
    return Keys::getDataForKey(pointsKey).asInt();
}

const NationalDay2019::Chest& NationalDay2019::getChest(int chest)
{
    return chests.at(std::size_t(chest));
}

bool NationalDay2019::isChestClaimed(int chest) const
{
    return getFlags(openedKey, chestCount).at(std::size_t(chest)) != '0';
}

bool NationalDay2019::hasNotGetPointOrChest() const
{
    for (int i = 0; hasTasks() && i < taskCount; ++i)
        if (!isTaskClaimed(i) && getCount(i) >= getTask(i).target)
            return true;
    for (int i = 0; isActivityOn() && i < chestCount; ++i)
        if (!isChestClaimed(i) && getPoints() >= getChest(i).points)
            return true;
    return false;
}

std::string NationalDay2019::getLeftTimeString(const std::string& pattern) const
{
    std::tm end = getToday();
    end.tm_mday = getDays(Festival::nationalDay).last + 1;
    end.tm_hour = end.tm_min = end.tm_sec = 0;
    end.tm_isdst = -1;
    const std::int64_t left =
        std::max<std::int64_t>(0, std::mktime(&end) - Global::getTimeNowSecondsSince1970_COMMON());
    const auto asOnClock = [](std::int64_t number) {
        return (number < 10 ? "0" : "") + std::to_string(number);
    };
    return engine::fillPattern(pattern, {std::to_string(left / 86400), asOnClock(left / 3600 % 24),
                                         asOnClock(left / 60 % 60), asOnClock(left % 60)});
}

void NationalDay2019::getPoint(int task, bool watchedVideo, const std::function<void(bool)>& done)
{
    const bool due =
        hasTasks() && !isTaskClaimed(task) &&
        (getTask(task).type == Type::videoWatched ? watchedVideo
                                                  : getCount(task) >= getTask(task).target);
    if (!due || WWebSocketUtils::isWaitingFor(batch)) {
        answer(done, false);
        return;
    }
    const std::string mission =
        "mission" + std::to_string(getDay() + 1) + "_" + std::to_string(task + 1);
    WWebSocketUtils::sendTogether(
        batch,
        [&] {
            Keys::setDataForKey({WPair(claimedKey, with(getFlags(claimedKey, taskCount), task)),
                                 WPair(pointsKey, getPoints() + getTask(task).points)},
                                {});
        },
        [done, mission](bool success) {
            if (success) {
                FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
                    64, {{95, mission}}, 0);
                tellChange();
            }
            answer(done, success);
        });
}

void NationalDay2019::getRewardChest(int chest, const Opened& done)
{
    const auto rewards = std::make_shared<std::vector<ChestRewardData>>();
    // Who has its screen open past the last midnight may still take what is his.
    if (isChestClaimed(chest) || getPoints() < getChest(chest).points ||
        WWebSocketUtils::isWaitingFor(batch)) {
        answer(done, false, *rewards);
        return;
    }
    WWebSocketUtils::sendTogether(
        batch,
        [&] {
            Keys::setDataForKey(openedKey,
                                engine::Value(with(getFlags(openedKey, chestCount), chest)), {});
            OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(
                getChest(chest).ID, [rewards](bool success, const auto& held) {
                    if (success)
                        *rewards = held;
                });
        },
        [done, rewards, chest](bool success) {
            if (success) {
                FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
                    65, {{96, std::to_string(chest + 1)}}, 0);
                tellChange();
            }
            answer(done, success, *rewards);
        });
}
