/*
 * Runs SQL over one SQLite connection and steps through results row by row. Running a query
 * already takes the first step, so a cursor that still has a statement stands on a row, and a null
 * statement means the end. The typed readers go through fieldIsNull before they touch the
 * statement, and lookups by name become lookups by position through fieldIndex. Each exec call
 * resets the failed flag, so it has to be asked before the next one.
 */
#include "engine/data/CppSQLite3.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <limits>
#include <sqlite3.h>
#include <utility>

namespace engine {

// The source keeps a null statement, so its destructor frees nothing and the statement is
// finalized once.
CppSQLite3Query::CppSQLite3Query(CppSQLite3Query&& other) noexcept
    : statement(std::exchange(other.statement, nullptr))
{
}

CppSQLite3Query& CppSQLite3Query::operator=(CppSQLite3Query&& other) noexcept
{
    // The cursor that was held here moves into the source and ends with it, not at this line.
    std::swap(statement, other.statement);
    return *this;
}

void CppSQLite3Query::nextRow()
{
    if (!statement)
        return;
    const int result = sqlite3_step(statement);
    if (result == SQLITE_ROW)
        return;
    // An error ends the cursor as the last row does, so a loop on eof() stops. The message is read
    // first, because the way to the connection leads through the statement.
    if (result != SQLITE_DONE)
        log("database: %s", sqlite3_errmsg(sqlite3_db_handle(statement)));
    // At once, so that a cursor that was read to its end holds up nobody.
    finalize();
}

void CppSQLite3Query::finalize()
{
    // SQLite takes a null statement here as nothing to do, so the destructor may follow an earlier
    // finalize.
    sqlite3_finalize(std::exchange(statement, nullptr));
}

int CppSQLite3Query::numFields() const
{
    // SQLite counts 0 columns for a null statement. After the end each index therefore fails the
    // range checks of the other methods.
    return sqlite3_column_count(statement);
}

std::string CppSQLite3Query::fieldName(int column) const
{
    const char* name =
        column >= 0 && column < numFields() ? sqlite3_column_name(statement, column) : nullptr;
    return name ? name : "";
}

int CppSQLite3Query::fieldIndex(const std::string& column) const
{
    // Upper and lower case differ here, and of two columns with one name the first is taken.
    for (int i = 0; i < numFields(); ++i)
        if (column == sqlite3_column_name(statement, i))
            return i;
    if (statement)
        log("database: no column %s in: %s", column.c_str(), sqlite3_sql(statement));
    return -1;
}

bool CppSQLite3Query::fieldIsNull(int column) const
{
    // The range comes first, because SQLite leaves the type of a column out of range undefined.
    // The -1 of fieldIndex thus reads as NULL and leads to the default.
    return column < 0 || column >= numFields() ||
           sqlite3_column_type(statement, column) == SQLITE_NULL;
}

int CppSQLite3Query::fieldDataType(int column) const
{
    return fieldIsNull(column) ? SQLITE_NULL : sqlite3_column_type(statement, column);
}

int CppSQLite3Query::getIntField(int column, int otherwise) const
{
    using Limits = std::numeric_limits<int>;
    // Clamped, not wrapped: a stored 3000000000 comes back as 2147483647.
    return static_cast<int>(
        std::clamp<std::int64_t>(getInt64Field(column, otherwise), Limits::min(), Limits::max()));
}

std::int64_t CppSQLite3Query::getInt64Field(int column, std::int64_t otherwise) const
{
    return fieldIsNull(column) ? otherwise : sqlite3_column_int64(statement, column);
}

double CppSQLite3Query::getFloatField(int column, double otherwise) const
{
    return fieldIsNull(column) ? otherwise : sqlite3_column_double(statement, column);
}

std::string CppSQLite3Query::getStringField(int column, const std::string& otherwise) const
{
    if (fieldIsNull(column))
        return otherwise;
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    // The bytes are counted after the text was fetched, since fetching may convert the value. With
    // the length given, a NUL inside the text doesn't cut it.
    return text ? std::string(text, sqlite3_column_bytes(statement, column)) : otherwise;
}

int CppSQLite3Query::getIntField(const std::string& column, int otherwise) const
{
    return getIntField(fieldIndex(column), otherwise);
}
std::int64_t CppSQLite3Query::getInt64Field(const std::string& column, std::int64_t otherwise) const
{
    return getInt64Field(fieldIndex(column), otherwise);
}
double CppSQLite3Query::getFloatField(const std::string& column, double otherwise) const
{
    return getFloatField(fieldIndex(column), otherwise);
}
std::string CppSQLite3Query::getStringField(const std::string& column,
                                            const std::string& otherwise) const
{
    return getStringField(fieldIndex(column), otherwise);
}

bool CppSQLite3DB::open(const std::string& path)
{
    return openWith(path, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
}

bool CppSQLite3DB::openToRead(const std::string& path)
{
    return openWith(path, SQLITE_OPEN_READONLY);
}

bool CppSQLite3DB::openWith(const std::string& path, int flags)
{
    close();
    failed = sqlite3_open_v2(path.c_str(), &connection, flags, nullptr) != SQLITE_OK;
    if (!failed) {
        // A lock held by another connection is waited for up to 5000 ms before a call fails.
        sqlite3_busy_timeout(connection, 5000);
        return true;
    }
    // A failed open usually still leaves a connection, which carries the message and has to be
    // closed.
    log("database: can't open %s: %s", path.c_str(), sqlite3_errmsg(connection));
    close();
    return false;
}

void CppSQLite3DB::close()
{
    if (!connection)
        return;
    if (sqlite3_stmt* open = sqlite3_next_stmt(connection, nullptr))
        log("database: closed under an open cursor: %s", sqlite3_sql(open));
    // The file stays open until such a cursor ends.
    sqlite3_close_v2(std::exchange(connection, nullptr));
}

void CppSQLite3DB::fail(const std::string& sql)
{
    // Has to run before another call on the connection replaces the message.
    failed = true;
    log("database: %s in: %s", connection ? sqlite3_errmsg(connection) : "no file is open",
        sql.c_str());
}

int CppSQLite3DB::execDML(const std::string& sql)
{
    failed = false;
    if (!connection) {
        fail(sql);
        return 0;
    }
    // The running total covers all statements in the text: inserting 2 rows and then deleting 3
    // gives 5.
    const int before = sqlite3_total_changes(connection);
    if (sqlite3_exec(connection, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        fail(sql);
    return sqlite3_total_changes(connection) - before;
}

int CppSQLite3DB::execScalar(const std::string& sql)
{
    const CppSQLite3Query query = execQuery(sql);
    // An SQL error was logged by execQuery already. A result without rows becomes a failure here,
    // so that the 0 returned can be told from a stored 0.
    if (query.eof() && !failed) {
        failed = true;
        log("database: no row for: %s", sql.c_str());
    }
    return query.getIntField(0);
}

CppSQLite3Query CppSQLite3DB::execQuery(const std::string& sql)
{
    failed = false;
    sqlite3_stmt* statement = nullptr;
    if (!connection || sqlite3_prepare_v2(connection, sql.c_str(), -1, &statement, nullptr)) {
        fail(sql);
        return {};
    }
    // Blank text or a mere comment compiles to no statement, which is an empty result and no
    // failure.
    if (!statement)
        return {};
    // Owns the statement from here on, so the returns below that don't hand it out finalize it.
    CppSQLite3Query query(statement);
    const int result = sqlite3_step(statement);
    if (result == SQLITE_ROW)
        return query;
    if (result != SQLITE_DONE)
        fail(sql);
    return {};
}

bool CppSQLite3DB::inTransaction(const std::function<bool()>& work)
{
    // Takes the write lock at once, so a busy file shows before any work is done. Inside another
    // transaction this fails, and the outer one is left alone.
    execDML("BEGIN IMMEDIATE;");
    if (failed)
        return false;
    if (work()) {
        execDML("COMMIT;");
        if (!failed)
            return true;
    }
    // Some failures have ended it already.
    if (!sqlite3_get_autocommit(connection))
        execDML("ROLLBACK;");
    // A rollback has reset the failed flag by now, so this result is what tells the outcome.
    return false;
}

namespace {
std::string quoted(const std::string& text, char quote)
{
    // A quote inside is doubled: it's becomes 'it''s'. The text ends at its first NUL, because SQL
    // passed as a C string would end there too and lose the closing quote.
    std::string result(1, quote);
    for (const char c : text) {
        if (c == '\0')
            break;
        result.append(c == quote ? 2 : 1, c);
    }
    return result + quote;
}
} // namespace

std::string sqlText(const std::string& text)
{
    return quoted(text, '\'');
}
std::string sqlName(const std::string& name)
{
    return quoted(name, '"');
}

} // namespace engine
