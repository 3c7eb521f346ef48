#include "Classes/Start/PlayReminders.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/base/Clock.h"

namespace {

constexpr int firstID = 30;
constexpr int days = 30;
constexpr int hours[] = {12, 20};

constexpr int pushEvent = 6;
constexpr int levelParameter = 1, kindParameter = 6, actionParameter = 7;

int timeOf(std::tm day, int daysAhead, int hour)
{
    day.tm_mday += daysAhead;
    day.tm_hour = hour;
    day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;
    return static_cast<int>(std::mktime(&day));
}

} // namespace

std::vector<PlayReminder> playReminders(int now)
{
    std::vector<int> texts = {310, 311, 312, 313, 314};
    getRandomArray(texts, now);
    const std::tm today = engine::localCalendar(now);
    std::vector<PlayReminder> reminders;
    int number = 0;
    for (int day = 0; day < days; ++day)
        for (const int hour : hours) {
            const int ID = firstID + number, text = texts[number % texts.size()];
            ++number;
            if (const int time = timeOf(today, day, hour); time > now)
                reminders.push_back({ID, time - now, text});
        }
    return reminders;
}

void Global::setPushForPlay()
{
    for (const PlayReminder& reminder : playReminders(getTimeNowSecondsSince1970_COMMON()))
        ADSdk::getInstance().addLocalNotification(reminder.ID, reminder.seconds,
                                                  getStringWithId(reminder.text), "Varnett");
    const int level = GameDataBaseManager::getInstance().getUserLevel();
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        pushEvent,
        {{levelParameter, std::to_string(level)},
         {kindParameter, "recall"},
         {actionParameter, "addPush"}},
        0);
}
