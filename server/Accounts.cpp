#include "server/Accounts.h"

namespace server {

void createAccount(Call& call, int cid, const std::string& key)
{
    call.database.run(
        "INSERT INTO account(id, cid, key, name, sex, hair, body, level, exp, coins, diamonds, "
        "tickets, pieces, ranks, google_name, created, login_time, updated) "
        "SELECT ?1, ?2, ?3, 'Guest_' || ?1, Sex, HairColor, BodyColor, Level, LevelExp, CoinsNum, "
        "DiamondsNum, TicketsNum, BlocksNum, RanksNum, '', ?4, ?4, ?4 "
        "FROM design.UserInfo ORDER BY ID LIMIT 1",
        call.account, cid, key, call.now);
    addNewRows(call);
}

void addNewRows(Call& call)
{
    const auto copy = [&call](const std::string& into, const std::string& from) {
        call.database.run("INSERT OR IGNORE INTO " + into + " SELECT ?, " + from, call.account);
    };
    for (int kind = 0; kind <= skillKind; ++kind) {
        const std::string name = itemKindWords[kind].table;
        copy("item(account, kind, id, level, used, active, owned, unlocked, bought)",
             std::to_string(kind) + ", i.ID, " +
                 (kind == skinKind ? "1" : "coalesce(max(u.Level, 1), 1)") +
                 ", coalesce(u.UseState, 0), coalesce(u.ActiveState, 0), coalesce(u.OwnState, 0), "
                 "coalesce(u.UnlockState, 0), coalesce(u.BuyState, 0) FROM design." +
                 name + "Info i LEFT JOIN design.User" + name + "Info u ON u.ID = i.ID");
    }
    copy("talent(account, id, active, owned)",
         "i.ID, coalesce(u.ActiveState, 0), coalesce(u.OwnState, 0) "
         "FROM design.TalentInfo i LEFT JOIN design.UserTalentInfo u ON u.ID = i.ID");
    copy("slot(account, holder, open, price, chest, started)",
         "holderId, isUnlocked, diamondNum, CASE WHEN hasChest THEN chestId END, startOpenTime "
         "FROM design.UserChestInfo");
    copy("task(account, type, level, num, finished)",
         "taskId, taskLevel, curNum, allFinished FROM design.task");
    copy("trophy(account, id, num, stage)", "ID, 0, 0 FROM design.StaticTrophy");
    copy("country_team(account, id, ranking, integral, ai, pos)",
         "ID, ranking, integral, AiID, Pos FROM design.UserCountryTeam");
    copy("team_unlock(account, id, west, sea, east, world, own)",
         "ID, WEST, SEA, EAST, WORLD, isUnlock FROM design.UserTeamUnlock");
}

void resetAccount(Call& call)
{
    for (const char* table : {"kv", "item", "talent", "slot", "task", "trophy", "country_team",
                              "team_unlock", "activity_level", "entrant", "knockout"})
        call.database.run("DELETE FROM " + std::string(table) + " WHERE account = ?", call.account);
    call.database.run(
        "UPDATE account SET (sex, hair, body, level, exp, coins, diamonds, tickets, pieces, ranks) "
        "= (SELECT Sex, HairColor, BodyColor, Level, LevelExp, CoinsNum, DiamondsNum, TicketsNum, "
        "BlocksNum, RanksNum FROM design.UserInfo ORDER BY ID LIMIT 1), name = 'Guest_' || id "
        "WHERE id = ?",
        call.account);
    addNewRows(call);
}

Json basicUserInfo(Call& call)
{
    Json record = call.database.row(
        "SELECT id AS ID, name AS Name, sex AS Sex, level AS Level, exp AS LevelExp, "
        "hair AS HairColor, body AS BodyColor, coins AS CoinsNum, diamonds AS DiamondsNum, "
        "tickets AS TicketsNum, pieces AS BlocksNum, ranks AS RanksNum FROM account WHERE id = ?",
        call.account);
    const int won = value(call, "winMatchV3X", 0).asInt();
    record.append("Wins", won)
        .append("Fail", std::max(value(call, "totalMatchV3X", 0).asInt() - won, 0))
        .append("ChampionshipsWins", value(call, "tournamentWinV3X", 0).asInt());
    return record;
}

Json chestSlots(Call& call)
{
    // A clock that was ahead would leave a chest shut for as long.
    call.database.run("UPDATE slot SET started = ?1 WHERE account = ?2 AND started > ?1", call.now,
                      call.account);
    Json slots = Json::array();
    for (const Json& row :
         call.database.rows("SELECT * FROM slot WHERE account = ? ORDER BY holder", call.account))
        slots.add(Json::object()
                      .append("holderId", row["holder"])
                      .append("hasChest", !row["chest"].isNull())
                      .append("startOpenTime", row["started"].asInt64())
                      .append("chestId", row["chest"].asInt())
                      .append("isUnlocked", row["open"].asInt() != 0)
                      .append("diamondNum", row["price"]));
    return slots;
}

void addMoney(Call& call, const std::string& balance, std::int64_t change)
{
    static const std::map<std::string, Code> tooFew = {{"coins", tooFewCoins},
                                                       {"diamonds", tooFewDiamonds},
                                                       {"tickets", tooFewTickets},
                                                       {"pieces", tooFewPieces}};
    const Json account = call.database.row("SELECT * FROM account WHERE id = ?", call.account);
    const std::int64_t sum = account[balance].asInt64() + change;
    if (sum < 0)
        throw Refusal{tooFew.at(balance)};
    call.database.run("UPDATE account SET " + balance + " = ? WHERE id = ?",
                      std::min<std::int64_t>(sum, mostMoney), call.account);
}

Json value(Call& call, const std::string& name, const Json& otherwise)
{
    const Json row = call.database.row("SELECT value FROM kv WHERE account = ? AND name = ?",
                                       call.account, name);
    return row.isNull() ? otherwise : Json::parse(row["value"].asString()).value_or(otherwise);
}

void setValue(Call& call, const std::string& name, const Json& value)
{
    call.database.run("INSERT INTO kv VALUES(?, ?, ?) "
                      "ON CONFLICT DO UPDATE SET value = excluded.value",
                      call.account, name, value.write());
}

} // namespace server
