#pragma once

#include "engine/base/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Sprite;
}

// Conversions, times, text cutting, saved files and simple geometry for the whole game.
class GameUtils {
public:
    // Leading digits; 0 when there are none.
    static int string2int(const std::string& text);
    static std::string int2string(int number);
    static std::string llong2string(std::int64_t number);
    // Two decimals.
    static std::string float2string(float number);
    static std::string lowToUpper(std::string text);
    // The length of the UTF-8 sequence that begins with this byte.
    static int bytesOfWord(unsigned char first);

    // The device's clock and local calendar.
    static std::int64_t getTimestamp();
    static std::string time2str(std::int64_t seconds); // 2020-01-05 09:08:07
    static std::string getCurrDate();                  // 2020-01-05
    static std::string getCurrTime();                  // 09:08:0
    static std::int64_t getCurrMillisecond();

    // Both ends included.
    static int randomNum(int low, int high);
    static float randomNum(float low, float high);

    // Puts the separator wherever a line has become `width` wide: an ASCII character counts half.
    static std::string wrap(std::string_view text, float width, std::string_view separator);
    // The first line of that width with the suffix, or the whole text when it fits.
    static std::string splitToString(const std::string& text, float width,
                                     const std::string& suffix);
    // Every piece, empty ones and the last one, too.
    static void splitToString(std::string_view text, std::vector<std::string>& pieces,
                              std::string_view separator);
    static void splitToString(std::string_view text, std::vector<int>& numbers,
                              std::string_view separator);
    // 1234 in groups of 3 is "1,234".
    static std::string SplitToNumber(std::int64_t number, int group, const std::string& separator);
    // Only blanks.
    static std::string ltrim(const std::string& text);
    static std::string rtrim(const std::string& text);

    // Names in the writable folder. A file without content doesn't count as one.
    static bool isExistFile(const std::string& name);
    // From the package.
    static bool copyFile(const std::string& name);
    static bool copyFile(const std::string& source, const std::string& destination);
    static bool deleteFile(const std::string& name);
    static bool renameFile(const std::string& from, const std::string& to);
    static std::string getFileByName(const std::string& name);
    // Adds to what the file holds.
    static bool saveFile(const std::string& text, const std::string& name);

    // The look of something that can't be used now.
    static void AddColorGray(engine::Sprite* sprite);
    static void removeColorGray(engine::Sprite* sprite);

    // Hides a text from a glance, no more. The two numbers are settings.
    static std::string encode(std::string text);
    static std::string decode(std::string text);

    static std::string getFontName();

    // Saves what the player sees as "screenshot00.png" and so on, in the writable folder.
    static bool screenSnapshot();

    static bool isIntersect(const engine::Rect& a, const engine::Rect& b)
    {
        return a.intersects(b);
    }
    static bool isCollisionCircleWithCircle(engine::Vec2 a, float radiusA, engine::Vec2 b,
                                            float radiusB);
    static bool calculatePointOnSegment(engine::Vec2 a, engine::Vec2 b, engine::Vec2 point);
    // Finds the point's foot on the line through a and b; false when the point is further than 20
    // from the line, or its foot is beyond the segment.
    static bool calculatePointOnLine(engine::Vec2 a, engine::Vec2 b, engine::Vec2 point,
                                     engine::Vec2& foot);
};
