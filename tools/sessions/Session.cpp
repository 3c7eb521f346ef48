#include "tools/sessions/Session.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/TalentDataManager.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_talentSystem.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "tools/sessions/Sitting.h"

#include <filesystem>
#include <unistd.h>

using namespace engine;

namespace {

constexpr int mishaps = 25; // of a hundred texts

struct TemporaryFolder {
    const std::string path =
        std::filesystem::temp_directory_path() / ("session-" + std::to_string(getpid()));
    TemporaryFolder() { std::filesystem::create_directories(path); }
    ~TemporaryFolder() { std::filesystem::remove_all(path); }
};

class Session : private TemporaryFolder, Sitting {
public:
    Session(unsigned seed, bool hostile) : Sitting(path, seed), hostile(hostile) {}
    std::string play();

private:
    void act();
    void buyItem();
    void wearItem();
    void upgradeItem();
    void learnTalent();
    void trainSkill();
    void writeValues();
    void handleChest();

    const bool hostile;
};

std::string Session::play()
{
    if (!reachMenu())
        return "a new player doesn't reach the menu";
    const Json rich = Json()
                          .append("CoinsNum", 5000)
                          .append("DiamondsNum", 500)
                          .append("TicketsNum", 50)
                          .append("BlocksNum", 50);
    sessions->run(NetDataCenter::getUserLogin().basicUserInfo.ID, "206", rich);
    startAnew();
    for (int evening = 0; evening < 3; ++evening) {
        if (hostile) { // most of what is ever received comes on the way to the menu
            line->lies = mishaps;
            for (int seconds = 0; seconds < 60; ++seconds) {
                wait(1);
                answerPopUps();
            }
            line->lies = 0;
        }
        if (!reachMenu())
            return "the player is stuck on his way to the menu";
        (hostile ? line->lies : line->mishaps) = mishaps;
        for (int i = 0; i < 10; ++i) {
            act();
            wait(draw(10));
            answerPopUps();
            if (!shown<MainLayer5>() && !reachMenu())
                return "the player is stuck after a mishap";
        }
        if (draw(3) == 0) { // leaves in the middle of things
            startAnew();
            continue;
        }
        if (!settle())
            return "something waits for ever";
        const Belongings before = lookAtBelongings();
        startAnew();
        if (!reachMenu())
            return "the player can't come back";
        if (const std::string changed = difference(before, lookAtBelongings());
            !hostile && !changed.empty())
            return "the server keeps something else:" + changed;
    }
    return "";
}

void Session::act()
{
    constexpr void (Session::*acts[])() = {
        &Session::playMatch,   &Session::playMatch,   &Session::buyItem,    &Session::wearItem,
        &Session::upgradeItem, &Session::learnTalent, &Session::trainSkill, &Session::writeValues,
        &Session::handleChest, &Session::handleChest, &Session::handleChest};
    (this->*acts[draw(int(std::size(acts)))])();
}

void Session::buyItem()
{
    const ItemKind& kind = itemKinds()[std::size_t(draw(int(itemKinds().size())))];
    for (const auto& [ID, design] : GameDataBaseManager::getInstance().getItems(kind.type).base) {
        Equip item;
        item.init(kind.type, ID);
        if (item.isOwned())
            continue;
        WWebSocketUtils::sendTogether("EquipView_itemBuyCallBack",
                                      [&] {
                                          GameDataBaseManager::getInstance().addCoin_network(
                                              -30, "getEquip", {});
                                          item.own_network({});
                                      },
                                      {});
        return;
    }
}

void Session::wearItem()
{
    const auto kind = static_cast<EquipType>(draw(6));
    for (const auto& [ID, design] : GameDataBaseManager::getInstance().getItems(kind).base) {
        Equip item;
        item.init(kind, ID);
        if (item.isOwned() && !item.getUseState()) {
            CommonUtils::makePlayerWearEquip_network(item, {});
            return;
        }
    }
}

void Session::upgradeItem()
{
    const Equip item = Global::In().m_player->worn(static_cast<EquipType>(draw(6)));
    if (item.getEquipLevel() >= item.getMaxLevel())
        return;
    WWebSocketUtils::sendTogether("MenuEquiponUpgradeClickedCallBack",
                                  [&] {
                                      GameDataBaseManager& data =
                                          GameDataBaseManager::getInstance();
                                      data.addBlock_network(-1, "upgrade", {});
                                      data.addCoin_network(-20, "upgrade", {});
                                      item.upgrade_network({});
                                  },
                                  {});
}

void Session::learnTalent()
{
    SocketSendMsgUtils_talentSystem::sendMsg_learnTalent(
        "learn", draw(6), [](bool success, const NetModelSpace::LearnTalent& reply) {
            if (!success)
                return;
            GameDataBaseManager::getInstance().addTicket(-reply.cost.ticketsNum, "talents");
            GameDataBaseManager::getInstance().addDaimond(-reply.cost.diamondsNum, "talents");
            TalentDataManager::getInstance().learnTalent(reply.talentID);
        });
}

void Session::trainSkill()
{
    const Skill& skill = Global::In().m_player->skill;
    skill.setPointsNum_network(skill.getPointsNum() + 5, {});
}

void Session::writeValues()
{
    UserDefaultNetDataCenter::setDataForKey("unlock_stage", Value(draw(9)), {});
    UserDefaultNetDataCenter::setDataForKey(
        {{"SignDay_5", draw(7)}, {"noAD", draw(2) == 1}, {"SignDaysReward", "100000"}}, {});
}

void Session::handleChest()
{
    OpenChestDataManager& chests = OpenChestDataManager::getInstance();
    const int slot = draw(OpenChestDataManager::slotCount);
    const UserChestInfoModel& record = chests.getUserChestInfoModelsVector()[std::size_t(slot)];
    if (draw(4) == 0)
        OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(draw(8), {});
    else if (!record.isUnlocked)
        chests.unlockChestSlot_network(slot, {});
    else if (!record.hasChest)
        chests.insertChestInfoModelIntoChestSlot_network(draw(6), {});
    else if (draw(2))
        OpenChestAwardDistributeManager::distributeAwards_openChestAtMenuChestScene_network(slot,
                                                                                            {});
    else if (chests.getUnlockingModel() == &record)
        chests.speedUpUnlocking_network(slot, {});
    else
        chests.startToUnlockChest_network(slot, {});
}

} // namespace

std::string playSession(unsigned seed)
{
    return Session(seed, false).play();
}

std::string playHostileSession(unsigned seed)
{
    return Session(seed, true).play();
}
