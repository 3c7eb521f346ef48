#include "server/Rescue.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "server/Accounts.h"

#include <filesystem>
#include <fstream>

namespace server {

using engine::files;
using engine::log;

namespace {

// What SQLite keeps beside a database, and the file itself: last, as the next file of that name
// must not find the others.
const char* const parts[] = {"-wal", "-shm", ""};

// A copy of the file's first page. Without it nothing else is found, and it hardly ever changes.
std::string beginningOf(const std::string& path)
{
    return path + ".begin";
}

void keepBeginning(const std::string& path)
{
    constexpr std::size_t pageSize = 4096, sizeAt = 28, sizeLength = 4;
    std::string page(pageSize, '\0');
    std::ifstream(path, std::ios::binary).read(page.data(), std::streamsize(page.size()));
    // How long the file is, SQLite then sees for itself.
    page.replace(sizeAt, sizeLength, sizeLength, '\0');
    if (files().exists(beginningOf(path)) && files().readBytes(beginningOf(path)) == page)
        return;
    files().write(beginningOf(path), page);
}

// A damaged file may only be read, so its beginning is mended in a copy.
class Mended {
public:
    explicit Mended(const std::string& damaged) : path(damaged + ".mended")
    {
        removeAll();
        for (const char* part : parts)
            if (files().exists(damaged + part))
                files().copy(damaged + part, path + part);
        if (files().exists(beginningOf(damaged)))
            std::fstream(path, std::ios::in | std::ios::out | std::ios::binary)
                << files().readBytes(beginningOf(damaged)).value_or("");
    }
    ~Mended() { removeAll(); }
    Mended(const Mended&) = delete;
    Mended& operator=(const Mended&) = delete;

    const std::string path;

private:
    void removeAll() const
    {
        for (const char* part : parts)
            files().remove(path + part);
    }
};

bool isEmpty(const std::string& path)
{
    std::error_code error;
    return std::filesystem::file_size(path, error) == 0 && !error;
}

bool isDamaged(const std::string& path, const std::string& designPath)
{
    try {
        Database database(path, designPath);
        return database.row("PRAGMA main.quick_check(1)")["quick_check"].asString() != "ok";
    } catch (const DamagedDatabase& error) {
        log("server: %s", error.what());
        return true;
    }
}

// From one end up to the damage, or to the rows that came from the other end.
int copyRows(Database& from, Database& into, const std::string& table, const std::string& columns,
             const std::string& places, bool upwards)
{
    const std::string next =
        "SELECT rowid AS place, " + columns + " FROM " + table + " NOT INDEXED WHERE rowid " +
        (upwards ? "> ? ORDER BY rowid" : "< ? ORDER BY rowid DESC") + " LIMIT 1";
    const std::string copy =
        "INSERT OR IGNORE INTO " + table + "(rowid, " + columns + ") VALUES(?" + places + ")";
    int copied = 0;
    std::int64_t at = upwards ? INT64_MIN : INT64_MAX;
    try {
        for (Json row; !(row = from.row(next, at)).isNull();) {
            at = row["place"].asInt64();
            Json::Array values;
            for (const auto& [name, value] : row.members())
                values.push_back(value);
            try {
                const int more = into.runWith(copy, values);
                if (more == 0 && !upwards)
                    break;
                copied += more;
            } catch (const DatabaseError&) {
                // Its account is lost.
            }
        }
    } catch (const DamagedDatabase& error) {
        log("server: %s", error.what());
    }
    return copied;
}

void copyReadable(const std::string& path, Database& into)
{
    Transaction transaction(into);
    // Accounts first, as all else belongs to one.
    for (const Json& table : into.rows("SELECT name FROM main.sqlite_master WHERE type = 'table' "
                                       "AND name <> 'meta' ORDER BY rowid")) {
        const std::string name = table["name"].asString();
        std::string columns, places;
        for (const Json& column : into.rows("SELECT name FROM pragma_table_info(?)", name)) {
            columns += (columns.empty() ? "" : ", ") + column["name"].asString();
            places += ", ?";
        }
        try {
            // Opened anew, as an error in one table spoils the next statements.
            Database from(path);
            const int copied = copyRows(from, into, name, columns, places, true);
            log("server: saved %d rows of %s",
                copied + copyRows(from, into, name, columns, places, false), name.c_str());
        } catch (const DamagedDatabase& error) {
            log("server: lost %s: %s", name.c_str(), error.what());
        }
    }
    transaction.commit();
}

// What an account has lost it has again as a new player has it.
void fillGaps(Database& database)
{
    Transaction transaction(database);
    std::mt19937 luck;
    for (const Json& account : database.rows("SELECT id FROM account")) {
        Call call{database, account["id"].asInt(), std::int64_t(engine::secondsSince1970()), luck,
                  false};
        addNewRows(call);
        for (int kind = 0; kind <= skillKind; ++kind)
            keepOneInUse(call, kind);
    }
    transaction.commit();
}

} // namespace

std::string rescueAccounts(const std::string& path, const std::string& designPath)
{
    const std::string fresh = path + ".saved";
    // The program ended between the two renames below.
    if (!files().exists(path) && files().exists(fresh))
        files().rename(fresh, path);
    // SQLite would take an empty one for new, and throw away what lies beside it.
    if (!isEmpty(path) && !isDamaged(path, designPath)) {
        keepBeginning(path);
        return "";
    }

    for (const char* part : parts)
        files().remove(fresh + part);
    {
        Database database(fresh, designPath);
        copyReadable(Mended(path).path, database);
        fillGaps(database);
    }
    std::string kept = path + ".kept";
    for (int number = 2; files().exists(kept); ++number)
        kept = path + ".kept" + std::to_string(number);
    for (const char* part : parts)
        if (files().exists(path + part) && !files().rename(path + part, kept + part))
            throw DatabaseError(path + " is damaged, and can't be put aside");
    files().rename(fresh, path);
    keepBeginning(path);
    log("server: %s was damaged: kept as %s", path.c_str(), kept.c_str());
    return kept;
}

} // namespace server
