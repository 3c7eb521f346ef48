#include "Classes/Economy/ChestInfoModel.h"

#include "Classes/DataStore/GameDataBaseManager.h"

#include <array>

namespace {

struct Look {
    const char *scene, *picture;
};

// By style, from 1; the first is that of a chest without one.
constexpr std::array<Look, 11> looks = {{
    {"ANIMATIONS/T/ANM_Button_Chests_4.csb", "shop_chest_7.png"},
    {"ANIMATIONS/T/ANM_Button_Chests_3.csb", "shop_chest_2.png"},
    {"ANIMATIONS/T/ANM_Button_Chests_2.csb", "shop_chest_6.png"},
    {"ANIMATIONS/T/ANM_Button_Chests_1.csb", "shop_chest_5.png"},
    {"ANIMATIONS/T/ANM_Button_Chests_0.csb", "shop_chest_3.png"},
    {"ANIMATIONS/T/ANM_Button_Chests_5.csb", "shop_chest_4.png"},
    {"ANIMATIONS/ANIMATION/ANM_Button_ChestRed.csb", "shop_chest_1.png"},
    {"ANIMATIONS/ANIMATION/ANM_Button_ChestBlue.csb", "shop_chest_1.png"},
    {"ANIMATIONS/ANIMATION/ANM_Button_ChestStrip.csb", "shop_chest_1.png"},
    {"ANIMATIONS/T/ANM_Chest_HongBaoNew.csb", "shop_chest_HongBao.png"},
    {"ANIMATIONS/T/ANM_Chest_HongBaoGolden.csb", "shop_chest_HongBaoGolden.png"},
}};

const Look& lookOf(int style)
{
    return looks[style > 0 && style < int(looks.size()) ? std::size_t(style) : 0];
}

engine::CppSQLite3Query row(const std::string& table, const std::string& key, int ID)
{
    return GameDataBaseManager::getInstance().getQuery("SELECT * FROM " + table + " WHERE " + key +
                                                       " = " + std::to_string(ID) + ";");
}

// What the row of that number holds; nothing, when there is none.
engine::CppSQLite3Query readReward(PropModel_abstract& reward, const std::string& table,
                                   const std::string& key, int ID)
{
    engine::CppSQLite3Query found = row(table, key, ID);
    if (found.eof())
        return found;
    reward.outPutChance = found.getIntField("outPutChance");
    reward.minimumOutputCount = found.getIntField("minimumOutputCount");
    reward.maximumOutPutCount = found.getIntField("maximumOutPutCount");
    return found;
}

} // namespace

std::string PropEquipQualityModel::getEquipQualityTypeImageName() const
{
    return "smallICON_equipment0" + std::to_string(equipQualityType - 1) + ".png";
}

ChestInfoModel ChestInfoModel::read(int chestId)
{
    ChestInfoModel chest;
    const engine::CppSQLite3Query design = row("ChestInfo", "chestId", chestId);
    if (design.eof())
        return chest;
    chest.chestId = chestId;
    chest.chestStyle = design.getIntField("chestStyle");
    chest.unlockTime = design.getIntField("unlockTime");

    const auto read = [&design](PropModel_abstract& reward, const std::string& table,
                                const std::string& key) {
        return readReward(reward, table, key, design.getIntField(table + "Id"));
    };
    read(chest.coins, "PropCoins", "propCoinsId");
    read(chest.diamonds, "PropDiamonds", "propDiamondsId");
    read(chest.tickets, "PropTickets", "propTicketsId");
    read(chest.equipPieces, "PropEquipPieces", "propEquipPiecesId");
    const auto item = read(chest.equipSpecific, "PropEquipSpecific", "propEquipSpecificId");
    if (!item.eof()) {
        chest.equipSpecific.equipType = EquipType(item.getIntField("equipType"));
        chest.equipSpecific.equipId = item.getIntField("equipId");
    }
    const auto clothes = read(chest.equipQuality, "PropEquipQuality", "equipQualityId");
    if (!clothes.eof())
        chest.equipQuality.equipQualityType = clothes.getIntField("equipQualityType");
    return chest;
}

std::string ChestInfoModel::getChestStyleCsbFilePath(int chestStyle)
{
    return lookOf(chestStyle).scene;
}

std::string ChestInfoModel::getChestFileName(int chestStyle)
{
    return lookOf(chestStyle).picture;
}
