/*
 * Carries a player from a save with the old tables into a fresh copy of the packaged database.
 * migrate backs the save up, works on a copy of it that refresh repairs, and lets makeNewSave fill
 * a new file, which is then renamed over the live one. beginAnew takes the same last steps without
 * a working copy, so of the old player only the money in the preferences comes along. The steps
 * are linked by files: whether the working copy exists decides if there is an old player to read,
 * which is why both begin with clearUp.
 */
#include "Classes/DataStore/OldLayout.h"

#include "Classes/Core/QovFileUtils.h"
#include "Classes/DataStore/UserDefaultUtils.h"
#include "engine/base/Log.h"
#include "engine/data/CppSQLite3.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

using engine::CppSQLite3DB;
using engine::sqlText;

namespace {

constexpr int newestVersion = 212;

std::string writable(const std::string& name)
{
    return QovFileUtils::getWritablePathWithFileName(name);
}

std::string livePath()
{
    return writable(GameDataVersionController::getDataBaseFilePath());
}

// Lies in the same directory as the live save, so putting it in place is a mere rename.
std::string newPath()
{
    return livePath() + ".new";
}

std::string workingPath()
{
    return writable("dazerarav_iradForMigrate.db");
}

// The number of changed rows can't tell success, since a statement that matches nothing changes 0
// rows and is still fine.
bool run(CppSQLite3DB& database, const std::string& sql)
{
    database.execDML(sql);
    return !database.lastCallFailed();
}

// With "" the file can't be read.
std::string layoutOf(const std::string& path)
{
    CppSQLite3DB save;
    // A missing save is answered like an unreadable one, so isThere and isUnknown are both false
    // for it.
    if (!GameDataVersionController::hasSave() || !save.open(path))
        return "";
    // Gives "playerBase" for the old layout, "UserInfo" for today's, and "UserInfo playerBase" if
    // both tables exist. With neither, group_concat yields NULL and the default "unknown" is
    // returned.
    auto tables = save.execQuery("SELECT group_concat(name, ' ') FROM (SELECT name FROM "
                                 "sqlite_master WHERE type = 'table' AND name IN ('UserInfo', "
                                 "'playerBase') ORDER BY name);");
    return save.lastCallFailed() ? "" : tables.getStringField(0, "unknown");
}

// Whether the player can be read; damage elsewhere costs no more than what lies there. Also takes
// back what a crash left half written: a copy without its journal would be damaged.
bool hasReadablePlayer(const std::string& path)
{
    CppSQLite3DB save;
    if (!save.open(path))
        return false;
    // Only an error counts: an empty playerBase is readable too, and takePlayer then leaves the
    // package's player.
    const auto player = save.execQuery("SELECT * FROM playerBase LIMIT 1;");
    return !save.lastCallFailed();
}

bool backUp(int version)
{
    const std::string number = std::to_string(version);
    const std::string strokes = writable("gameData.json");
    // Missing strokes are no obstacle, but strokes that can't be copied stop the migration. For
    // version 208 the copies are gameData_v208.json and badminton_v208.db.
    if (engine::files().exists(strokes) &&
        !QovFileUtils::backUp(strokes, writable("gameData_v" + number + ".json")))
        return false;
    return QovFileUtils::backUp(livePath(), writable("badminton_v" + number + ".db")) &&
           UserDefaultUtils::backupOldVersionUserDefault(version);
}

// What the design of version 212 changed in the tables of the versions before. A save may lack one
// of them: without "main" its statement would mean the design's.
struct Repair {
    // Inclusive: the repair is for saves of this version and older ones.
    int lastVersion;
    const char* wanted; // a number other than 0: it is
    std::vector<const char*> statements;
};
// Tried from top to bottom. A save of version 205 skips only the entry for 202; one of version 211
// gets no further than the first two, and the second only if its query asks for it.
const Repair repairs[] = {
    {211,
     "SELECT 1",
     {"DELETE FROM main.AIData", "REPLACE INTO main.AIData SELECT * FROM SourceDB.AIData"}},
    {211,
     "SELECT count(*) = 0 FROM equip WHERE unlockType = 'ranking' AND price = 0",
     {"REPLACE INTO main.equip SELECT * FROM SourceDB.equip WHERE unlockType = 'ranking' AND price "
      "= "
      "0"}},
    {202,
     "SELECT count(*) = 0 FROM equip WHERE name = 'SANTA' AND type = 'Body'",
     {"REPLACE INTO main.equip SELECT * FROM SourceDB.equip WHERE name = 'SANTA' AND type = "
      "'Body'"}},
    {206,
     "SELECT 1",
     {"DROP TABLE IF EXISTS main.animation",
      "CREATE TABLE main.animation (type char(32), spineName char(32), typeID int, locked bool)",
      "INSERT INTO main.animation SELECT * FROM SourceDB.animation"}},
    {209,
     "SELECT 1",
     {"REPLACE INTO main.equip SELECT * FROM SourceDB.equip WHERE unlockType = 'redPackets'",
      "REPLACE INTO main.equip SELECT * FROM SourceDB.equip WHERE name = 'NewYear'"}},
    {210,
     "SELECT count(*) > 1 FROM equip WHERE type = 'Shoes' AND name = 'SANTA'",
     {"DELETE FROM main.equip WHERE type = 'Shoes' AND name = 'SANTA'",
      "REPLACE INTO main.equip SELECT * FROM SourceDB.equip WHERE type = 'Shoes' AND name = "
      "'SANTA'"}},
};

// Each repair by itself: none may cost the player his save.
void refresh(int version)
{
    const std::string design = writable("badminton_new.db");
    CppSQLite3DB save;
    // If copying, opening or attaching fails, the repairs are left out and the migration goes on
    // with the tables as they are.
    if (QovFileUtils::copyFile_WithFullPath(
            QovFileUtils::getFullPathWithFileName("badminton_v212.db"), design, true) &&
        save.open(workingPath()) && run(save, "ATTACH " + sqlText(design) + " AS SourceDB;")) {
        for (const Repair& repair : repairs)
            if (version <= repair.lastVersion && save.execScalar(repair.wanted) != 0)
                save.inTransaction([&] {
                    // Stops at the first statement that fails and reports it to the transaction,
                    // so that a DELETE isn't kept without the REPLACE that should follow it.
                    return std::ranges::all_of(repair.statements, [&](const char* statement) {
                        return run(save, statement);
                    });
                });
        run(save, "DETACH SourceDB;");
    }
    // The design file was attached to this connection, so the connection is closed before the file
    // is deleted.
    save.close();
    QovFileUtils::deleteDataBase(design);
    if (version < 211)
        engine::preferences().setInt("RedBagWinTimes", 0);
}

// Items are known again by their names. Some clothes of festivals were heads once, and are whole
// outfits now.
void own(CppSQLite3DB& save, const std::string& oldKind, const std::string& oldName)
{
    // Nothing was worn in that place, so there is nothing to look for or to log.
    if (oldName.empty())
        return;
    // Body with SANTA becomes Skin with Christmas, and Body with NewYear becomes Skin with
    // NewYear. Any other Body becomes a Head of the same name, while Shoes with SANTA stay as they
    // are.
    const bool isOutfit = oldKind == "Body" && (oldName == "NewYear" || oldName == "SANTA");
    const std::string kind = isOutfit ? "Skin" : oldKind == "Body" ? "Head" : oldKind;
    const std::string name = isOutfit && oldName == "SANTA" ? "Christmas" : oldName;
    // The kind becomes part of the table names and can't be quoted like the name, so callers may
    // pass only known kinds. No changed row means that today's design has no such item.
    if (save.execDML("UPDATE User" + kind +
                     "Info SET OwnState = 1, UnlockState = 1, BuyState = 1 WHERE ID IN "
                     "(SELECT ID FROM " +
                     kind + "Info WHERE Name = " + sqlText(name) + ");") == 0)
        engine::log("the old save's %s %s has no successor", oldKind.c_str(), oldName.c_str());
}

void takeItems(CppSQLite3DB& old, CppSQLite3DB& save)
{
    // Also keeps other types of the old table out of own, where they would name tables that don't
    // exist.
    constexpr std::array kinds = {"Body", "Pants", "Racket", "Shirt", "Shoes", "Skill", "Socks"};
    auto item = old.execQuery("SELECT type, name FROM equip WHERE ifnull(owned, 0) <> 0;");
    for (; !item.eof(); item.nextRow())
        if (const std::string kind = item.getStringField(0); std::ranges::count(kinds, kind))
            own(save, kind, item.getStringField(1));
}

// Training was a level for each of three abilities then; what it had cost counts as experience.
int getExperience(const engine::CppSQLite3Query& player)
{
    // Entry i is the cost of going from level i to i + 1. With 20 points and levels 2, 1 and 0 the
    // result is 20 + (5 + 30) + 5 = 60. Three abilities at level 10 cost 3 * 2215 = 6645, which
    // the limit below cuts to 6630.
    constexpr std::array costs = {5, 30, 50, 80, 120, 180, 250, 350, 500, 650};
    constexpr int most = 6630;
    int experience = std::clamp(player.getIntField("points"), 0, most);
    for (const char* ability : {"agility", "endurance", "technic"}) {
        // Keeps a damaged or too high level from reading past the end of costs.
        const int level = std::clamp(player.getIntField(ability), 0, int(costs.size()));
        for (int i = 0; i < level; ++i)
            experience += costs[i];
    }
    return std::min(experience, most);
}

// Spends the experience level by level. If levels 1 and 2 want 100 and 200, then 250 gives level 2
// with 150 left over. With an empty LevelInfo it stays at level 1 with everything left.
std::pair<int, int> getLevelAndRest(CppSQLite3DB& save, int experience)
{
    int level = 1;
    auto query = save.execQuery("SELECT ID, UpgradeExp FROM LevelInfo ORDER BY ID;");
    for (; !query.eof(); query.nextRow()) {
        level = query.getIntField(0);
        const int wanted = query.getIntField(1);
        // A level that wants nothing has no next one, so the climb ends there and the rest is
        // kept.
        if (wanted <= 0 || experience < wanted)
            break;
        experience -= wanted;
    }
    return {level, experience};
}

// It lay in the preferences.
void takeMoney(CppSQLite3DB& save)
{
    // Amounts below zero are taken as 0.
    const auto money = [](const char* key) {
        return std::to_string(std::max(0, engine::preferences().getInt(key)));
    };
    save.execDML("UPDATE UserInfo SET CoinsNum = " + money("goldNum") +
                 ", TicketsNum = " + money("ticketsNum") + ";");
}

void takePlayer(CppSQLite3DB& old, CppSQLite3DB& save)
{
    auto player = old.execQuery("SELECT * FROM playerBase LIMIT 1;");
    if (player.eof())
        return;
    std::string changes;
    // An empty text is left out, so the value from the package stays. Each part ends in a comma
    // because Sex always follows.
    for (const auto& [column, now] :
         {std::pair{"name", "Name"}, {"hairColor", "HairColor"}, {"bodyColor", "BodyColor"}})
        if (const std::string text = player.getStringField(column); !text.empty())
            changes += std::string(now) + " = " + sqlText(text) + ", ";
    // The steps are read from the new save, so the old experience is measured by today's levels.
    const auto [level, rest] = getLevelAndRest(save, getExperience(player));
    save.execDML("UPDATE UserInfo SET " + changes +
                 "Sex = " + (player.getIntField("male") != 0 ? "1" : "2") +
                 ", Level = " + std::to_string(level) + ", LevelExp = " + std::to_string(rest) +
                 ", RanksNum = " + std::to_string(std::max(0, player.getIntField("rank"))) + ";");

    // What was worn is owned as well, even if equip doesn't say so. It is not put on in the new
    // save. Headwear goes in as Body, which own turns into Head or Skin.
    for (const auto& [column, kind] : {std::pair{"headwear", "Body"},
                                       {"skill", "Skill"},
                                       {"shirt", "Shirt"},
                                       {"socks", "Socks"},
                                       {"racket", "Racket"},
                                       {"pants", "Pants"},
                                       {"shoe", "Shoes"}})
        own(save, kind, player.getStringField(column));
}

void takeTasks(CppSQLite3DB& old, CppSQLite3DB& save)
{
    auto task = old.execQuery(
        "SELECT taskLevel, curNum, allFinished, taskId FROM task WHERE taskId <= 13;");
    // Only updates: a task that the new save doesn't have is passed over.
    for (; !task.eof(); task.nextRow())
        save.execDML("UPDATE task SET taskLevel = " + std::to_string(task.getIntField(0)) +
                     ", curNum = " + std::to_string(task.getIntField(1)) +
                     ", allFinished = " + std::to_string(task.getIntField(2)) +
                     " WHERE taskId = " + std::to_string(task.getIntField(3)) + ";");
}

// A thank-you that stands ready to be opened.
void addChests(CppSQLite3DB& save)
{
    // Fills at most three unlocked, empty holders, lowest holderId first; with one free holder
    // there is just one chest.
    save.execDML("UPDATE UserChestInfo SET hasChest = 1, chestId = 2, startOpenTime = 100 "
                 "WHERE holderId IN (SELECT holderId FROM UserChestInfo WHERE isUnlocked <> 0 AND "
                 "hasChest = 0 ORDER BY holderId LIMIT 3);");
}

bool makeNewSave()
{
    // Not attached to each other: damage in one would stop all work on both.
    CppSQLite3DB old, save;
    // True after migrate has made its working copy, false for beginAnew.
    const bool hasOld = engine::files().exists(workingPath());
    if (!QovFileUtils::copyFile_WithFullPath(
            QovFileUtils::getFullPathWithFileName(GameDataVersionController::getDataBaseFileName()),
            newPath(), true) ||
        !save.open(newPath()) || (hasOld && !old.open(workingPath())))
        return false;
    // Everything goes in as one transaction, which also spares a write to disk for each item.
    return save.inTransaction([&] {
        takeMoney(save);
        // What the old save lacks is logged, and costs nothing else.
        if (hasOld) {
            takePlayer(old, save);
            takeItems(old, save);
            takeTasks(old, save);
        }
        addChests(save);
        return true;
    });
}

// Before the new save takes its place: afterwards nothing would tell that these are due.
void noteMigration(int version)
{
    engine::Preferences& preferences = engine::preferences();
    preferences.setInt("UserDefault_backupVersion", version);
    preferences.setInt("UpgradeRewardsState", 1);
    preferences.setBool("userDataNeedToUpload", true);
    // Written out now, so the notes aren't lost if the game ends right after the rename.
    preferences.flush();
}

// The live save is untouched until the rename at the end; a failure before it leaves the player
// with what he had.
bool putNewSaveInPlace(int version)
{
    if (!makeNewSave())
        return false;
    noteMigration(version);
    return engine::files().rename(newPath(), livePath());
}

} // namespace

