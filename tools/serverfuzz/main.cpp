#include "tools/serverfuzz/Fuzz.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

// Lots of 10 000 messages, each with a new account and the next seed.
int main(int count, char** words)
{
    const int messages = count > 1 ? std::atoi(words[1]) : 100'000;
    const int first = count > 2 ? std::atoi(words[2]) : 1;
    constexpr int lot = 10'000;
    for (int i = 0; i * lot < messages; ++i) {
        std::string folder = std::filesystem::temp_directory_path() / "serverfuzz-XXXXXX";
        if (!mkdtemp(folder.data()))
            return 2;
        const std::string wrong =
            fuzzServer(folder, PACKAGE_DIR "/ResourcesV300/razoruvor.ur", lot, unsigned(first + i));
        std::filesystem::remove_all(folder);
        std::printf("seed %d: %s\n", first + i, wrong.empty() ? "good" : wrong.c_str());
        std::fflush(stdout);
        if (!wrong.empty())
            return 1;
    }
    return 0;
}
