#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {

// One line a message, from any thread.
void log(const char* format, ...) __attribute__((format(printf, 1, 2)));

// For data that should be there and is not: logs "missing KIND: NAME", once a name. The caller goes
// on with its neutral result.
void logMissing(const std::string& kind, const std::string& name);

// What tests read. A sink gets every line beside the console, on the thread that logs it; an empty
// one ends that. The names are "KIND: NAME", in the order of their first use.
void setLogSink(std::function<void(const std::string& line)> sink);
std::vector<std::string> missingNames();
void forgetMissingNames();

} // namespace engine
