#include "Classes/Character/SharedTools.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Notices.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"

void SharedTools::getEquip(EquipType kind, int ID, const std::function<void(bool success)>& done)
{
    Equip item;
    item.init(kind, ID);
    const int pieces = item.isOwned() ? item.getBlockNum() : 0;
    const bool isNew = !item.isOwned();
    WWebSocketUtils::sendTogether(
        "SharedTools::getEquip",
        [&] {
            if (isNew) {
                item.ownThenUse_network({});
                return;
            }
            GameDataBaseManager::getInstance().addBlock_network(pieces, "getEquip", {});
            CommonUtils::makePlayerWearEquip_network(item, {});
        },
        [item, pieces, isNew, done](bool success) {
            if (success && isNew)
                CommonUtils::makePlayerWearEquip_raw_local(item);
            if (success)
                answer(notices.itemWon, item.getPictureName(), item.getMutiLanguageName(), pieces);
            answer(done, success);
        });
}
