/*
 * Reads and writes the player's equipment tables on the server. Request 720 brings all seven
 * tables in a short form, which expand() turns back into full rows, while 711 brings one table by
 * its name. Changes go out as whole rows or as a single column, under the name of the player's
 * table, which kindOf() finds from the enum. No state is kept here; the outcome goes to the
 * caller's callback.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_Equip_Common.h"

#include <algorithm>

namespace NetModelSpace {

// The player's rows of one table: how many there are, and those that aren't all 0.
struct UserItemInfoModels {
    int sz = 0;
    // Each list starts with the row's ID; the other values follow the order of `fields` in
    // expand().
    std::vector<std::vector<int>> ms;
    MODEL_FIELDS(sz, ms)
};

struct AllUserEquipModel {
    // In the server's order.
    UserItemInfoModels userHeadInfoModels, userPantsInfoModels, userRacketInfoModels,
        userShirtInfoModels, userShoesInfoModels, userSkinInfoModels, userSocksInfoModels;
    // The order must be that of EN_EQUIP_TABLE_NAME, since the place in this list is taken as the
    // table's number.
    MODEL_FIELDS(userHeadInfoModels, userPantsInfoModels, userRacketInfoModels, userShirtInfoModels,
                 userShoesInfoModels, userSkinInfoModels, userSocksInfoModels)
};

struct Data_equipCommonUserModels {
    std::vector<EquipCommonUserModel> userInfoModels;
    MODEL_FIELDS(userInfoModels)
};

} // namespace NetModelSpace

using namespace NetModelSpace;
using Senders = SocketSendMsgUtils_Equip_Common;

namespace {

// The reply's own count decides how much is allocated, so it is bounded first: 10000 passes, 10001
// doesn't.
constexpr int mostItems = 10000; // of a kind

// Relies on each value of the enum having its entry in itemKinds().
const ItemKind& kindOf(Senders::EN_EQUIP_TABLE_NAME table)
{
    return *std::ranges::find(itemKinds(), static_cast<int>(table), &ItemKind::serverTable);
}

// With sz 3 and one list for ID 1, rows 0 and 2 keep the values of an empty row and row 1 takes
// those of the list. The caller must have checked `sz`.
std::vector<UserItemBaseInfo> expand(const UserItemInfoModels& listed, const ItemKind& kind)
{
    std::vector<UserItemBaseInfo> rows(std::size_t(listed.sz), kind.emptyUserRow());
    for (int ID = 0; ID < listed.sz; ++ID)
        rows[ID].ID = ID;

    std::vector<int UserItemBaseInfo::*> fields = {
        &UserItemBaseInfo::ID,          &UserItemBaseInfo::Level,    &UserItemBaseInfo::UseState,
        &UserItemBaseInfo::ActiveState, &UserItemBaseInfo::OwnState, &UserItemBaseInfo::UnlockState,
        &UserItemBaseInfo::BuyState};
    // Kinds without levels have lists that are one shorter: {4, 1, 0, 1, 1, 1} then means ID 4,
    // UseState 1, ActiveState 0 and 1 for the last three.
    if (!kind.hasLevels())
        fields.erase(fields.begin() + 1);
    for (const std::vector<int>& values : listed.ms) {
        // Skips a list that is too short or whose ID has no row, as either would reach out of
        // bounds. Values beyond the known fields are ignored.
        if (values.size() < fields.size() || values[0] < 0 || values[0] >= listed.sz)
            continue;
        for (std::size_t i = 0; i < fields.size(); ++i)
            rows[values[0]].*fields[i] = values[i];
    }
    return rows;
}

} // namespace

void Senders::sendMsg_EquipCommon_getModelsArrayOfAllUserEquipTables(const std::string& event,
                                                                     const Received& done)
{
    ask<AllUserEquipModel>(
        "720", event, EmptyModel(), [done](bool success, const AllUserEquipModel& reply) {
            AllUserItems rows;
            std::apply(
                [&](const auto&... tables) {
                    // One bad count fails the whole reply, and the caller gets false with empty
                    // rows.
                    success = success && ((tables.sz >= 0 && tables.sz <= mostItems) && ...);
                    // The fold runs from left to right, so `table` goes from 0 for head to 6 for
                    // socks, and is raised only after that table's rows are stored.
                    int table = 0;
                    if (success)
                        ((rows.at(table) =
                              expand(tables, kindOf(static_cast<EN_EQUIP_TABLE_NAME>(table))),
                          ++table),
                         ...);
                },
                reply.modelFields());
            answer(done, success, rows);
        });
}

// Passes the rows on as the server lists them, without filling up any that are absent.
void Senders::sendMsg_EquipCommon_getModelsArrayOfSingleUserEquipTable(
    const std::string& event, const std::string& table,
    const std::function<void(bool, const std::vector<EquipCommonUserModel>&)>& done)
{
    ask<Data_equipCommonUserModels>(
        "711", event, RequestNameModel{table},
        [done](bool success, const auto& reply) { answer(done, success, reply.userInfoModels); });
}

// The row goes out whole, opt_type included, so the caller has to set that; the ModelAdapter
// leaves it 0.
void Senders::sendMsg_EquipCommon_setToServer(const std::string& event, EN_EQUIP_TABLE_NAME table,
                                              const EquipCommonUserModel& row, const Done& done)
{
    tell("712", event, std::map<std::string, EquipCommonUserModel>{{kindOf(table).user.name, row}},
         done);
}

void Senders::sendMsg_EquipCommon_setToServer(const std::string& event, EN_EQUIP_TABLE_NAME table,
                                              int ID, const std::string& column, int value,
                                              const Done& done)
{
    tell("712", event, columnChange(kindOf(table).user.name, ID, column, value), done);
}

// Setting Level to 2 for ID 4 of UserShoesInfo gives an object with the key UserShoesInfo, holding
// opt_type with the number of `upgrade`, ID 4 and Level 2.
engine::Json Senders::columnChange(const std::string& table, int ID, const std::string& column,
                                   int value)
{
    using enum EN_EQUIP_AND_SKILL_OPERATION_TYPE;
    // The operation follows from the column's name; ActiveState takes the last branch, like any
    // name not listed before it.
    const auto operation = column == "OwnState"   ? own
                           : column == "UseState" ? setUseState
                           : column == "Level"    ? upgrade
                                                  : setActiveState;
    engine::Json row;
    row.append("opt_type", static_cast<int>(operation)).append("ID", ID).append(column, value);
    return engine::Json().append(table, row);
}

// Carries many rows of several tables in one message, where 712 carries a single row.
void Senders::sendMsg_EquipCommon_batchSetToServer(
    const std::string& event, const std::map<std::string, std::vector<EquipCommonUserModel>>& rows,
    const Done& done)
{
    tell("714", event, rows, done);
}

// The lists hold bare IDs, with no column or value beside them.
void Senders::sendMsg_EquipCommon_setToServerForActiveStates(
    const std::string& event, const std::map<std::string, std::vector<int>>& IDs, const Done& done)
{
    tell("713", event, IDs, done, inPassing);
}
