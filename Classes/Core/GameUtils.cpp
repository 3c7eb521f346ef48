#include "Classes/Core/GameUtils.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/WStringUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdio>
#include <cstdlib>

using engine::files;
using engine::Vec2;

namespace {

std::string writable(const std::string& name)
{
    return files().writableFolder() + name;
}

} // namespace

int GameUtils::string2int(const std::string& text)
{
    return int(std::clamp(std::strtoll(text.c_str(), nullptr, 10), -0x80000000LL, 0x7fffffffLL));
}

std::string GameUtils::int2string(int number)
{
    return std::to_string(number);
}
std::string GameUtils::llong2string(std::int64_t number)
{
    return std::to_string(number);
}

std::string GameUtils::float2string(float number)
{
    char text[64];
    std::snprintf(text, sizeof text, "%.2f", number);
    return text;
}

std::string GameUtils::lowToUpper(std::string text)
{
    WStringUtils::toUpperCase(text);
    return text;
}

int GameUtils::bytesOfWord(unsigned char first)
{
    return std::max(1, std::countl_one(first));
}

std::int64_t GameUtils::getTimestamp()
{
    return engine::millisecondsSince1970() / 1000;
}

std::string GameUtils::time2str(std::int64_t seconds)
{
    const std::tm time = engine::localCalendar(seconds);
    char text[32];
    return std::string(text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &time));
}

std::string GameUtils::getCurrDate()
{
    return time2str(getTimestamp()).substr(0, 10);
}
std::string GameUtils::getCurrTime()
{
    return time2str(getTimestamp()).substr(11, 7);
}
std::int64_t GameUtils::getCurrMillisecond()
{
    return engine::millisecondsSince1970();
}

int GameUtils::randomNum(int low, int high)
{
    return int(low + engine::lrand48() % (std::int64_t(high) - low + 1));
}

float GameUtils::randomNum(float low, float high)
{
    return low + (high - low) * float(engine::lrand48() / 2147483648.0);
}

std::string GameUtils::wrap(std::string_view text, float width, std::string_view separator)
{
    std::string wrapped;
    float line = 0;
    while (!text.empty()) {
        const size_t length = std::min(size_t(bytesOfWord(text[0])), text.size());
        wrapped += text.substr(0, length);
        text.remove_prefix(length);
        line += length == 1 ? 0.5f : 1;
        if (line >= width - 0.5f && !text.empty()) {
            wrapped += separator;
            line = 0;
        }
    }
    return wrapped;
}

std::string GameUtils::splitToString(const std::string& text, float width,
                                     const std::string& suffix)
{
    const std::string separator = "@!@";
    const std::string wrapped = wrap(text, width, separator);
    const size_t end = wrapped.find(separator);
    return end == std::string::npos ? text : wrapped.substr(0, end) + suffix;
}

void GameUtils::splitToString(std::string_view text, std::vector<std::string>& pieces,
                              std::string_view separator)
{
    size_t end;
    while (!separator.empty() && (end = text.find(separator)) != std::string_view::npos) {
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + separator.size());
    }
    pieces.emplace_back(text);
}

void GameUtils::splitToString(std::string_view text, std::vector<int>& numbers,
                              std::string_view separator)
{
    std::vector<std::string> pieces;
    splitToString(text, pieces, separator);
    for (const auto& piece : pieces)
        numbers.push_back(string2int(piece));
}

std::string GameUtils::SplitToNumber(std::int64_t number, int group, const std::string& separator)
{
    std::string text = std::to_string(number);
    const int firstDigit = number < 0 ? 1 : 0;
    if (group > 0)
        for (int place = int(text.size()) - group; place > firstDigit; place -= group)
            text.insert(size_t(place), separator);
    return text;
}

std::string GameUtils::ltrim(const std::string& text)
{
    return text.substr(std::min(text.find_first_not_of(' '), text.size()));
}

std::string GameUtils::rtrim(const std::string& text)
{
    return text.substr(0, text.find_last_not_of(' ') + 1);
}

bool GameUtils::isExistFile(const std::string& name)
{
    return !getFileByName(name).empty();
}

bool GameUtils::copyFile(const std::string& name)
{
    return copyFile(name, name);
}

bool GameUtils::copyFile(const std::string& source, const std::string& destination)
{
    const auto bytes = files().readBytes(source);
    return bytes && !bytes->empty() && files().write(writable(destination), *bytes);
}

bool GameUtils::deleteFile(const std::string& name)
{
    return isExistFile(name) && files().remove(writable(name));
}

bool GameUtils::renameFile(const std::string& from, const std::string& to)
{
    return isExistFile(from) && files().rename(writable(from), writable(to));
}

std::string GameUtils::getFileByName(const std::string& name)
{
    const std::string path = writable(name);
    return files().exists(path) ? files().readBytes(path).value_or("") : "";
}

bool GameUtils::saveFile(const std::string& text, const std::string& name)
{
    return files().write(writable(name), getFileByName(name) + text);
}

bool GameUtils::isCollisionCircleWithCircle(Vec2 a, float radiusA, Vec2 b, float radiusB)
{
    return (a - b).length() <= radiusA + radiusB;
}

bool GameUtils::calculatePointOnSegment(Vec2 a, Vec2 b, Vec2 point)
{
    const Vec2 toA = a - point, toB = b - point;
    return std::fabs(toA.x * toB.y - toA.y * toB.x) <= 0.1f && point.x >= std::min(a.x, b.x) &&
           point.x <= std::max(a.x, b.x) && point.y >= std::min(a.y, b.y) &&
           point.y <= std::max(a.y, b.y);
}

bool GameUtils::calculatePointOnLine(Vec2 a, Vec2 b, Vec2 point, Vec2& foot)
{
    const Vec2 along = b - a, toPoint = point - a;
    const float square = along.x * along.x + along.y * along.y;
    if (square == 0)
        return false;
    const float share = (toPoint.x * along.x + toPoint.y * along.y) / square;
    const Vec2 nearest = a + along * share;
    if ((point - nearest).length() > 20)
        return false;
    foot = nearest;
    return calculatePointOnSegment(a, b, foot);
}

std::string GameUtils::encode(std::string text)
{
    const int mask = string2int(getSetting("textMask")),
              offset = string2int(getSetting("textOffset"));
    for (char& byte : text)
        byte = char((byte ^ mask) + offset);
    return text;
}

std::string GameUtils::decode(std::string text)
{
    const int mask = string2int(getSetting("textMask")),
              offset = string2int(getSetting("textOffset"));
    for (char& byte : text)
        byte = char((byte - offset) ^ mask);
    return text;
}

std::string GameUtils::getFontName()
{
    return MultiLanguageUtils::getCurrentLanguageType() == MyLanguageType::cn ? "fonts/Chinese.ttf"
                                                                              : "fonts/English.ttf";
}
