#pragma once

#include <cstdint>
#include <functional>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// Stands on the first row of a result, or at its end when there is none. Moves, never copies. While
// one is open its tables can't be dropped: finalize it, or let it go, first.
class CppSQLite3Query {
public:
    // An empty result.
    CppSQLite3Query() = default;
    CppSQLite3Query(CppSQLite3Query&& other) noexcept;
    CppSQLite3Query& operator=(CppSQLite3Query&& other) noexcept;
    ~CppSQLite3Query() { finalize(); }

    bool eof() const { return !statement; }
    void nextRow();
    void finalize();

    int numFields() const;
    std::string fieldName(int column) const;
    // -1, and a line in the log, when the result has no such column.
    int fieldIndex(const std::string& column) const;
    bool fieldIsNull(int column) const;
    // As it is stored: 1 integer, 2 real, 3 text, 4 blob, 5 NULL.
    int fieldDataType(int column) const;
    bool fieldIsNull(const std::string& column) const { return fieldIsNull(fieldIndex(column)); }

    // The default stands for NULL, and for a column or row that is not there.
    int getIntField(int column, int otherwise = 0) const;
    std::int64_t getInt64Field(int column, std::int64_t otherwise = 0) const;
    double getFloatField(int column, double otherwise = 0) const;
    std::string getStringField(int column, const std::string& otherwise = "") const;
    int getIntField(const std::string& column, int otherwise = 0) const;
    std::int64_t getInt64Field(const std::string& column, std::int64_t otherwise = 0) const;
    double getFloatField(const std::string& column, double otherwise = 0) const;
    std::string getStringField(const std::string& column, const std::string& otherwise = "") const;

private:
    friend class CppSQLite3DB;
    explicit CppSQLite3Query(sqlite3_stmt* statement) : statement(statement) {}
    sqlite3_stmt* statement = nullptr;
};

// One connection to a database file. Nothing throws: what the database refuses is logged with its
// message, gives 0 or an empty result, and lastCallFailed() tells it to those who must know.
class CppSQLite3DB {
public:
    CppSQLite3DB() = default;
    CppSQLite3DB(const CppSQLite3DB&) = delete;
    CppSQLite3DB& operator=(const CppSQLite3DB&) = delete;
    ~CppSQLite3DB() { close(); }

    // Makes the file when it is missing. A file opened before is closed first.
    bool open(const std::string& path);
    // Only a file that is there
    bool openToRead(const std::string& path);
    void close();
    bool isOpen() const { return connection != nullptr; }

    // Runs one or more statements; the number of rows changed.
    int execDML(const std::string& sql);
    // The first column of the first row; 0 for NULL.
    int execScalar(const std::string& sql);
    CppSQLite3Query execQuery(const std::string& sql);

    bool lastCallFailed() const { return failed; }

    // What the work writes reaches the file together, or not at all when it says false or the file
    // can't take it. Then this is false. Not one inside another.
    bool inTransaction(const std::function<bool()>& work);

    // For what these operations don't cover, such as bound values.
    sqlite3* handle() const { return connection; }

private:
    bool openWith(const std::string& path, int flags);
    void fail(const std::string& sql);
    sqlite3* connection = nullptr;
    bool failed = false;
};

// A text as an SQL literal, quotes included.
std::string sqlText(const std::string& text);
// A table's or column's name, quoted.
std::string sqlName(const std::string& name);

} // namespace engine