// Only true if playerBase is there without UserInfo: a save with both tables isn't migrated.
bool oldLayout::isThere()
{
    return layoutOf(livePath()) == "playerBase";
}

bool oldLayout::isUnknown()
{
    return layoutOf(livePath()) == "unknown";
}

// Removes the new file and the working copy only. The live save and the numbered backups stay.
void oldLayout::clearUp()
{
    QovFileUtils::deleteDataBase(newPath());
    QovFileUtils::deleteDataBase(workingPath());
}

DataProblem oldLayout::beginAnew(int version)
{
    // A working copy left by an interrupted migration would otherwise be read by makeNewSave as
    // this player's old save.
    clearUp();
    const bool done = putNewSaveInPlace(version);
    clearUp();
    engine::log("the save of version %d is gone, its money %s", version, done ? "stays" : "waits");
    return done ? DataProblem::none : DataProblem::notWritable;
}

DataProblem oldLayout::migrate(int version)
{
    // Comes before any check, so leftovers are gone even if the save turns out to be damaged.
    clearUp();
    if (!hasReadablePlayer(livePath()))
        return DataProblem::damaged;
    // Never from the backup, which may be an earlier save's.
    bool done =
        backUp(version) && QovFileUtils::copyFile_WithFullPath(livePath(), workingPath(), true);
    // A save of version 212 already has that design and needs no repairs.
    if (done && version < newestVersion)
        refresh(version);
    // Runs only if the backups and the working copy succeeded. Any failure up to here ends as
    // notWritable, with the live save still in place.
    done = done && putNewSaveInPlace(version);
    clearUp();
    engine::log("the save of version %d %s", version, done ? "has a new layout" : "stays as it is");
    return done ? DataProblem::none : DataProblem::notWritable;
}
