// The world cup, as GameDataBaseManager keeps it.

#include "Classes/Core/Answer.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/StoredRows.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_worldCupSystem.h"

namespace {

// Ties columns of the design table to members of WorldCupData, and rows::load reads through it. It
// is built at the first call and lives until the program ends, so the reference stays valid.
const Table<WorldCupData>& worldCupTable()
{
    using Row = WorldCupData;
    static const Table<Row> table = {"WorldCupLevelData",
                                     {{"ID", &Row::ID},
                                      {"CoinNeed", &Row::CoinNeed},
                                      {"GemNeed", &Row::GemNeed},
                                      {"CoinTop1", &Row::CoinTop1},
                                      {"CoinTop2", &Row::CoinTop2},
                                      {"CoinTop3", &Row::CoinTop3},
                                      {"CoinTop4", &Row::CoinTop4},
                                      {"MedalTop1", &Row::MedalTop1},
                                      {"MedalTop2", &Row::MedalTop2},
                                      {"MedalTop3", &Row::MedalTop3}}};
    return table;
}

// Works like worldCupTable(). A new column needs a member in WorldCupCountryData and an entry here
// before initWorldCupCountryData can bring it in.
const Table<WorldCupCountryData>& worldCupCountryTable()
{
    using Row = WorldCupCountryData;
    static const Table<Row> table = {"WorldCupCountryData",
                                     {{"CountryID", &Row::CountryID},
                                      {"Num", &Row::Num},
                                      {"Top8", &Row::Top8},
                                      {"Top4", &Row::Top4},
                                      {"Top3", &Row::Top3},
                                      {"Top2", &Row::Top2},
                                      {"Top1", &Row::Top1},
                                      {"ChestID", &Row::ChestID},
                                      {"CoinTop2_3", &Row::CoinTop2_3},
                                      {"CoinTop4_16", &Row::CoinTop4_16},
                                      {"CountryName", &Row::CountryName}}};
    return table;
}

} // namespace

void GameDataBaseManager::initWorldCupData()
{
    // Without this, a second load would append the rows again.
    worldCups.clear();
    rows::load(worldCupTable(), WorldCupData(),
               [&](const WorldCupData& row) { worldCups.push_back(row); });
}

void GameDataBaseManager::initWorldCupCountryData()
{
    worldCupCountries.clear();
    rows::load(worldCupCountryTable(), WorldCupCountryData(),
               [&](const WorldCupCountryData& row) { worldCupCountries.push_back(row); });
}

// Asks the server only while the list is empty; a filled one is answered at once, without a
// request.
void GameDataBaseManager::initWorldCupCountryTeam_network(const Done& done)
{
    if (!worldCupTeams.empty()) {
        answer(done, true);
        return;
    }
    // The reply may come later, so the function keeps its own copy of `done` and finds the manager
    // through getInstance(). A reply without teams leaves the list empty, and the next call asks
    // again.
    SocketSendMsgUtils_worldCupSystem::sendMsg_UserCountryTeam_getAllModelsArray(
        "wc_get_m1", [done](bool success, const std::vector<WorldCupCountryTeam>& teams) {
            getInstance().worldCupTeams = teams;
            answer(done, success);
        });
}

// Fills the same list from the save, and replaces it even when it is filled. Columns are read by
// name, but the struct is filled by position: ID, ranking, integral, AiID, Pos. All are int, so a
// swapped pair would still compile.
void GameDataBaseManager::initWorldCupCountryTeam()
{
    worldCupTeams.clear();
    for (auto row = getQuery("SELECT * FROM UserCountryTeam;"); !row.eof(); row.nextRow())
        worldCupTeams.push_back({row.getIntField("ID"), row.getIntField("ranking"),
                                 row.getIntField("integral"), row.getIntField("AiID"),
                                 row.getIntField("Pos")});
}

// The flags are stored as numbers, and any but 0 counts as true. The comparison is also needed
// because a braced list doesn't turn an int into a bool. The order has to stay that of
// WorldCupTeamUnlock.
void GameDataBaseManager::initWorldCupTeamUnlock()
{
    worldCupUnlocks.clear();
    for (auto row = getQuery("SELECT * FROM UserTeamUnlock;"); !row.eof(); row.nextRow())
        worldCupUnlocks.push_back({row.getIntField("ID"), row.getStringField("TeamName"),
                                   row.getIntField("isUnlock") != 0, row.getIntField("WEST") != 0,
                                   row.getIntField("SEA") != 0, row.getIntField("EAST") != 0,
                                   row.getIntField("WORLD") != 0});
}

// A list that initWorldCupTeamUnlock has filled from the save counts as present here too, and then
// no request goes out.
void GameDataBaseManager::initWorldCupTeamUnlock_network(const Done& done)
{
    if (!worldCupUnlocks.empty()) {
        answer(done, true);
        return;
    }
    SocketSendMsgUtils_worldCupSystem::sendMsg_UserTeamUnlock_getAllModelsArray(
        "wc_get_m2", [done](bool success, const std::vector<WorldCupTeamUnlock>& teams) {
            getInstance().worldCupUnlocks = teams;
            answer(done, success);
        });
}

// Changes the list in memory only; nothing is written to the save here. A team whose ID is not in
// the list is not added.
void GameDataBaseManager::setWorldCupTeamUnlock(const WorldCupTeamUnlock& team)
{
    for (WorldCupTeamUnlock& row : worldCupUnlocks)
        if (row.ID == team.ID)
            row = team;
}
