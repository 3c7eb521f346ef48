/*
 * Writes lines to the platform's log or to stderr, then to an optional sink, and reports a missing
 * name once until the names are forgotten. log() and logMissing() both end in writeLine(). One
 * mutex guards the sink and the list of names, and writeLine() doesn't hold it while the sink
 * runs.
 */
#include "engine/base/Log.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <mutex>
#include <utility>
#ifdef __ANDROID__
#include <android/log.h>
#endif

namespace engine {

namespace {
// Never destroyed: detached threads log until the process is gone.
struct State {
    std::mutex mutex;
    std::function<void(const std::string&)> sink;
    std::vector<std::string> missing;
};
State& state()
{
    static auto* state = new State();
    return *state;
}

void writeLine(const std::string& line)
{
#ifdef __ANDROID__
    __android_log_write(ANDROID_LOG_INFO, "game", line.c_str());
#else
    std::fprintf(stderr, "%s\n", line.c_str());
#endif
    std::function<void(const std::string&)> sink;
    {
        std::lock_guard lock(state().mutex);
        // Copied so that the sink is called without the lock; it may then log or replace the sink
        // itself.
        sink = state().sink;
    }
    if (sink)
        sink(line);
}
} // namespace

void log(const char* format, ...)
{
    va_list arguments, again;
    va_start(arguments, format);
    // The first vsnprintf uses up its argument list, so the second needs a copy.
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    std::string line(std::max(length, 0), '\0');
    std::vsnprintf(line.data(), line.size() + 1, format, again);
    va_end(again);
    va_end(arguments);
    writeLine(line);
}

namespace {
thread_local const std::string* askingPlace = nullptr;
}

// Keeps only a pointer, so place must outlive this object. Nested ones must end in reverse order,
// on the thread that made them.
AskedBy::AskedBy(const std::string& place) : before(std::exchange(askingPlace, &place)) {}

AskedBy::~AskedBy()
{
    askingPlace = before;
}

void logMissing(const std::string& kind, const std::string& name)
{
    const std::string entry = kind + ": " + name;
    {
        std::lock_guard lock(state().mutex);
        auto& missing = state().missing;
        // The place isn't part of entry, so a name missing in a second place isn't logged again.
        if (std::find(missing.begin(), missing.end(), entry) != missing.end())
            return;
        missing.push_back(entry);
    }
    const std::string place = askingPlace ? " (in " + *askingPlace + ")" : "";
    writeLine("missing " + entry + place);
}

void setLogSink(std::function<void(const std::string& line)> sink)
{
    std::lock_guard lock(state().mutex);
    state().sink = std::move(sink);
}

std::vector<std::string> missingNames()
{
    std::lock_guard lock(state().mutex);
    return state().missing;
}

void forgetMissingNames()
{
    std::lock_guard lock(state().mutex);
    state().missing.clear();
}

} // namespace engine
