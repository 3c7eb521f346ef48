#include "server/Database.h"

#include <sqlite3.h>

namespace server {

namespace {

const char* const tables = R"(BEGIN;
CREATE TABLE IF NOT EXISTS meta(key TEXT PRIMARY KEY, value);
INSERT OR IGNORE INTO meta VALUES('version', 1);
CREATE TABLE IF NOT EXISTS account(
  id INTEGER PRIMARY KEY, cid INTEGER NOT NULL, key TEXT NOT NULL, name TEXT, sex INTEGER,
  hair TEXT, body TEXT, level INTEGER, exp INTEGER, coins INTEGER CHECK(coins >= 0),
  diamonds INTEGER CHECK(diamonds >= 0), tickets INTEGER CHECK(tickets >= 0),
  pieces INTEGER CHECK(pieces >= 0), ranks INTEGER, google_name TEXT, created INTEGER,
  login_time INTEGER, updated INTEGER, holder TEXT, msg_floor INTEGER DEFAULT 0, UNIQUE(cid, key));
CREATE INDEX IF NOT EXISTS account_key ON account(key);
CREATE INDEX IF NOT EXISTS account_holder ON account(holder);
CREATE TABLE IF NOT EXISTS kv(
  account INTEGER REFERENCES account(id), name TEXT, value TEXT, PRIMARY KEY(account, name));
CREATE TABLE IF NOT EXISTS item(
  account INTEGER REFERENCES account(id), kind INTEGER, id INTEGER, level INTEGER, used INTEGER,
  active INTEGER, owned INTEGER, unlocked INTEGER, bought INTEGER, points INTEGER DEFAULT 0,
  PRIMARY KEY(account, kind, id));
CREATE TABLE IF NOT EXISTS talent(
  account INTEGER REFERENCES account(id), id INTEGER, active INTEGER, owned INTEGER,
  seq INTEGER DEFAULT 0, PRIMARY KEY(account, id));
CREATE TABLE IF NOT EXISTS slot(
  account INTEGER REFERENCES account(id), holder INTEGER, open INTEGER, price INTEGER,
  chest INTEGER, started INTEGER, PRIMARY KEY(account, holder));
CREATE TABLE IF NOT EXISTS task(
  account INTEGER REFERENCES account(id), type INTEGER, level INTEGER, num INTEGER,
  finished INTEGER, PRIMARY KEY(account, type));
CREATE TABLE IF NOT EXISTS trophy(
  account INTEGER REFERENCES account(id), id INTEGER, num INTEGER, stage INTEGER,
  PRIMARY KEY(account, id));
CREATE TABLE IF NOT EXISTS country_team(
  account INTEGER REFERENCES account(id), id INTEGER, ranking INTEGER, integral INTEGER,
  ai INTEGER, pos INTEGER, PRIMARY KEY(account, id));
CREATE TABLE IF NOT EXISTS team_unlock(
  account INTEGER REFERENCES account(id), id INTEGER, west INTEGER, sea INTEGER, east INTEGER,
  world INTEGER, own INTEGER, PRIMARY KEY(account, id));
CREATE TABLE IF NOT EXISTS activity_level(
  account INTEGER REFERENCES account(id), activity TEXT, id INTEGER, finish INTEGER,
  progress INTEGER, PRIMARY KEY(account, activity, id));
CREATE TABLE IF NOT EXISTS entrant(
  account INTEGER REFERENCES account(id), team INTEGER, name INTEGER, rank INTEGER, male INTEGER,
  enemy INTEGER, scores TEXT, PRIMARY KEY(account, team));
CREATE TABLE IF NOT EXISTS knockout(
  account INTEGER REFERENCES account(id), stage INTEGER, place INTEGER, team INTEGER,
  PRIMARY KEY(account, stage, place));
CREATE TABLE IF NOT EXISTS reply(
  account INTEGER REFERENCES account(id), msg_id INTEGER, cs TEXT, text TEXT,
  PRIMARY KEY(account, msg_id));
CREATE TABLE IF NOT EXISTS delivery(
  number TEXT PRIMARY KEY, account INTEGER REFERENCES account(id), name TEXT);
CREATE TABLE IF NOT EXISTS feedback(time INTEGER, text TEXT);
COMMIT;
)";

Json read(sqlite3_stmt* statement, int column)
{
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER:
        return sqlite3_column_int64(statement, column);
    case SQLITE_FLOAT:
        return sqlite3_column_double(statement, column);
    case SQLITE_NULL:
        return {};
    default:
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
        return std::string(text ? text : "", sqlite3_column_bytes(statement, column));
    }
}

