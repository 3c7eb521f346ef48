#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The files of the game: its package, which is read by name, and the writable folder, which is
// reached by full path only, because some files stand in both and a name means the package's.
// Every operation may be called on any thread.
class Files {
public:
    void setPackageRoot(const std::string& folder);
    // Makes the folder when it is not there, and clears what killed writes have left in it. False
    // when there is none now.
    static bool prepareFolder(const std::string& folder);
    // Prepares it, too.
    void setWritableFolder(const std::string& folder);
    // Ends with "/".
    std::string writableFolder() const;

    // A name is tried under each search path in this order, then under the package root.
    void setSearchPaths(std::vector<std::string> paths);
    void addSearchPath(const std::string& path);

    // These take a name or a full path. "" when there is no such file.
    std::string fullPath(const std::string& name) const;
    bool exists(const std::string& name) const;
    // A missing file reads as empty text, and is logged.
    std::string readText(const std::string& name) const;
    std::optional<std::string> readBytes(const std::string& name) const;

    // These take full paths, and say whether they succeeded. A file is replaced whole or not at
    // all.
    bool write(const std::string& path, std::string_view bytes);
    bool copy(const std::string& from, const std::string& to);
    bool remove(const std::string& path);
    bool rename(const std::string& from, const std::string& to);

    // Search paths start anew; the two folders stay.
    void reset();

private:
    mutable std::mutex mutex;
    std::string root, writable;
    std::vector<std::string> paths;
};

Files& files();

} // namespace engine
