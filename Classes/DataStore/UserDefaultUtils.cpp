#include "Classes/DataStore/UserDefaultUtils.h"

#include "Classes/Core/QovFileUtils.h"
#include "engine/files/Preferences.h"

#include <filesystem>
#include <string>

namespace {

std::string nameWith(const std::string& suffix)
{
    return std::filesystem::path(engine::preferences().path()).stem().string() + suffix;
}

bool backUp(const std::string& suffix)
{
    engine::preferences().flush();
    const std::filesystem::path path = engine::preferences().path();
    const std::string name = nameWith(suffix + ".xml");
    const std::string beside = path.parent_path() / name;
    const std::string writable = QovFileUtils::getWritablePathWithFileName(name);
    if (beside != writable)
        QovFileUtils::backUp(path, beside);
    return QovFileUtils::backUp(path, writable);
}

} // namespace

bool UserDefaultUtils::backupOldVersionUserDefault(int version)
{
    return backUp("_v" + std::to_string(version));
}

bool UserDefaultUtils::backUpBetaVersionUserDefault(int version)
{
    return backUp("_beta_v" + std::to_string(version));
}

void UserDefaultUtils::rollbackUserDefault()
{
    const int version = engine::preferences().getInt("UserDefault_backupVersion");
    engine::preferences().switchTo(nameWith("_v" + std::to_string(version)));
}
