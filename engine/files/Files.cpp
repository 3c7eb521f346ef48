#include "engine/files/Files.h"

#include "engine/base/Log.h"

#include <SDL2/SDL_rwops.h>

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <memory>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

namespace {
bool isFullPath(const std::string& name)
{
    return name.starts_with('/');
}

std::string join(const std::string& folder, const std::string& name)
{
    if (folder.empty() || folder.ends_with('/'))
        return folder + name;
    return folder + "/" + name;
}

// SDL also opens what a phone's package holds, where a path doesn't begin with "/".
using Opened = std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)>;
Opened open(const std::string& path)
{
    return {SDL_RWFromFile(path.c_str(), "rb"), SDL_RWclose};
}

bool isFile(const std::string& path)
{
    if (!isFullPath(path))
        return open(path) != nullptr;
    struct stat about;
    return stat(path.c_str(), &about) == 0 && S_ISREG(about.st_mode);
}

std::optional<std::string> readFile(const std::string& path)
{
    const Opened file = open(path);
    const auto size = file ? SDL_RWsize(file.get()) : -1;
    if (size < 0)
        return std::nullopt;
    std::string bytes(static_cast<std::size_t>(size), '\0');
    if (SDL_RWread(file.get(), bytes.data(), 1, bytes.size()) != bytes.size())
        return std::nullopt;
    return bytes;
}

const std::string unfinished = ".new";

// What a write left that never came to its end.
void removeUnfinished(const std::string& folder)
{
    std::error_code error;
    for (const auto& file : std::filesystem::directory_iterator(folder, error)) {
        const std::string ending = file.path().extension().string();
        if (ending.size() > unfinished.size() && ending.starts_with(unfinished) &&
            ending.find_first_not_of("0123456789", unfinished.size()) == ending.npos)
            std::remove(file.path().c_str());
    }
}

bool writeAll(const std::string& path, std::string_view bytes)
{
    std::FILE* file = std::fopen(path.c_str(), "wb");
    if (!file)
        return false;
    bool good = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    // The bytes must be on the disk before a rename makes them the only copy.
    good = std::fflush(file) == 0 && good;
    good = fsync(fileno(file)) == 0 && good;
    return std::fclose(file) == 0 && good;
}
} // namespace

void Files::setPackageRoot(const std::string& folder)
{
    std::lock_guard lock(mutex);
    root = folder;
}

bool Files::prepareFolder(const std::string& folder)
{
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error)
        log("no writable folder %s: %s", folder.c_str(), error.message().c_str());
    removeUnfinished(folder);
    return !error;
}

void Files::setWritableFolder(const std::string& folder)
{
    prepareFolder(folder);
    std::lock_guard lock(mutex);
    writable = folder;
}

std::string Files::writableFolder() const
{
    std::lock_guard lock(mutex);
    return join(writable.empty() ? "." : writable, "");
}

void Files::setSearchPaths(std::vector<std::string> newPaths)
{
    std::lock_guard lock(mutex);
    paths = std::move(newPaths);
}

void Files::addSearchPath(const std::string& path)
{
    std::lock_guard lock(mutex);
    paths.push_back(path);
}

void Files::reset()
{
    setSearchPaths({});
}

std::string Files::fullPath(const std::string& name) const
{
    if (name.empty())
        return "";
    std::vector<std::string> folders;
    {
        std::lock_guard lock(mutex);
        if (isFullPath(name) || name.starts_with(root + "/")) {
            folders.push_back("");
        } else {
            for (const std::string& path : paths)
                folders.push_back(isFullPath(path) ? path : join(root, path));
            folders.push_back(root);
        }
    }
    for (const std::string& folder : folders) {
        const std::string path = join(folder, name);
        if (isFile(path))
            return path;
    }
    return "";
}

bool Files::exists(const std::string& name) const
{
    return !fullPath(name).empty();
}

std::optional<std::string> Files::readBytes(const std::string& name) const
{
    const std::string path = fullPath(name);
    if (path.empty())
        return std::nullopt;
    auto bytes = readFile(path);
    if (!bytes)
        log("can't read %s: %s", path.c_str(), std::strerror(errno));
    return bytes;
}

std::string Files::readText(const std::string& name) const
{
    auto text = readBytes(name);
    if (!text)
        logMissing("file", name);
    return text ? std::move(*text) : "";
}

bool Files::write(const std::string& path, std::string_view bytes)
{
    static std::atomic<int> number{0};
    const std::string temporary = path + unfinished + std::to_string(++number);
    if (writeAll(temporary, bytes) && std::rename(temporary.c_str(), path.c_str()) == 0)
        return true;
    log("can't write %s: %s", path.c_str(), std::strerror(errno));
    std::remove(temporary.c_str());
    return false;
}

bool Files::copy(const std::string& from, const std::string& to)
{
    const auto bytes = readBytes(from);
    return bytes && write(to, *bytes);
}

bool Files::remove(const std::string& path)
{
    return std::remove(path.c_str()) == 0;
}

bool Files::rename(const std::string& from, const std::string& to)
{
    return std::rename(from.c_str(), to.c_str()) == 0;
}

Files& files()
{
    // Never destroyed: detached threads read until the process is gone.
    static auto* files = new Files();
    return *files;
}

} // namespace engine
