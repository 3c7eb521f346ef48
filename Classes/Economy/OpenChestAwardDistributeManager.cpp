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

using Senders = SocketSendMsgUtils_openChestSystem;
using Rewards = OpenChestAwardDistributeManager::Rewards;

namespace {

const char* const blocksPicture = "equipmentsCOIN.png";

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

// What the server has put into the account.
Rewards keep(int chestId, const NetModelSpace::OpenChest& content)
{
    Rewards rewards;
    grant(coins, content.coinsNum, chestId, rewards);
    grant(tickets, content.ticketsNum, chestId, rewards);
    grant(diamonds, content.diamondsNum, chestId, rewards);
    int pieces = 0;
    for (const NetModelSpace::SpecificEquip& found : content.specificEquips) {
        Equip item;
        item.init(EquipType(found.equipType), found.equipId);
        if (found.transToBlocks)
            pieces += found.blocksNum;
        else
            item.own();
        rewards.push_back({.imageName = item.getPictureName(),
                           .count = 1,
                           .turnedToBlocks = found.transToBlocks,
                           .blocksImageName = blocksPicture,
                           .blocksCount = found.blocksNum,
                           .itemName = item.getMutiLanguageName(),
                           .quality = item.getQuality()});
    }
    if (pieces > 0)
        GameDataBaseManager::getInstance().addBlock(pieces, reasonOf(chestId));
    return rewards;
}

} // namespace

void OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(
    int chestId, const Opened& done)
{
    Senders::sendMsg_openChestDirectly(
        "openDirectlyV1", chestId, [chestId, done](bool success, const auto& content) {
            answer(done, success, success ? keep(chestId, content) : Rewards());
        });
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
