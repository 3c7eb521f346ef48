#pragma once

#include "engine/data/CppSQLite3.h"

#include <memory>
#include <string>

// The one database connection of the game. It holds one file at a time: the networked match's
// tables at first, the game's database from the data preparation on. What the database refuses is
// logged, and reads as an empty result. Only one thread may use it at a time.
class GameDbMgrNetVersus {
public:
    static GameDbMgrNetVersus& getInstance();
    static void destroyInstance();

    // False when the file can't be opened; nothing is open then.
    bool openDataBaseWithFullPath(const std::string& path);
    void closeDataBase();

    int execScalar(const std::string& sql);
    // The number of rows changed.
    int myExecDML(const std::string& sql);
    int update(const std::string& sql) { return myExecDML(sql); }
    // False when the database refused it.
    bool run(const std::string& sql) { return myExecDML(sql), !lastCallFailed(); }
    engine::CppSQLite3Query getQuery(const std::string& sql);
    void closeQuery(engine::CppSQLite3Query& query) { query.finalize(); }

    // As CppSQLite3DB's.
    bool inTransaction(const std::function<bool()>& work)
    {
        return m_connection.inTransaction(work);
    }
    sqlite3* handle() const { return m_connection.handle(); }
    bool lastCallFailed() const { return m_connection.lastCallFailed(); }

private:
    GameDbMgrNetVersus();
    friend std::default_delete<GameDbMgrNetVersus>;
    ~GameDbMgrNetVersus() = default;

    engine::CppSQLite3DB m_connection;
};
