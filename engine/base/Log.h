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

// While it lives, this thread's missing names are logged with the place that asked for them: a
// scene file, a text's node.
class AskedBy {
public:
    explicit AskedBy(const std::string& place);
    ~AskedBy();
    AskedBy(const AskedBy&) = delete;
    AskedBy& operator=(const AskedBy&) = delete;

private:
    const std::string* before;
};

// What tests read. A sink gets every line beside the console, on the thread that logs it; an empty
// one ends that. The names are "KIND: NAME", in the order of their first use.
void setLogSink(std::function<void(const std::string& line)> sink);
std::vector<std::string> missingNames();
void forgetMissingNames();

} // namespace engine
