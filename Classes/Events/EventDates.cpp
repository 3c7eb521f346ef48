#include "Classes/Events/EventDates.h"

#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "engine/base/Clock.h"

#include <string>

EventDays getDays(Festival festival)
{
    const auto row = GameDataBaseManager::getInstance().getQuery(
        "SELECT * FROM EventDates WHERE ID = " + std::to_string(int(festival)) + ";");
    if (row.eof())
        return {};
    return {row.getIntField("Year"), row.getIntField("Month"), row.getIntField("FirstDay"),
            row.getIntField("LastDay")};
}

std::tm getToday()
{
    return engine::localCalendar(Global::getTimeNowSecondsSince1970_COMMON());
}

bool isToday(Festival festival)
{
    return getDays(festival).include(getToday());
}
