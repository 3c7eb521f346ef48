#include "Classes/Core/QovFileUtils.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"

using engine::files;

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
