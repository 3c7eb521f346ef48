#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

// An empty folder that goes away with the test.
class TemporaryFolder {
public:
    TemporaryFolder()
    {
        std::string name = std::filesystem::temp_directory_path() / "game-test-XXXXXX";
        path = mkdtemp(name.data()) + std::string("/");
    }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    // Ends with "/".
    std::string path;
};
