#include "Classes/Character/Equip.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Economy/UnseenPrize.h"
#include "Classes/Events/Lottery.h"
#include "Classes/Events/LotteryRules.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "engine/scene/Director.h"

namespace {
constexpr int chestAbove = 210;
} // namespace

void Lottery::disPlayReward(const Prize& prize)
{
    UnseenPrize::seen();
    SoundControl::sharedCenter().myPlayEffect("luckydraw_win");
    const LotterySlot& slot = LotteryRules::slots.at(std::size_t(prize.slot));
    const auto tell = [] { CommonUtils::notifyMenuLayerChangedCoreData(); };
    switch (slot.type) {
    case LotterySlot::equip: {
        Equip item;
        item.init(slot.kind, slot.value);
        if (!prize.wasOwned)
            CommonUtils::makePlayerWearEquip_local(item);
        CommonUtils::playGetEquipsAnim(item.getPictureName(), item.getMutiLanguageName(),
                                       prize.wasOwned ? LotteryRules::blocksForOwned : 0, tell);
        break;
    }
    case LotterySlot::coins:
        SoundControl::sharedCenter().myPlayEffect("coin");
        CommonUtils::playGetGoldCoinsAnim(slot.value, {});
        tell();
        break;
    case LotterySlot::tickets:
        CommonUtils::playGetTicketsAnim(slot.value, {});
        tell();
        break;
    case LotterySlot::chest:
        engine::Director::get().getRunningScene()->addChild(
            LayerChestOpening::create(prize.rewards,
                                      OpenChestDataManager::getChestCsbFilePath(slot.value)),
            chestAbove);
        break;
    }
}
