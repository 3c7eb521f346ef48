/*
 * Builds and sends the one upload of an old local save. The rows are found by comparing the
 * player's database with an attached copy of the game's original one, and all are read before
 * anything is sent. Then the account's preferences are fetched, and in a single batch the save's
 * preferences, the tournament, the changed rows and the flag that ends the upload go out in that
 * order. Which preferences were sent decides whether the tournament and the cup's teams follow.
 */
#include "Classes/NetSystem/Requests/OldUserFirstTimeUpload.h"

#include "Classes/Core/QovFileUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_TournamentInfo.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_userDefault.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <optional>

using namespace NetModelSpace;
using engine::Json;

namespace {

const char* const copyName = "dazerarav_irad.db";

struct PlayerTable {
    std::string name, key;
};
// The order ties two functions together: readChangedRows gives one entry per table, and
// sendChangedRows finds the name and key of changed[i] in tables[i]. The key goes to the server as
// matchKey.
const PlayerTable tables[] = {{"UserChestInfo", "holderId"}, {"UserCountryTeam", "ID"},
                              {"UserHeadInfo", "ID"},        {"UserInfo", "ID"},
                              {"UserPantsInfo", "ID"},       {"UserRacketInfo", "ID"},
                              {"UserShirtInfo", "ID"},       {"UserShoesInfo", "ID"},
                              {"UserSkillInfo", "ID"},       {"UserSkinInfo", "ID"},
                              {"UserSocksInfo", "ID"},       {"UserTalentInfo", "ID"},
                              {"UserTeamUnlock", "ID"},      {"task", "taskId"}};
const std::string cupTeams = "UserCountryTeam";
// Other columns of the task table are not sent.
const std::string taskColumns[] = {"taskId", "totalLevel", "curNum", "allFinished", "taskLevel"};

GameDbMgrNetVersus& data()
{
    return GameDbMgrNetVersus::getInstance();
}

// The database as it is for a new player, beside the player's own, for as long as this lives.
class NewPlayersTables {
public:
    // `attached` stays false if the copy or the attaching fails, so areThere() has to be asked
    // before SourceDB is used.
    NewPlayersTables()
    {
        const std::string original = QovFileUtils::getFullPathWithFileName(
            "ResourcesV300/" + GameDataVersionController::getDataBaseFilePath());
        if (!QovFileUtils::copyFile_WithFullPath(original, copy, true))
            return;
        data().myExecDML("attach database " + engine::sqlText(copy) + " as SourceDB");
        attached = !data().lastCallFailed();
    }
    // Detaches before it deletes, as SQLite has the file open until then. Queries on SourceDB must
    // be finished by now, for SQLite refuses to detach a database that is being read.
    ~NewPlayersTables()
    {
        if (attached)
            data().myExecDML("detach database SourceDB");
        QovFileUtils::deleteFile_WithFullPath(copy);
    }
    NewPlayersTables(const NewPlayersTables&) = delete;

