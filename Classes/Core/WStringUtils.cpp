#include "Classes/Core/WStringUtils.h"

#include <algorithm>

bool WStringUtils::removeCharAtTheEnd(std::string& text, char character)
{
    if (text.empty() || text.back() != character)
        return false;
    text.pop_back();
    return true;
}

bool WStringUtils::removeCharAtTheFirst(std::string& text, char character)
{
    if (text.empty() || text.front() != character)
        return false;
    text.erase(0, 1);
    return true;
}

std::vector<std::string> WStringUtils::split(std::string_view text, char separator)
{
    std::vector<std::string> pieces;
    while (!text.empty()) {
        const size_t end = std::min(text.find(separator), text.size());
        if (end > 0)
            pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

void WStringUtils::toUpperCase(std::string& text)
{
    for (char& letter : text)
        if (letter >= 'a' && letter <= 'z')
            letter -= 'a' - 'A';
}

void WStringUtils::toLowerCase(std::string& text)
{
    for (char& letter : text)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
}

bool WStringUtils::hasPrefixString(std::string_view text, std::string_view prefix)
{
    return text.starts_with(prefix);
}

bool WStringUtils::hasPrefixString_ignoreCase(std::string text, std::string prefix)
{
    toUpperCase(text);
    toUpperCase(prefix);
    return hasPrefixString(text, prefix);
}
