#include "Classes/Economy/OpenChestAwardDistributeManager.h"

#include "Classes/Character/Equip.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Notices.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Match/Simulation/LongTask.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_openChestSystem.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Log.h"

using Senders = SocketSendMsgUtils_openChestSystem;
using Rewards = OpenChestAwardDistributeManager::Rewards;

namespace {

const char* const blocksPicture = "equipmentsCOIN.png";
const char* const lastChestKey = "LastChest"; // the server writes it

struct Currency {
    bool (GameDataBaseManager::*add)(int amount, const std::string& reason);
    const char* picture;
};
const Currency coins = {&GameDataBaseManager::addCoin, "Icon-Golds.png"};
const Currency tickets = {&GameDataBaseManager::addTicket, "Ticket Icon.png"};
const Currency diamonds = {&GameDataBaseManager::addDaimond, "diamondCOIN.png"};
const Currency blocks = {&GameDataBaseManager::addBlock, blocksPicture};

std::string reasonOf(int chestId)
{
    return "chest" + std::to_string(chestId);
}

void grant(const Currency& currency, int amount, int chestId, Rewards& rewards)
{
    if (amount > 0 && (GameDataBaseManager::getInstance().*currency.add)(amount, reasonOf(chestId)))
        rewards.push_back({.imageName = currency.picture, .count = amount});
}

// How many there are, with some luck.
int draw(const PropModel_abstract& row)
{
    if (row.outPutChance < CommonUtils::getRandomInt(0, 100) ||
        row.maximumOutPutCount < row.minimumOutputCount)
        return 0;
    return CommonUtils::getRandomInt(row.minimumOutputCount, row.maximumOutPutCount);
}

Rewards list(const NetModelSpace::OpenChest& content)
{
    Rewards rewards;
    for (const auto& [picture, amount] : {std::pair{coins.picture, content.coinsNum},
                                          {tickets.picture, content.ticketsNum},
                                          {diamonds.picture, content.diamondsNum}})
        if (amount > 0)
            rewards.push_back({.imageName = picture, .count = amount});
    for (const NetModelSpace::SpecificEquip& found : content.specificEquips) {
        Equip item;
        item.init(EquipType(found.equipType), found.equipId);
        rewards.push_back({.imageName = item.getPictureName(),
                           .count = 1,
                           .turnedToBlocks = found.transToBlocks,
                           .blocksImageName = blocksPicture,
                           .blocksCount = found.blocksNum,
                           .itemName = item.getMutiLanguageName(),
                           .quality = item.getQuality()});
    }
    return rewards;
}

// What the server has put into the account.
Rewards keep(int chestId, const NetModelSpace::OpenChest& content)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const std::string reason = reasonOf(chestId);
    int pieces = 0;
    for (const NetModelSpace::SpecificEquip& found : content.specificEquips) {
        if (found.transToBlocks) {
            pieces += found.blocksNum;
            continue;
        }
        Equip item;
        item.init(EquipType(found.equipType), found.equipId);
        item.own();
    }
    for (const auto& [currency, amount] : {std::pair{&coins, content.coinsNum},
                                           {&tickets, content.ticketsNum},
                                           {&diamonds, content.diamondsNum},
                                           {&blocks, pieces}})
        if (amount > 0)
            (data.*currency->add)(amount, reason);
    return list(content);
}

} // namespace

void OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(
    int chestId, const Opened& done)
{
    Senders::sendMsg_openChestDirectly(
        "openDirectlyV1", chestId, [chestId, done](bool success, const auto& content) {
            if (success)
                UserDefaultNetDataCenter::setDataForKeyLocal(
                    lastChestKey, engine::Value(engine::writeModel(content)));
            answer(done, success, success ? keep(chestId, content) : Rewards());
        });
}

Rewards OpenChestAwardDistributeManager::getLastChest()
{
    try {
        return list(engine::readModel<NetModelSpace::OpenChest>(
            UserDefaultNetDataCenter::getDataForKey(lastChestKey).asString()));
    } catch (const engine::ModelError& error) {
        engine::log("the last chest: %s", error.what());
        return {};
    }
}

void OpenChestAwardDistributeManager::distributeAwardsAndPopOutOpenChestLayerWithChestId_network(
    int chestId, const std::function<void(bool)>& done, const std::function<void()>& closed,
    bool mayDoubleDiamonds)
{
    if (chestId < 0) {
        answer(done, false);
        return;
    }
    distributeAwards_openChestDirectly_v1_network(
        chestId, [chestId, done, closed, mayDoubleDiamonds](bool success, const Rewards& rewards) {
            if (success)
                answer(notices.chestOpened, chestId, rewards, closed, mayDoubleDiamonds);
            answer(done, success);
        });
}

void OpenChestAwardDistributeManager::distributeAwards_openChestAtMenuChestScene_network(
    int slot, const Opened& done)
{
    const int chestId =
        OpenChestDataManager::getInstance().getUserChestInfoModelsVector()[slot].chestId;
    const auto opened = [slot, chestId, done](bool success, const auto& content) {
        if (!success) {
            answer(done, false, Rewards());
            return;
        }
        const Rewards rewards = keep(chestId, content);
        if (content.costDiamonds > 0)
            GameDataBaseManager::getInstance().addDaimond(-content.costDiamonds, "chest_unlock");
        OpenChestDataManager::getInstance().openUnlockedChest(slot);
        answer(done, true, rewards);
    };
    WWebSocketUtils::sendTogether(
        "openChest_network",
        [&] {
            TaskCenter::updateTask_network({{chestsTask, 1, true}});
            if (NationalDay2019::In().isActivityOn())
                NationalDay2019::In().updateActivityTask(NationalDay2019TaskType::chestOpened, 1);
            Senders::sendMsg_openChestAtMenuChestScene(
                "_e" + std::to_string(slot) + "_" + std::to_string(chestId), slot, opened);
        },
        {});
}

Rewards OpenChestAwardDistributeManager::distributeAwards(const ChestInfoModel& chest)
{
    Rewards rewards;
    const auto pay = [&](const Currency& currency, const PropModel_abstract& row) {
        grant(currency, draw(row), chest.chestId, rewards);
    };
    const auto keepItem = [&](const ChestRewardData& found) {
        if (found.count > 0)
            rewards.push_back(found);
    };
    pay(coins, chest.coins);
    pay(tickets, chest.tickets);
    pay(diamonds, chest.diamonds);
    if (const int quality = chest.equipQuality.equipQualityType)
        for (int left = draw(chest.equipQuality); left > 0; --left)
            keepItem(Global::In().getEquipFromQuality(quality));
    if (chest.equipSpecific.equipType < EquipType::Skill)
        for (int left = draw(chest.equipSpecific); left > 0; --left)
            keepItem(Global::In().getEquipFromId(chest.equipSpecific.equipType,
                                                 chest.equipSpecific.equipId));
    pay(blocks, chest.equipPieces);
    return rewards;
}