    bool areThere() const { return attached; }
    // The columns that both have of a table: a save may have some more, or in another order. ""
    // when it isn't there.
    std::string columnsOf(const std::string& table) const
    {
        // Names match without regard to case. With ID, Level and Old in the save and ID and Level
        // in the new tables, the result is "ID, Level". The same text serves both sides of the
        // comparison, so the columns line up.
        return data()
            .getQuery("select group_concat(name, ', ') from pragma_table_info(" +
                      engine::sqlText(table) +
                      ", 'SourceDB') where name collate nocase in (select name from "
                      "pragma_table_info(" +
                      engine::sqlText(table) + ", 'main'))")
            .getStringField(0);
    }

private:
    const std::string copy = QovFileUtils::getWritablePathWithFileName(copyName);
    bool attached = false;
};

// The account has a higher level than the save, or more experience in it.
bool isAccountFurther()
{
    GameDataBaseManager::getInstance().initUserInfo_local();
    const UserInfo saved = GameDataBaseManager::getInstance().getUserInfo();
    const UserInfo account = NetDataCenter::getUserInfo();
    // Pairs compare the level first: level 5 with 10 experience is further than level 4 with 900.
    // On a tie the result is false and the save's person is sent.
    return std::pair(account.Level, account.LevelExp) > std::pair(saved.Level, saved.LevelExp);
}

// Who he is and what he wears comes from whoever is further. Of all else the server keeps what is
// more.
bool isOfThePerson(const std::string& table, const std::string& column)
{
    constexpr const char* person[] = {"Name", "Sex", "HairColor", "BodyColor", "Level", "LevelExp"};
    // Level is personal in UserInfo alone; in a table such as UserSkillInfo it belongs to the item
    // and is not held back.
    return table == "UserInfo" ? std::ranges::count(person, column) > 0
                               : column == "UseState" || column == "ActiveState";
}

// The account's name is better than that of all newcomers.
std::string readNewcomersName()
{
    // Needs SourceDB, so it may be called only while a NewPlayersTables is attached.
    return data().getQuery("select Name from SourceDB.UserInfo").getStringField(0);
}

// A column that is skipped is missing from the message, not sent as empty. That is how the
// account's person, and its name when the save has only the newcomers' one, are left alone.
Json readRow(const engine::CppSQLite3Query& row, const std::string& table, bool accountIsFurther)
{
    // These are SQLite's own type numbers. Blobs and nulls match none of them, so such a column is
    // left out.
    enum { integer = 1, real, text };
    Json values = Json::object();
    for (int i = 0; i < row.numFields(); ++i) {
        const std::string column = row.fieldName(i);
        if (table == "task" && !std::ranges::count(taskColumns, column))
            continue;
        if (accountIsFurther && isOfThePerson(table, column))
            continue;
        // Goes out as a whole number, whichever numeric type the row holds: 1.0 is sent as 1.
        if (table == "UserSkinInfo" && column == "BuyState")
            values.append(column, static_cast<int>(row.getFloatField(i)));
        else if (const int type = row.fieldDataType(i); type == integer)
            values.append(column, static_cast<long long>(row.getInt64Field(i)));
        else if (type == real)
            values.append(column, row.getFloatField(i));
        else if (type == text && (column != "Name" || row.getStringField(i) != readNewcomersName()))
            values.append(column, row.getStringField(i));
    }
    return values;
}

// Of nearly every table, the rows that a new player hasn't. Nothing when they can't be told.
std::optional<std::vector<Json>> readChangedRows()
{
    // Must outlive the queries below; they are declared inside the loop and so are gone before the
    // detaching. The rows returned are copies and don't need SourceDB.
    const NewPlayersTables newPlayers;
    if (!newPlayers.areThere())
        return {};
    const bool accountIsFurther = isAccountFurther();
    std::vector<Json> changed;
    for (const PlayerTable& table : tables) {
        // `except` keeps a row that differs in any shared column: an item at level 2 stays when
        // the new player's is at level 1, and an untouched one falls out. Without shared columns
        // there is nothing to compare, and the whole table counts as changed.
        const std::string columns = newPlayers.columnsOf(table.name);
        // One cup's teams belong together.
        auto query =
            data().getQuery(columns.empty() || table.name == cupTeams
                                ? "select * from main." + table.name
                                : "select " + columns + " from main." + table.name +
                                      " except select " + columns + " from SourceDB." + table.name);
        // One unreadable table gives up the whole upload, since the closing flag would also cover
        // the rows that are lacking. It is asked at once, because readRow may run a query of its
        // own.
        if (data().lastCallFailed())
            return {};
        Json rows = Json::array();
        for (; !query.eof(); query.nextRow()) {
            if (table.name == "UserInfo")
                rows = Json::array(); // there is one player: the last row
            rows.add(readRow(query, table.name, accountIsFurther));
        }
        // Added even when empty, to keep the places in step with `tables`.
        changed.push_back(rows);
    }
    return changed;
}

void sendChangedRows(const std::vector<Json>& changed, bool withCup)
{
    for (std::size_t i = 0; i < changed.size(); ++i) {
        // The cup's teams go only if WorldcupUnlock was among the preferences sent, so that the
        // two come from the same side.
        if (changed[i].size() == 0 || (tables[i].name == cupTeams && !withCup))
            continue;
        Json table;
        table.append("table", tables[i].name)
            .append("matchKey", tables[i].key)
            .append("data", changed[i]);
        // Each table has a message and an answer of its own, and a refusal is only logged.
        // UserInfo, at index 3, goes as uploadSqlData3.
        SocketSendMsgUtils_abstract::tell(
            "1101", "uploadSqlData" + std::to_string(i),
            Json().append("tables", Json::array().add(table)), [i](bool success) {
                if (!success)
                    engine::log("upload: the server refused %s", tables[i].name.c_str());
            });
    }
}

void sendTournament()
{
    // Without a saved round there is no tournament to send.
    if (engine::preferences().getInt("tournamentPlayRound", -1) == -1)
        return;
    // The server would refuse the whole save for one row that can't be.
    constexpr int groups = 32, brackets = 62;
    const auto isEntrant = [](int number) { return number >= 0 && number < groups; };
    SocketSendMsgUtils_TournamentInfo::Entrants entrants;
    auto query = data().getQuery("SELECT * FROM TournamentInfo;");
    for (; !query.eof(); query.nextRow()) {
        TournamentInfoModel entrant{query.getIntField("teamId"),  query.getIntField("nameId"),
                                    query.getIntField("rank"),    query.getIntField("male") != 0,
                                    query.getIntField("enemyId"), {}};
        // An enemy out of range is moved to the nearest bound, 70 to 61 and -3 to 0, while an
        // entrant whose own teamId is out of range is dropped below.
        entrant.enemyId = std::clamp(entrant.enemyId, 0, brackets - 1);
        for (int round = 1; round <= 7; ++round)
            entrant.scoreRounds.push_back(query.getIntField("scoreRound" + std::to_string(round)));
        if (isEntrant(entrant.teamId))
            entrants.push_back(std::move(entrant));
    }
    SocketSendMsgUtils_TournamentTeamInfo::Places places;
    // For a `team` of 8 the ids 0 to 7 are valid; rows with another size or id are passed over by
    // the query.
    for (query = data().getQuery("SELECT * FROM TournamentTeam WHERE team IN (16, 8, 4, 2) AND "
                                 "id >= 0 AND id < team;");
         !query.eof(); query.nextRow())
        if (const int entrant = query.getIntField("teamid"); isEntrant(entrant))
            places.push_back({query.getIntField("team"), query.getIntField("id"), entrant});
    // The function takes both lists by reference, so it relies on sendTogether running it before
    // it returns.
    WWebSocketUtils::sendTogether(
        "OldUserFirstTimeUpload::uploadTournamentData",
        [&] {
            SocketSendMsgUtils_TournamentInfo::sendMsg_updateTournamentInfo(
                "TournamentLayer::uploadTournamentData", entrants, {});
            SocketSendMsgUtils_TournamentTeamInfo::sendMsg_updateTournamentTeamInfo(
                "TournamentLayer::checkResult", places, {});
        },
        {});
}

void sendAll(const std::vector<Json>& changed)
{
    const std::vector<WPair> sent = UserDefaultNetDataCenter::firstLoginUpload();
    const auto isSent = [&sent](const char* key) {
        return std::ranges::count(sent, key, &WPair::key) > 0;
    };
    // Round and tables belong together: if the round wasn't sent, the save's tournament isn't
    // either.
    if (isSent("tournamentPlayRound"))
        sendTournament();
    sendChangedRows(changed, isSent("WorldcupUnlock"));
    // Comes last, behind the data that it declares uploaded.
    SocketSendMsgUtils_userDefault::sendMsg_userDefaultSet(
        "setUserDefaultKey_upload", WPair("userDataNeedToUpload", false), {}, true);
}

} // namespace

void OldUserFirstTimeUpload::startUpload(const std::function<void(bool)>& done)
{
    // Read first: a batch that lacks the tables would end the upload for good.
    const auto changed = readChangedRows();
    if (!changed) {
        engine::log("upload: the tables can't be compared");
        answer(done, false);
        return;
    }
    // `changed` surely holds a value here, as the empty case has returned. `done` gets false if
    // the fetch fails, otherwise the outcome of the batch.
    UserDefaultNetDataCenter::preGetAllNetUserDefault([changed, done](bool success) {
        if (success)
            WWebSocketUtils::sendTogether(
                "startUpload", [&] { sendAll(*changed); }, done);
        else
            answer(done, false);
    });
}