int bind(sqlite3_stmt* statement, int place, const Json& value)
{
    if (value.isNull())
        return sqlite3_bind_null(statement, place);
    if (value.isBool())
        return sqlite3_bind_int(statement, place, value.asBool());
    if (value.isInteger())
        return sqlite3_bind_int64(statement, place, value.asInt64());
    if (value.isNumber())
        return sqlite3_bind_double(statement, place, value.asDouble());
    const std::string text = value.isString() ? value.asString() : value.write();
    return sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
}

// A path as SQLite's URIs want it.
std::string readOnlyUri(const std::string& path)
{
    std::string uri = "file:";
    for (const char c : path) {
        if (c == '%' || c == '?' || c == '#') {
            char escaped[4];
            std::snprintf(escaped, sizeof escaped, "%%%02X", c);
            uri += escaped;
        } else {
            uri += c;
        }
    }
    return uri + "?mode=ro";
}

} // namespace

Database::Database(const std::string& path, const std::string& designPath)
{
    try {
        if (sqlite3_open_v2(path.c_str(), &connection,
                            SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_URI,
                            nullptr) != SQLITE_OK)
            fail("open " + path);
        sqlite3_busy_timeout(connection, 1000);
        for (const char* setting : {"PRAGMA journal_mode=WAL", "PRAGMA synchronous=NORMAL",
                                    "PRAGMA foreign_keys=ON", tables})
            if (sqlite3_exec(connection, setting, nullptr, nullptr, nullptr) != SQLITE_OK)
                fail(setting);
        run("ATTACH ? AS design", readOnlyUri(designPath));
    } catch (const DatabaseError&) {
        close();
        throw;
    }
}

Database::Database(const std::string& damagedPath)
{
    try {
        if (sqlite3_open_v2(readOnlyUri(damagedPath).c_str(), &connection,
                            SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr) != SQLITE_OK)
            fail("open " + damagedPath);
        // Otherwise nothing is read of a file that is shorter than it says.
        run("PRAGMA writable_schema = ON");
    } catch (const DatabaseError&) {
        close();
        throw;
    }
}

Database::~Database()
{
    close();
}

void Database::close()
{
    for (const auto& [text, statement] : prepared)
        sqlite3_finalize(statement);
    sqlite3_close(connection);
}

void Database::fail(const std::string& statement)
{
    const std::string error = std::string(sqlite3_errmsg(connection)) + " in: " + statement;
    const int code = sqlite3_errcode(connection) & 0xff;
    // The statements are right: a table that one doesn't find was lost.
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR)
        throw DamagedDatabase(error);
    throw DatabaseError(error);
}

sqlite3_stmt* Database::prepare(const std::string& text, const Json::Array& values)
{
    sqlite3_stmt*& statement = prepared[text];
    if (!statement &&
        sqlite3_prepare_v2(connection, text.c_str(), -1, &statement, nullptr) != SQLITE_OK)
        fail(text);
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
    for (std::size_t i = 0; i < values.size(); ++i)
        if (bind(statement, int(i) + 1, values[i]) != SQLITE_OK)
            fail(text);
    return statement;
}

Json::Array Database::rowsWith(const std::string& text, const Json::Array& values)
{
    sqlite3_stmt* statement = prepare(text, values);
    Json::Array found;
    while (sqlite3_step(statement) == SQLITE_ROW) {
        Json row = Json::object();
        for (int i = 0; i < sqlite3_column_count(statement); ++i)
            row.append(sqlite3_column_name(statement, i), read(statement, i));
        found.push_back(std::move(row));
    }
    // It gives the same error once more.
    if (sqlite3_reset(statement) != SQLITE_OK)
        fail(text);
    return found;
}

int Database::runWith(const std::string& text, const Json::Array& values)
{
    rowsWith(text, values);
    return sqlite3_changes(connection);
}

int Database::changes() const
{
    return sqlite3_total_changes(connection);
}

bool Database::isInTransaction() const
{
    return sqlite3_get_autocommit(connection) == 0;
}

void Database::setWaitsForDisk(bool waits)
{
    if (waits == waiting)
        return;
    const char* setting = waits ? "PRAGMA synchronous=FULL" : "PRAGMA synchronous=NORMAL";
    if (sqlite3_exec(connection, setting, nullptr, nullptr, nullptr) != SQLITE_OK)
        fail(setting);
    waiting = waits;
}

Transaction::~Transaction()
{
    if (!open)
        return;
    try {
        undo();
        database.run("RELEASE part");
    } catch (const DatabaseError&) {
        // A full disk may have rolled it back already.
    }
}

void Transaction::commit()
{
    database.run("RELEASE part");
    open = false;
}

} // namespace server
