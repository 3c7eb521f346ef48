#pragma once

#include "engine/data/Json.h"

#include <map>
#include <stdexcept>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

using engine::Json;

// The disk is full, the file is locked or broken: worth another try later.
class DatabaseError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The file isn't whole: no other try will help.
class DamagedDatabase : public DatabaseError {
public:
    using DatabaseError::DatabaseError;
};

// The accounts, and beside them the game's design tables, which are only read and go by the name
// "design" in statements. Statements are the server's own text; everything that came from outside
// is bound. Failures throw DatabaseError.
class Database {
public:
    Database(const std::string& path, const std::string& designPath);
    // Reads whatever a damaged file still has.
    explicit Database(const std::string& damagedPath);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Each row is an object of its columns.
    template <class... Values>
    Json::Array rows(const std::string& statement, const Values&... values)
    {
        return rowsWith(statement, listOf(values...));
    }
    // The first row; a null value when there is none.
    template <class... Values> Json row(const std::string& statement, const Values&... values)
    {
        Json::Array found = rows(statement, values...);
        return found.empty() ? Json() : std::move(found.front());
    }
    // How many rows it changed.
    template <class... Values> int run(const std::string& statement, const Values&... values)
    {
        return runWith(statement, listOf(values...));
    }
    int runWith(const std::string& statement, const Json::Array& values);
    // Rows changed so far, undone ones too
    int changes() const;
    // False when there was none, or a full disk has undone it.
    bool isInTransaction() const;
    // Whether a commit ends only when it is on the disk. Otherwise it outlives the program, but not
    // a loss of power. Only between two transactions.
    void setWaitsForDisk(bool waits);
    bool waitsForDisk() const { return waiting; }

private:
    template <class... Values> static Json::Array listOf(const Values&... values)
    {
        Json::Array list;
        list.reserve(sizeof...(values));
        (list.emplace_back(values), ...);
        return list;
    }
    Json::Array rowsWith(const std::string& statement, const Json::Array& values);
    void close();
    [[noreturn]] void fail(const std::string& statement);
    sqlite3_stmt* prepare(const std::string& statement, const Json::Array& values);

    sqlite3* connection = nullptr;
    std::map<std::string, sqlite3_stmt*> prepared;
    bool waiting = false;
};

// Undone unless committed. Inside another one it is a part of that, which can be undone alone.
class Transaction {
public:
    explicit Transaction(Database& database) : database(database)
    {
        database.run("SAVEPOINT part");
    }
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;
    void undo() { database.run("ROLLBACK TO part"); }
    void commit();

private:
    Database& database;
    bool open = true;
};

} // namespace server
