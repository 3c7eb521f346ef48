#include "Classes/Start/CsbNodeRegistMgr.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Scenes/Chests/ChestDetailsInfo5.h"
#include "Classes/Scenes/Chests/ChestHolderSlot5.h"
#include "Classes/Scenes/Common/CsbNode.h"
#include "Classes/Scenes/Common/PopUpConfirmButton.h"
#include "Classes/Scenes/DressingRoom/TalentCell.h"
#include "Classes/Scenes/MainMenu/GuestBindNode.h"
#include "Classes/Scenes/MainMenu/MainMenuBtnsNode.h"
#include "Classes/Scenes/MainMenu/PhysicalPowerNode5.h"
#include "Classes/Scenes/MainMenu/PlayGroundNode.h"
#include "Classes/Scenes/MainMenu/PlayerSpineNode.h"
#include "Classes/Scenes/MainMenu/RanksNode.h"
#include "Classes/Scenes/MainMenu/SettingNode.h"
#include "Classes/Scenes/MainMenu/UserProfileNode.h"
#include "Classes/Scenes/MainMenu/UserTreasureNode.h"
#include "Classes/Scenes/Season/LevelActivityEntryIcon.h"
#include "Classes/Scenes/Season/LevelActivityLevelDetails.h"
#include "Classes/Scenes/Season/LevelActivityTreaureProgress.h"
#include "Classes/Scenes/Shop/BuyChestShopItem.h"
#include "Classes/Scenes/Shop/IapOptions.h"
#include "Classes/Scenes/Shop/MenuShop.h"
#include "Classes/Scenes/Shop/TaskFreeVideoChestNode.h"
#include "Classes/Scenes/Stamina/PhysicalPowerBought.h"
#include "Classes/Scenes/Stamina/PhysicalPowerNode.h"
#include "Classes/Versus/Lobby/NetVersusLocalModeRoomItem.h"

namespace {

struct Row {
    const char* className;
    engine::NodeReader* (*reader)();
};

// What a scene file can name. Columns of the main menu, tasks and trophies make their pieces
// themselves, each from a file of its own.
const Row classes[] = {
    {"PopUpConfirmButton", ReaderOf<PopUpConfirmButton>::getInstance},
    {"PhysicalPowerNode", ReaderOf<PhysicalPowerNode>::getInstance},
    {"PhysicalPowerEnergyTile", ReaderOf<PhysicalPowerEnergyTile>::getInstance},
    {"PhysicalPowerBought_diamonds", ReaderOf<PhysicalPowerBought_diamonds>::getInstance},
    {"PhysicalPowerBought_video", ReaderOf<PhysicalPowerBought_video>::getInstance},
    {"PhysicalPowerBought_share", ReaderOf<PhysicalPowerBought_share>::getInstance},
    {"IapCoinsLargePileNode", ReaderOf<IapCoinsLargePileNode>::getInstance},
    {"IapDiamondsSmallPileNode", ReaderOf<IapDiamondsSmallPileNode>::getInstance},
    {"IapDiamondsLargePileNode", ReaderOf<IapDiamondsLargePileNode>::getInstance},
    {"IapTalentsPileNode", ReaderOf<IapTalentsPileNode>::getInstance},
    {"IapTalentsChestNode", ReaderOf<IapTalentsChestNode>::getInstance},
    {"TaskFreeVideoChestNode", ReaderOf<TaskFreeVideoChestNode>::getInstance},
    {"LevelActivityEntryIcon", ReaderOf<LevelActivityEntryIcon>::getInstance},
    {"LevelActivityTreaureProgress", ReaderOf<LevelActivityTreaureProgress>::getInstance},
    {"LevelActivityLevelDetails", ReaderOf<LevelActivityLevelDetails>::getInstance},
    {"GuestBindNode", ReaderOf<GuestBindNode>::getInstance},
    {"ChestHolderSlot5", ReaderOf<ChestHolderSlot5>::getInstance},
    {"ChestDetailsInfo5", ReaderOf<ChestDetailsInfo5>::getInstance},
    {"PhysicalPowerNode5", ReaderOf<PhysicalPowerNode5>::getInstance},
    {"CoinsNode", ReaderOf<CoinsNode>::getInstance},
    {"DiamondsNode", ReaderOf<DiamondsNode>::getInstance},
    {"TicketsNode", ReaderOf<TicketsNode>::getInstance},
    {"SettingNode", ReaderOf<SettingNode>::getInstance},
    {"UserProfileNode", ReaderOf<UserProfileNode>::getInstance},
    {"PlayerSpineNode", ReaderOf<PlayerSpineNode>::getInstance},
    {"MainMenuBtnsNode", ReaderOf<MainMenuBtnsNode>::getInstance},
    {"RanksNode", ReaderOf<RanksNode>::getInstance},
    {"PlayGroundNode", ReaderOf<PlayGroundNode>::getInstance},
    {"BlocksNode", ReaderOf<BlocksNode>::getInstance},
    {"MenuShopButton", ReaderOf<MenuShopButton>::getInstance},
    {"BuyChestShopItem", ReaderOf<BuyChestShopItem>::getInstance},
    {"BuyCoinsShopItem", ReaderOf<BuyCoinsShopItem>::getInstance},
    {"BuyDiamondsShopItem", ReaderOf<BuyDiamondsShopItem>::getInstance},
    {"TalentCell", ReaderOf<TalentCell>::getInstance},
    {"TalentDoubleCell", ReaderOf<TalentDoubleCell>::getInstance},
    {"NetVersusLocalModeRoomItem", ReaderOf<NetVersusLocalModeRoomItem>::getInstance},
};

} // namespace

void CsbNodeRegistMgr::registCsbNodes()
{
    for (const Row& row : classes)
        CommonUtils::registerClassWithName(row.className, row.reader);
}
