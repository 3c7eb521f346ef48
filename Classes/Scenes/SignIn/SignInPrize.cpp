#include "Classes/Scenes/SignIn/SignInPrize.h"

#include "Classes/Character/SharedTools.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/ChestInfoModel.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/Nodes.h"

#include "engine/render/Sprite.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using engine::Value;
using Keys = UserDefaultNetDataCenter;
using Prize = SignInPrize;

const std::array<Prize, signInDays> signInPrizes = {{
    {Prize::coins, 300, EquipType::none, true},
    {Prize::diamonds, 5, EquipType::none, true},
    {Prize::chest, 4, EquipType::none, true},
    {Prize::coins, 1000, EquipType::none, true},
    {Prize::diamonds, 10, EquipType::none, true},
    {Prize::coins, 3000, EquipType::none, true},
    {Prize::chest, 4, EquipType::none, true},
}};

const std::array<Prize, signInMilestones> signInMilestonePrizes = {{
    {Prize::equipment, 6, EquipType::Racket},
    {Prize::chest, 4},
    {Prize::chest, 5},
    {Prize::equipment, 10, EquipType::Racket},
    {Prize::chest, 5},
    {Prize::equipment, 19, EquipType::Skin},
}};

namespace {

void countDay()
{
    const SignInState state = SignInState::read();
    Keys::setDataForKey("SignDay_5", Value(state.week + 1), {});
    Keys::setDataForKey("SignDayTotal", Value(state.total + 1), {});
    Keys::setDataForKey("DailyGiftGetted", Value(true), {});
}

// Shows what was granted, once it was.
GameDataBaseManager::CurrencyDone then(void (*show)(int amount, const std::function<void()>& shown),
                                       int amount)
{
    return [show, amount](bool success, bool enough) {
        if (success && enough)
            show(amount, {});
    };
}

} // namespace

void SignInPrize::getPrize(const std::function<void(bool success)>& done) const
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const std::string reason = "signin";
    WWebSocketUtils::sendTogether(
        "SignInPrize::getReward",
        [&] {
            if (isDaily)
                countDay();
            switch (prizeType) {
            case equipment:
                SharedTools::getEquip(equipType, amount, {});
                break;
            case coins:
                SoundControl::sharedCenter().myPlayEffect("coin");
                data.addCoin_network(amount, reason,
                                     then(CommonUtils::playGetGoldCoinsAnim, amount));
                break;
            case tickets:
                data.addTicket_network(amount, reason,
                                       then(CommonUtils::playGetTicketsAnim, amount));
                break;
            case chest:
                OpenChestAwardDistributeManager::
                    distributeAwardsAndPopOutOpenChestLayerWithChestId_network(amount, {});
                break;
            case diamonds:
                data.addDaimond_network(amount, reason,
                                        then(CommonUtils::playGetDiamondsAnim, amount));
                break;
            }
        },
        [done](bool success) {
            if (success)
                CommonUtils::notifyMenuLayerChangedCoreData();
            if (done)
                done(success);
        });
}

void SignInPrize::showAt(engine::Node* card) const
{
    auto* picture = nodeNamed<engine::Sprite>(card, "prize");
    const engine::Size room = nodeNamed(card, "room")->getContentSize();
    picture->setPicture(getPicture());
    const engine::Size size = picture->getContentSize();
    if (size.width > 0 && size.height > 0)
        picture->setScale(std::min(room.width / size.width, room.height / size.height));
    nodeNamed<engine::Text>(card, "amount")->setString(getAmountText());
}

std::string SignInPrize::getPicture() const
{
    switch (prizeType) {
    case equipment: {
        Equip item;
        item.init(equipType, amount);
        return item.getPictureName();
    }
    case coins:
        return "Icon-Golds.png";
    case tickets:
        return "Ticket Icon.png";
    case chest:
        return ChestInfoModel::read(amount).getChestFileName();
    case diamonds:
        return "diamondCOIN.png";
    }
    return "";
}

std::string SignInPrize::getAmountText() const
{
    return prizeType == equipment || prizeType == chest ? "" : "x" + getNumString(amount);
}

float signInProgress(int days)
{
    constexpr int icon = 50, length = 776;
    constexpr int placeOf[signInMilestones + 1] = {-icon, 60, 205, 350, 494, 635, length};
    const auto daysAt = [](int reached) {
        return reached == 0 ? 0 : signedDaysTotalReward[reached - 1];
    };
    days = std::max(0, days);
    int reached = 0;
    while (reached < signInMilestones && days >= daysAt(reached + 1))
        ++reached;
    if (reached == signInMilestones)
        return 1;
    const int stretch = placeOf[reached + 1] - placeOf[reached] - icon;
    const int grown = (days - daysAt(reached)) * stretch / (daysAt(reached + 1) - daysAt(reached));
    return std::min(1.0f, float(placeOf[reached] + grown + icon) / length);
}

SignInState SignInState::read()
{
    SignInState state{Keys::getDataForKey("SignDay_5").asInt(),
                      Keys::getDataForKey("SignDayTotal").asInt(),
                      Keys::getDataForKey("DailyGiftGetted", Value(false)).asBool(),
                      Keys::getDataForKey("SignDaysReward", Value("")).asString()};
    state.taken.resize(signInMilestones, '0');
    return state;
}
