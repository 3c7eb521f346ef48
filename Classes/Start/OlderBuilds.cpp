// What earlier builds asked of Global; nothing in this one does.

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/TournamentBracket.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/StoreProducts.h"
#include "Classes/Match/GameModeAni.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/scene/Director.h"

#include <ctime>
#include <vector>

std::pair<EquipType, int> Global::hasEquipToBuy()
{
    constexpr int forSale = 1;
    std::vector<std::pair<EquipType, int>> wanted;
    for (const EquipType kind : {EquipType::Racket, EquipType::Head, EquipType::Shirt,
                                 EquipType::Pants, EquipType::Socks, EquipType::Shoes}) {
        const ItemInfo& items = GameDataBaseManager::getInstance().getItems(kind);
        for (const auto& [ID, item] : items.base) {
            const auto own = items.user.find(ID);
            if (item.UnlockType == forSale && (own == items.user.end() || !own->second.OwnState))
                wanted.emplace_back(kind, ID);
        }
    }
    if (wanted.empty())
        return {EquipType::none, -1};
    return wanted[std::size_t(RandomCenter::In().getRandOfEvent(0)) % wanted.size()];
}

void Global::uploadEquipID(int ID)
{
    constexpr int reported = 6;
    if (ID < 1 || ID > reported)
        return;
    ADSdk::getInstance().sendAdjustEvent(getSetting("equipToken" + std::to_string(ID)));
}

void Global::startChristmasGame()
{
    m_opponent = std::make_shared<CharacterData>();
    m_gameMode = GameMode::levelActivity;
    engine::Director::get().replaceScene(createScene(GameModeAni::create()));
}

void Global::initPlayerInfo(PlayerInfo& entrant, const engine::CppSQLite3Query& row)
{
    entrant.ID = row.getIntField("nameId");
    entrant.rankPoints = row.getIntField("rank");
    entrant.isMale = row.getIntField("male") != 0;
    for (std::size_t round = 0; round < entrant.results.size(); ++round)
        entrant.results[round] = row.getIntField("scoreRound" + std::to_string(round + 1));
}

void Global::getPriceListener()
{
    storeProducts::askHostForPrices();
}
void Global::finishPurchase(const std::string& sku)
{
    storeProducts::finishOldProduct(sku);
}

std::int64_t getFixedTime(std::int64_t seconds)
{
    constexpr int morning = 8;
    const std::time_t time = seconds;
    std::tm local{};
    localtime_r(&time, &local);
    if (local.tm_hour < morning)
        local.tm_hour = morning;
    return std::mktime(&local);
}
