/*
 * Finds the folder where Android keeps an app's preferences, moves the preferences there, and
 * makes and restores copies of them. Both kinds of backup go through backUp(), which names the
 * copy after the open file and a suffix. rollbackUserDefault builds such a name from the version
 * stored in the preferences and switches to that copy.
 */
#include "Classes/DataStore/UserDefaultUtils.h"

#include "Classes/Core/QovFileUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <filesystem>
#include <string>

using engine::files;

namespace {

std::string nameWith(const std::string& suffix)
{
    return std::filesystem::path(engine::preferences().path()).stem().string() + suffix;
}

std::string besidePreferences(const std::string& name)
{
    return std::filesystem::path(engine::preferences().path()).replace_filename(name);
}

bool backUp(const std::string& suffix)
{
    // Values still in memory have to reach the file before it is copied.
    engine::preferences().flush();
    const std::string path = engine::preferences().path();
    const std::string name = nameWith(suffix + ".xml");
    const std::string beside = besidePreferences(name);
    const std::string writable = QovFileUtils::getWritablePathWithFileName(name);
    // While the preferences lie in the writable folder, both paths are the same and the copy below
    // is enough. Only that one's result is returned.
    if (beside != writable)
        QovFileUtils::backUp(path, beside);
    return QovFileUtils::backUp(path, writable);
}

} // namespace

std::string UserDefaultUtils::getFolderFullPathForUserDefault_Android()
{
    const std::string package = ADSdk::getAndroidPackageName();
    engine::log("getFolderFullPathForUserDefault_Android androidPackageName = %s", package.c_str());
    // The name becomes part of a path, where a slash or a leading dot could lead to another
    // folder.
    if (package.empty() || package.starts_with('.') || package.find('/') != std::string::npos)
        return "";
    // The apps of a phone's second user, and those on a card, have their data elsewhere. The
    // writable folder lies in it.
    const std::string writable = files().writableFolder(), own = "/" + package + "/";
    // In "/data/user/10/com.example.game/files/" the match is at 13, which gives
    // "/data/user/10/com.example.game/shared_prefs/".
    const std::size_t place = writable.rfind(own);
    return (place == std::string::npos ? "/data/data" : writable.substr(0, place)) + own +
           "shared_prefs/";
}

std::string UserDefaultUtils::getFullPathForUserDefault_Android()
{
    const std::string folder = getFolderFullPathForUserDefault_Android();
    return folder.empty() ? "" : folder + engine::preferencesFile;
}

void UserDefaultUtils::openUserDefault_Android()
{
    const std::string folder = getFolderFullPathForUserDefault_Android();
    if (folder.empty() || !engine::Files::prepareFolder(folder))
        return;
    // A file already at `path` is put aside first, and the move is tried only if that worked.
    // After a move the earlier file is gone, so later starts go straight to opening.
    const std::string earlier = QovFileUtils::getWritablePathWithFileName(engine::preferencesFile);
    const std::string path = folder + engine::preferencesFile;
    // Of two files, the game was last played with the one in the writable folder.
    if (files().exists(earlier) &&
        !(QovFileUtils::putAside(path) && files().rename(earlier, path))) {
        engine::log("the preferences can't move to %s", folder.c_str());
        return;
    }
    engine::openPreferencesIn(folder);
}

bool UserDefaultUtils::backupOldVersionUserDefault(int version)
{
    engine::log("backupOldVersionUserDefault ==> start!");
    const bool made = backUp("_v" + std::to_string(version));
    engine::log("backupOldVersionUserDefault ==> end!");
    return made;
}

bool UserDefaultUtils::backUpBetaVersionUserDefault(int version)
{
    return backUp("_beta_v" + std::to_string(version));
}

void UserDefaultUtils::rollbackUserDefault()
{
    // Read before the switch, since afterwards the values come from the copy. For 212, `name` ends
    // in "_v212" for switchTo, and `file` adds the ".xml" for copying.
    const int version = engine::preferences().getInt("UserDefault_backupVersion");
    const std::string name = nameWith("_v" + std::to_string(version)), file = name + ".xml";
    // A copy from before the preferences moved lies in the writable folder alone.
    if (!files().exists(besidePreferences(file)))
        files().copy(QovFileUtils::getWritablePathWithFileName(file), besidePreferences(file));
    engine::preferences().switchTo(name);
}
