#include "Classes/Events/AnniversaryActivity.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Events/EventDates.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include <algorithm>
#include <array>
#include <memory>

namespace {

constexpr const char *signedKey = "Anniversary2019Sign", *reason = "Anniversary2019",
                     *batch = "AnniversaryLayer::getRewardEffect";
using Prize = AnniversaryActivity::Prize;
constexpr std::array<Prize, AnniversaryActivity::lastDay> prizes = {{{Prize::chest, 4},
                                                                     {Prize::coins, 1000},
                                                                     {Prize::diamonds, 30},
                                                                     {Prize::chest, 4},
                                                                     {Prize::coins, 1500},
                                                                     {Prize::coins, 2000},
                                                                     {Prize::chest, 4}}};

std::string getSigned()
{
    std::string days = UserDefaultNetDataCenter::getDataForKey(signedKey).asString();
    days.resize(AnniversaryActivity::dayCount, '0');
    return days;
}

} // namespace

bool AnniversaryActivity::isOpen()
{
    return isToday(Festival::anniversary);
}

int AnniversaryActivity::getToday()
{
    return isOpen() ? ::getToday().tm_mday - getDays(Festival::anniversary).first : -1;
}

bool AnniversaryActivity::isSigned(int day)
{
    return getSigned().at(std::size_t(day)) != '0';
}

Prize AnniversaryActivity::getPrize(int day)
{
    constexpr int bestChest = 5;
    if (day < lastDay)
        return prizes.at(std::size_t(day));
    const auto& player = Global::In().m_player;
    return {Prize::chest, std::clamp(player ? player->getRankLvl() : 1, 1, bestChest)};
}

void AnniversaryActivity::sign(int day, const Signed& done)
{
    // A screen that was opened anew knows nothing of a signature that is on its way.
    if (day < 0 || day > getToday() || isSigned(day) || WWebSocketUtils::isWaitingFor(batch)) {
        answer(done, false, std::vector<ChestRewardData>());
        return;
    }
    const auto rewards = std::make_shared<std::vector<ChestRewardData>>();
    WWebSocketUtils::sendTogether(
        batch,
        [&] {
            std::string days = getSigned();
            days[std::size_t(day)] = '1';
            UserDefaultNetDataCenter::setDataForKey(signedKey, engine::Value(days), {});
            const Prize prize = getPrize(day);
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            if (prize.kind == Prize::coins)
                data.addCoin_network(prize.value, reason, {});
            else if (prize.kind == Prize::diamonds)
                data.addDaimond_network(prize.value, reason, {});
            else
                OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(
                    prize.value, [rewards](bool success, const auto& held) {
                        if (success)
                            *rewards = held;
                    });
        },
        [done, rewards](bool success) { answer(done, success, *rewards); });
}
