#include "engine/base/TextPattern.h"

namespace engine {

std::string fillPattern(const std::string& pattern, const std::vector<std::string>& values)
{
    std::string result;
    std::size_t next = 0;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        const char directive = pattern[i] == '%' && i + 1 < pattern.size() ? pattern[i + 1] : 0;
        const bool takesValue = directive == 's' || directive == 'd' || directive == 'i';
        if (takesValue && next < values.size()) {
            result += values[next++];
            ++i;
        } else if (directive == '%') {
            result += '%';
            ++i;
        } else {
            result += pattern[i];
        }
    }
    return result;
}

} // namespace engine
