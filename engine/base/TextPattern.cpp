/*
 * Fills a translated text in one pass from left to right, counting the values already used. What
 * it inserts is not scanned again, so a "%" or "{" inside a value stays plain text.
 */
#include "engine/base/TextPattern.h"

namespace engine {

namespace {

// "1", or what counts towards it, such as "0/1"
bool isOne(const std::string& value)
{
    return value == "1" || value.ends_with("/1");
}

} // namespace

std::string fillPattern(const std::string& pattern, const std::vector<std::string>& values)
{
    std::string result;
    std::size_t next = 0;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const char directive = pattern[i] == '%' && i + 1 < pattern.size() ? pattern[i + 1] : 0;
        const bool takesValue = directive == 's' || directive == 'd' || directive == 'i';
        const std::size_t end = pattern[i] == '{' ? pattern.find('}', i) : pattern.npos;
        // Without a closing brace both are npos and the test below fails, so "{" is copied as it
        // stands.
        const std::size_t bar = end != pattern.npos ? pattern.find('|', i) : pattern.npos;
        if (takesValue && next < values.size()) {
            result += values[next++];
            ++i;
        } else if (directive == '%') {
            result += '%';
            ++i;
        } else if (bar < end && next > 0) {
            // The last value used decides: "%d {match|matches}" gives "1 match" for 1 and "3
            // matches" for 3.
            result += isOne(values[next - 1]) ? pattern.substr(i + 1, bar - i - 1)
                                              : pattern.substr(bar + 1, end - bar - 1);
            i = end;
        } else {
            result += pattern[i];
        }
    }
    return result;
}

} // namespace engine
