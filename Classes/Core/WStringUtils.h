#pragma once

#include <string>
#include <string_view>
#include <vector>

// Cuts and compares texts; letters are the ASCII ones.
class WStringUtils {
public:
    // True when the text ended (began) with the character, which is gone then.
    static bool removeCharAtTheEnd(std::string& text, char character);
    static bool removeCharAtTheFirst(std::string& text, char character);
    // Leaves empty pieces out.
    static std::vector<std::string> split(std::string_view text, char separator);
    static void toUpperCase(std::string& text);
    static void toLowerCase(std::string& text);
    static bool hasPrefixString(std::string_view text, std::string_view prefix);
    static bool hasPrefixString_ignoreCase(std::string text, std::string prefix);
};
