// Runs each benchmark in a process of its own, so that it measures the same alone and among others:
// a driver told to draw nothing stays so, and memory, caches and pictures stay behind.
// What the game logs meanwhile goes to a file beside the program.

#include <benchmark/benchmark.h>

#include <cstdio>
#include <filesystem>
#include <iostream>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace {

void readArguments(std::vector<char*> arguments, const char* last)
{
    std::string added = last;
    arguments.push_back(added.data());
    int count = int(arguments.size());
    benchmark::Initialize(&count, arguments.data());
    if (benchmark::ReportUnrecognizedArguments(count, arguments.data()))
        std::exit(1);
}

// One table for all of them
class Lines : public benchmark::ConsoleReporter {
public:
    Lines(std::size_t widest, bool first) : ConsoleReporter(OO_None), widest(widest), first(first)
    {
        printed_header_ = !first;
        SetErrorStream(&std::cout);
    }
    bool ReportContext(const Context& context) override
    {
        if (first)
            ConsoleReporter::ReportContext(context);
        name_field_width_ = widest;
        return true;
    }

private:
    std::size_t widest;
    bool first;
};

} // namespace

int main(int count, char** words)
{
    const std::vector<char*> arguments(words, words + count);
    readArguments(arguments, "--benchmark_list_tests=true");
    std::stringstream list;
    benchmark::ConsoleReporter listing;
    listing.SetOutputStream(&list);
    benchmark::RunSpecifiedBenchmarks(&listing);
    if (count > 1 && std::string(words[1]) == "--benchmark_list_tests") {
        std::printf("%s", list.str().c_str());
        return 0;
    }

    std::vector<std::string> names;
    std::size_t widest = 0;
    for (std::string name; std::getline(list, name);) {
        widest = std::max(widest, name.size());
        names.push_back(name);
    }
    if (names.empty())
        return 1;
    const std::string log = std::filesystem::read_symlink("/proc/self/exe").string() + ".log";
    if (!std::freopen(log.c_str(), "w", stderr)) {
        std::printf("%s can't be written\n", log.c_str());
        return 1;
    }
    std::setvbuf(stderr, nullptr, _IONBF, 0); // the last words before a crash, too
    bool allRan = true;
    for (const std::string& name : names) {
        std::fflush(nullptr);
        const pid_t child = fork();
        if (child == 0) {
            readArguments(arguments, "--benchmark_list_tests=false");
            Lines lines(widest, name == names.front());
            benchmark::RunSpecifiedBenchmarks(&lines, "^" + name + "$");
            return 0;
        }
        int status = 0;
        if (child < 0 || waitpid(child, &status, 0) != child || status != 0) {
            std::printf("%s failed\n", name.c_str());
            allRan = false;
        }
    }
    std::printf("The game's log: %s\n", log.c_str());
    return allRan ? 0 : 1;
}
