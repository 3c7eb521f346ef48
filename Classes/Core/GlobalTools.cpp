#include "Classes/Core/GlobalTools.h"

#include "Classes/Core/GameUtils.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Utf8.h"

#include <cstdlib>

namespace {

constexpr std::int64_t secondsOfDay = 86400;

std::tm calendarOf(const std::string& time)
{
    return engine::localCalendar(static_cast<std::time_t>(stringToLL(time)));
}

} // namespace

std::string getNumString(int number)
{
    return std::to_string(number);
}

std::int64_t stringToLL(const std::string& text)
{
    return std::strtoll(text.c_str(), nullptr, 10);
}

std::vector<std::string> split(const std::string& text, const std::string& separator)
{
    std::vector<std::string> pieces;
    GameUtils::splitToString(text, pieces, separator);
    return pieces;
}

std::string WStrToUTF8(std::wstring_view text)
{
    std::string utf8;
    for (const wchar_t character : text) {
        const auto code = static_cast<char32_t>(character);
        engine::appendUtf8(utf8, code < 0x110000 ? code : U'?');
    }
    return utf8;
}

std::string getActTyepString(ActType act)
{
    switch (act) {
    case ActType::moveLeft:
        return "moveLeft";
    case ActType::stop:
        return "stand";
    case ActType::moveRight:
        return "moveRight";
    case ActType::hitShort:
        return "hitShort";
    case ActType::hitLong:
        return "hitLong";
    case ActType::smash:
        return "smash";
    case ActType::useStrongSmash:
        return "powerHit";
    case ActType::useMulti:
        return "multiBall";
    case ActType::useSlowDown:
        return "slowBall";
    case ActType::setWon:
        return "showOff";
    default:
        return "";
    }
}

std::string getDayString()
{
    return std::to_string(std::int64_t(NetTimerCenter::getTimeSince1970InSeconds()));
}

std::int64_t midnightBefore(std::int64_t time)
{
    std::tm day = engine::localCalendar(static_cast<std::time_t>(time));
    day.tm_hour = day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;
    return std::mktime(&day);
}

bool isSameDay(const std::string& a, const std::string& b)
{
    const std::tm first = calendarOf(a), second = calendarOf(b);
    return first.tm_year == second.tm_year && first.tm_yday == second.tm_yday;
}

bool isNextDay(const std::string& first, const std::string& second)
{
    const std::int64_t passed = stringToLL(second) - midnightBefore(stringToLL(first));
    return passed >= secondsOfDay && passed < 2 * secondsOfDay;
}

bool beginsDay(const std::string& begun, const std::string& now)
{
    return !isSameDay(begun, now) && !isNextDay(now, begun);
}

bool isNextWeek(const std::string& first, const std::string& second)
{
    const int weekday = calendarOf(first).tm_wday; // 0: Sunday
    const int daysToMonday = weekday == 0 ? 1 : 8 - weekday;
    return stringToLL(second) - midnightBefore(stringToLL(first)) >= daysToMonday * secondsOfDay;
}

void getRandomArray(std::vector<int>& values, int seed)
{
    engine::srand48(seed);
    for (std::size_t i = 0; i < values.size(); ++i)
        std::swap(values[i],
                  values[i + static_cast<std::size_t>(engine::lrand48()) % (values.size() - i)]);
}
