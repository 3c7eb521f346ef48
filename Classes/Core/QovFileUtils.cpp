#include "Classes/Core/QovFileUtils.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"

using engine::files;

namespace {
const char* const journals[] = {"-journal", "-wal", "-shm"};
}

std::string QovFileUtils::getFullPathWithFileName(const std::string& name)
{
    return files().fullPath(name);
}

std::string QovFileUtils::getWritablePathWithFileName(const std::string& name)
{
    return files().writableFolder() + name;
}

bool QovFileUtils::isFileExistAndNotEmpty_WithFullPath(const std::string& path)
{
    return files().exists(path);
}

bool QovFileUtils::copyFile_WithFullPath(const std::string& source, const std::string& destination,
                                         bool)
{
    engine::log("copyFile_WithFullPath source=%s, dest=%s", source.c_str(), destination.c_str());
    const auto bytes = files().readBytes(source);
    if (!bytes || bytes->empty()) {
        engine::log("copyFile_WithFullPath error ==> sourceFileFullPath == null!");
        return false;
    }
    if (!files().write(destination, *bytes))
        return false;
    engine::log("copy file end ==> succeed!");
    return true;
}

bool QovFileUtils::deleteFile_WithFullPath(const std::string& path)
{
    return files().exists(path) && files().remove(path);
}

void QovFileUtils::deleteDataBase(const std::string& path)
{
    deleteFile_WithFullPath(path);
    for (const char* part : journals)
        deleteFile_WithFullPath(path + part);
}

bool QovFileUtils::putAside(const std::string& path)
{
    std::string aside = path + ".kept";
    for (int number = 2; files().exists(aside); ++number)
        aside = path + ".kept" + std::to_string(number);
    if (files().exists(path)) {
        if (!files().rename(path, aside))
            return false;
        engine::log("%s was there already: kept as %s", path.c_str(), aside.c_str());
    }
    for (const char* part : journals)
        if (files().exists(path + part) && !files().rename(path + part, aside + part))
            return false;
    return true;
}

bool QovFileUtils::backUp(const std::string& source, const std::string& destination)
{
    const auto bytes = files().readBytes(source);
    if (!bytes)
        return false;
    if (files().exists(destination)) {
        if (files().readBytes(destination) == bytes)
            return true;
        if (!putAside(destination))
            return false;
    }
    return files().write(destination, *bytes);
}
