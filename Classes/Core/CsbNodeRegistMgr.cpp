#include "Classes/Core/CsbNodeRegistMgr.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/CsbNode.h"
#include "Classes/Core/PopUpConfirmButton.h"

namespace {

struct Row {
    const char* className;
    engine::NodeReader* (*reader)();
};

// NOT_BUILT_YET: the classes without a reader; scene files show plain nodes in their place.
const Row rows[] = {
    {"PopUpConfirmButton", ReaderOf<PopUpConfirmButton>::getInstance},
    {"PhysicalPowerNode", nullptr},
    {"PhysicalPowerEnergyTile", nullptr},
    {"PhysicalPowerBought_diamonds", nullptr},
    {"PhysicalPowerBought_video", nullptr},
    {"PhysicalPowerBought_share", nullptr},
    {"IapCoinsLargePileNode", nullptr},
    {"IapDiamondsSmallPileNode", nullptr},
    {"IapDiamondsLargePileNode", nullptr},
    {"IapTalentsPileNode", nullptr},
    {"IapTalentsChestNode", nullptr},
    {"TaskRewardChestPanelNode", nullptr},
    {"TaskNormalPanelNode", nullptr},
    {"TaskFreeVideoChestNode", nullptr},
    {"TaskRefreshWithWatchVideo", nullptr},
    {"TaskDailyIconNode", nullptr},
    {"AnniversaryTaskPanelNode", nullptr},
    {"AnniversaryIconNode", nullptr},
    // The five of the level activity register themselves here.
    {"GuestBindNode", nullptr},
    {"ChestHolderSlot5", nullptr},
    {"ChestDetailsInfo5", nullptr},
    {"TaskDailyIcon5", nullptr},
    {"ShopNode", nullptr},
    {"TrophyNode", nullptr},
    {"PhysicalPowerNode5", nullptr},
    {"CoinsNode", nullptr},
    {"DiamondsNode", nullptr},
    {"TicketsNode", nullptr},
    {"SettingNode", nullptr},
    {"UserProfileNode", nullptr},
    {"PlayerSpineNode", nullptr},
    {"StarterPkgNode", nullptr},
    {"ChampPkgNode", nullptr},
    {"MainMenuBtnsNode", nullptr},
    {"RanksNode", nullptr},
    {"PlayGroundNode", nullptr},
    {"BlocksNode", nullptr},
    {"TrophyCellNode", nullptr},
    {"TrophyDetailsItemNode", nullptr},
    {"TrophyGroupButtonNode", nullptr},
    {"TrophyChestItemNode", nullptr},
    {"TrophyChestDetailsCellNode", nullptr},
    {"Christmas2019Node", nullptr},
    {"DailySignInNode", nullptr},
};

} // namespace

void CsbNodeRegistMgr::registCsbNodes()
{
    for (const Row& row : rows)
        if (row.reader)
            CommonUtils::registerClassWithName(row.className, row.reader);
}
