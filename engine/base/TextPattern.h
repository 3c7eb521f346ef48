#pragma once

#include <string>
#include <vector>

namespace engine {

// Puts values into a translated text: the first %s, %d or %i takes the first value, and so on;
// "%%" gives "%", and "{match|matches}" the word for one or for more of the value before it. A
// directive without a value, or of another kind, stays as it is written, so that a wrong
// translation shows and harms nothing. A value that finds no place is left out.
std::string fillPattern(const std::string& pattern, const std::vector<std::string>& values);

inline std::string patternValue(const std::string& value)
{
    return value;
}
inline std::string patternValue(const char* value)
{
    return value;
}
template <class Number> std::string patternValue(Number value)
{
    return std::to_string(value);
}

template <class... Values> std::string fillText(const std::string& pattern, const Values&... values)
{
    return fillPattern(pattern, {patternValue(values)...});
}

} // namespace engine
