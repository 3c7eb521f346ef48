/*
 * Asks the server for design tables newer than those in use and takes them over into the open
 * save. checkForUpdate compares versions, hands the reply to startDBhandle as background work and
 * records the new version when no problem comes back. startDBhandle attaches the unpacked file, if
 * one came, replaces the design tables from it and then runs the reply's SQL statements, both in
 * one transaction. Problems travel as short texts, and an empty one means success.
 */
#include "Classes/DataStore/UpgradeDataFromServer.h"

#include "Classes/Core/BackgroundWork.h"
#include "Classes/Core/Base64.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/Core/QovFileUtils.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/DataStore/TableUpdate.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_GetDbFile.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <memory>
#include <sqlite3.h>
#include <string_view>
#include <zlib.h>

using NetModelSpace::GetDbFile_s2c;

namespace {

const char* const versionKey = "localUpdatedDB_version";
const char* const source = "SourceDB";
constexpr int largestFile = 64 << 20;

GameDbMgrNetVersus& database()
{
    return GameDbMgrNetVersus::getInstance();
}

bool run(const std::string& sql)
{
    return database().run(sql);
}

void report(const std::string& problem)
{
    engine::log("no new design tables: %s", problem.c_str());
    ADSdk::getInstance().sendEventMap("updateLocolDB", {{"updateLocolDB", problem}});
}

// The server's statements may change what design tables hold and how they are made, nothing else.
int mayDo(void*, int action, const char* first, const char* second, const char* place, const char*)
{
    // Null names are refused before string_view could read them. `place` is the database's name,
    // so a write to the attached `source` or to temp is refused as well.
    const auto design = [&](const char* table) {
        return table && !tableUpdate::isPlayers(table) && place && std::string_view(place) == "main"
                   ? SQLITE_OK
                   : SQLITE_DENY;
    };
    switch (action) {
    case SQLITE_SELECT:
    case SQLITE_READ:
    case SQLITE_RECURSIVE:
        return SQLITE_OK;
    case SQLITE_FUNCTION:
        return std::string_view(second) == "load_extension" ? SQLITE_DENY : SQLITE_OK;
    case SQLITE_INSERT:
    case SQLITE_UPDATE:
    case SQLITE_DELETE:
    case SQLITE_CREATE_TABLE:
    case SQLITE_DROP_TABLE:
        return design(first);
    case SQLITE_CREATE_INDEX:
    case SQLITE_DROP_INDEX:
        return design(second);
    case SQLITE_REINDEX: // a new index is filled
        return SQLITE_OK;
    case SQLITE_ALTER_TABLE: // the database's name comes first
        return first && std::string_view(first) == "main" && second &&
                       !tableUpdate::isPlayers(second)
                   ? SQLITE_OK
                   : SQLITE_DENY;
    default:
        return SQLITE_DENY;
    }
}

bool updateWithSqlCmd(const std::vector<std::string>& statements)
{
    // SQLite asks mayDo while it compiles a statement, and a refusal makes that statement fail.
    // The hook holds for the whole connection, so it has to go before startDBhandle's DETACH,
    // which the default case would refuse.
    sqlite3_set_authorizer(database().handle(), mayDo, nullptr);
    const bool done = std::all_of(statements.begin(), statements.end(), run);
    sqlite3_set_authorizer(database().handle(), nullptr, nullptr);
    return done;
}

// "" when the file lies at the path.
std::string unpack(const GetDbFile_s2c& reply, const std::string& path)
{
    if (reply.uncompressSize < 0 || reply.uncompressSize > largestFile)
        return "memoryError";
    const std::string packed = base64_decode(reply.bufferStr);
    std::string file(static_cast<std::size_t>(reply.uncompressSize), '\0');
    // `size` goes in as the room there is and comes out as what was written. Longer data ends in
    // Z_BUF_ERROR, and shorter data is turned into Z_DATA_ERROR below: with 1000 bytes announced
    // and 900 unpacked, the answer is "uncompressSizeError-3".
    uLongf size = file.size();
    int result = uncompress(reinterpret_cast<Bytef*>(file.data()), &size,
                            reinterpret_cast<const Bytef*>(packed.data()), packed.size());
    if (result == Z_OK && size != file.size())
        result = Z_DATA_ERROR;
    if (result != Z_OK)
        return "uncompressSizeError" + std::to_string(result);
    return engine::files().write(path, file) ? "" : "fileWriteError";
}

bool isSound()
{
    return database()
                   .getQuery(std::string("PRAGMA ") + source + ".quick_check(1);")
                   .getStringField(0) == "ok" &&
           tableUpdate::fits(source);
}

} // namespace

void UpgradeDataFromServer::checkForUpdate(const std::function<void(bool)>& done)
{
    SocketSendMsgUtils_GetDbFile::sendMsg_GetDbFile(
        "checkForUpdateDB", getUpdatedDBVersion(),
        [done](bool success, const GetDbFile_s2c& reply, int code) {
            if (!success)
                report("serverError" + std::to_string(code));
            if (!success || reply.latestDBVersion <= getUpdatedDBVersion()) {
                answer(done, true);
                return;
            }
            // Shared by both functions, as the first one's result has to last until the second
            // reads it. After a problem the version stays as it was, so the same reply counts as
            // newer at the next check.
            const auto problem = std::make_shared<std::string>();
            BackgroundWork::run([reply, problem] { *problem = startDBhandle(reply); },
                                [done, problem, version = reply.latestDBVersion] {
                                    if (problem->empty())
                                        setUpdatedDBVersion(version);
                                    else
                                        report(*problem);
                                    answer(done, true);
                                });
        });
}

// Reading also writes: the larger number is stored again. With package tables at 320 and 318
// remembered, 320 is kept and sent to the server.
int UpgradeDataFromServer::getUpdatedDBVersion()
{
    // The package may be the newer one.
    const int version = std::max(dataVersion, engine::preferences().getInt(versionKey));
    engine::preferences().setInt(versionKey, version);
    engine::preferences().flush();
    return version;
}

void UpgradeDataFromServer::forgetUpdatedDBVersion()
{
    engine::preferences().remove(versionKey);
}

void UpgradeDataFromServer::setUpdatedDBVersion(int version)
{
    engine::preferences().setInt(versionKey, version);
    GameDataManager::getInstance().setVersionCode(version);
}

std::string UpgradeDataFromServer::startDBhandle(const GetDbFile_s2c& reply)
{
    // A reply may bring a file, statements or both. Without a file, the checks and the replacement
    // are skipped and the statements alone decide.
    const bool hasFile = !reply.bufferStr.empty() && reply.uncompressSize != 0;
    if (hasFile) {
        const std::string path = QovFileUtils::getWritablePathWithFileName("tempNetDB.db");
        if (const std::string problem = unpack(reply, path); !problem.empty())
            return problem;
        if (!run("ATTACH " + engine::sqlText(path) + " AS " + source + ";"))
            return "databaseError";
    }
    // The statements come after the replacement, so they work on the new tables, and one that
    // fails takes the replacement back with it.
    const bool done = (!hasFile || isSound()) && database().inTransaction([&] {
        return (!hasFile || tableUpdate::replaceDesignTables(source)) &&
               updateWithSqlCmd(reply.sql3CmdArray);
    });
    // Runs after a failure too, or the name would still be taken at the next ATTACH. SQLite
    // refuses DETACH inside a transaction, so it waits until that is over.
    if (hasFile)
        run(std::string("DETACH ") + source + ";");
    return done ? "" : "databaseError";
}
