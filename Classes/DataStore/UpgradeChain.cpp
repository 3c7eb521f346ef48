#include "Classes/DataStore/UpgradeChain.h"

#include "Classes/Core/QovFileUtils.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/DataStore/ItemTables.h"
#include "Classes/DataStore/TableUpdate.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <algorithm>
#include <array>
#include <cstdint>

using engine::sqlText;

namespace {

const std::string packageName = "SourceDB_Migrate_from300To301";
// Older saves hold items for sale that could not be bought yet.
constexpr int lastVersionWithLockedSales = 317;
constexpr int hatOfAllPlayers = 11;

GameDbMgrNetVersus& database()
{
    return GameDbMgrNetVersus::getInstance();
}

bool run(const std::string& sql)
{
    return database().run(sql);
}

bool unlockItemsForSale()
{
    bool done = run("UPDATE UserHeadInfo SET UnlockState = 1 WHERE ID = " +
                    std::to_string(hatOfAllPlayers) + ";");
    for (const ItemKind& kind : itemKinds())
        done = done && run("UPDATE " + kind.user.name + " SET UnlockState = 1 WHERE ID IN " +
                           "(SELECT ID FROM " + kind.base.name + " WHERE UnlockType = 1);");
    return done;
}

std::string packagePath()
{
    return QovFileUtils::getFullPathWithFileName(GameDataVersionController::getDataBaseFileName());
}

// The package's tables leave a number of their content here.
int contentNumber(const std::string& source)
{
    return database().execScalar("PRAGMA " + source + ".application_id;");
}

} // namespace

bool AssemblerOfUpgradeChain::canUpgrade(int version)
{
    // NOT_BUILT_YET: the steps from these versions; such saves are refused and stay as they are.
    constexpr std::array<int, 6> withStepsOfTheirOwn = {212, 300, 301, 302, 310, 311};
    return version > withStepsOfTheirOwn.front() && version < dataVersion &&
           std::find(withStepsOfTheirOwn.begin(), withStepsOfTheirOwn.end(), version) ==
               withStepsOfTheirOwn.end();
}

bool AssemblerOfUpgradeChain::startUpgrade(int version)
{
    // A copy, as the package may lie where the database can't open it.
    const std::string copy = QovFileUtils::getWritablePathWithFileName(packageName + ".db");
    if (!QovFileUtils::copyFile_WithFullPath(packagePath(), copy, true))
        return false;
    const bool done =
        run("ATTACH " + sqlText(copy) + " AS " + packageName + ";") &&
        database().inTransaction([version] {
            if (!tableUpdate::replaceDesignTables(packageName) ||
                !tableUpdate::addNewPlayersRows(packageName))
                return false;
            if (version <= lastVersionWithLockedSales && !unlockItemsForSale())
                return false;
            return run("PRAGMA main.application_id = " +
                       std::to_string(contentNumber(packageName)) + ";") &&
                   run("PRAGMA main.user_version = " + std::to_string(dataVersion) + ";");
        });
    run("DETACH " + packageName + ";");
    QovFileUtils::deleteFile_WithFullPath(copy);
    engine::log("the save of version %d is %s", version, done ? "up to date" : "left as it is");
    return done;
}

bool AssemblerOfUpgradeChain::isPackageNewer()
{
    // In a database file's header, high byte first.
    constexpr std::size_t place = 68;
    const std::string header = engine::files().readBytes(packagePath()).value_or("");
    if (header.size() < place + 4)
        return false;
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < 4; ++i)
        number = number << 8 | static_cast<unsigned char>(header[place + i]);
    return static_cast<int>(number) != contentNumber("main");
}
