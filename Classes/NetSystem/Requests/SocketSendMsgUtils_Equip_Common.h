#pragma once

#include "Classes/DataStore/ItemTables.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <array>
#include <map>
#include <vector>

namespace NetModelSpace {

// One of the player's items, and what is asked for it.
struct EquipCommonUserModel {
    int opt_type = 0, ID = 0, Level = 0;
    int UseState = 0, ActiveState = 0, OwnState = 0, UnlockState = 0, BuyState = 0;
    MODEL_FIELDS(opt_type, ID, Level, UseState, ActiveState, OwnState, UnlockState, BuyState)
};

} // namespace NetModelSpace

class SocketSendMsgUtils_Equip_ModelAdapter {
public:
    static NetModelSpace::EquipCommonUserModel
    getNetModelSpaceUserSkillInfo(const UserItemBaseInfo& row)
    {
        return {0,
                row.ID,
                row.Level,
                row.UseState,
                row.ActiveState,
                row.OwnState,
                row.UnlockState,
                row.BuyState};
    }
};

// The player's items on the server. Maps are by the name of the player's table.
class SocketSendMsgUtils_Equip_Common : public SocketSendMsgUtils_abstract {
public:
    using Done = std::function<void(bool success)>;
    // The server's order of the player's tables.
    enum class EN_EQUIP_TABLE_NAME { head, pants, racket, shirt, shoes, skin, socks };
    using AllUserItems = std::array<std::vector<UserItemBaseInfo>, itemKindCount>;
    using Received = std::function<void(bool success, const AllUserItems& rows)>;

    static void sendMsg_EquipCommon_getModelsArrayOfAllUserEquipTables(const std::string& event,
                                                                       const Received& done);
    static void sendMsg_EquipCommon_getModelsArrayOfSingleUserEquipTable(
        const std::string& event, const std::string& table,
        const std::function<void(
            bool success, const std::vector<NetModelSpace::EquipCommonUserModel>& rows)>& done);
    static void sendMsg_EquipCommon_setToServer(const std::string& event, EN_EQUIP_TABLE_NAME table,
                                                const NetModelSpace::EquipCommonUserModel& row,
                                                const Done& done);
    // One column of a row, as the server wants it for any of the player's tables.
    static engine::Json columnChange(const std::string& table, int ID, const std::string& column,
                                     int value);
    static void sendMsg_EquipCommon_setToServer(const std::string& event, EN_EQUIP_TABLE_NAME table,
                                                int ID, const std::string& column, int value,
                                                const Done& done);
    static void sendMsg_EquipCommon_batchSetToServer(
        const std::string& event,
        const std::map<std::string, std::vector<NetModelSpace::EquipCommonUserModel>>& rows,
        const Done& done);
    // The IDs of items that the player has now seen. Nobody waits for it.
    static void sendMsg_EquipCommon_setToServerForActiveStates(
        const std::string& event, const std::map<std::string, std::vector<int>>& IDs,
        const Done& done);
};
