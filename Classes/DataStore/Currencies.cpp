// What the player has and how far he is, as GameDataBaseManager changes it.

#include "Classes/Character/TalentDataManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_basicUserInfo.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"

#include <algorithm>

namespace {

using Senders = SocketSendMsgUtils_basicUserInfo;

// A currency, the numbers under which the statistics know it, and its request.
struct Currency {
    int UserInfo::*amount;
    const char* column;
    int gained, spent, changed; // events
    int gainedFrom, spentFor;   // their parameters
    const char* request;
    void (*send)(const std::string& event, int amount, const Senders::CurrencyDone& done);
    // Where spending counts towards a trophy, both leave in one batch of this name.
    const char* batch = nullptr;
    int spendingTrophy = 0;
};

const Currency coins = {&UserInfo::CoinsNum,
                        "CoinsNum",
                        21,
                        22,
                        23,
                        30,
                        31,
                        "addCoin",
                        Senders::sendMsg_modifyBasicUserInfo_addForCoinsNum,
                        "addCoin_network",
                        TrophyFacadeTools::spentCoins};
const Currency diamonds = {&UserInfo::DiamondsNum,
                           "DiamondsNum",
                           24,
                           25,
                           26,
                           32,
                           33,
                           "addDiamonds",
                           Senders::sendMsg_modifyBasicUserInfo_addForDiamondsNum,
                           "addDaimond_network",
                           TrophyFacadeTools::spentDiamonds};
const Currency tickets = {&UserInfo::TicketsNum,
                          "TicketsNum",
                          27,
                          28,
                          29,
                          34,
                          35,
                          "addTicket",
                          Senders::sendMsg_modifyBasicUserInfo_addForTicketsNum};
const Currency blocks = {&UserInfo::BlocksNum,
                         "BlocksNum",
                         30,
                         31,
                         32,
                         36,
                         37,
                         "addBlock",
                         Senders::sendMsg_modifyBasicUserInfo_addForBlocksNum};

constexpr int levelEvent = 1, rankEvent = 2;
constexpr int levelParameter = 1, rankParameter = 2;

void report(int event, const std::vector<AnalyticData>& parameters, int value)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(event, parameters, value);
}

void reportChange(const Currency& currency, int amount, const std::string& reason)
{
    const std::vector<AnalyticData> parameters =
        aboutPlayer({{amount < 0 ? currency.spentFor : currency.gainedFrom, reason}});
    if (amount != 0)
        report(amount < 0 ? currency.spent : currency.gained, parameters, amount);
    report(currency.changed, parameters, amount);
}

bool add(const Currency& currency, int amount, const std::string& reason)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const int balance = Senders::sum(data.getUserInfo().*currency.amount, amount);
    if (balance < 0)
        return false;
    reportChange(currency, amount, reason);
    data.setUserInfo(0, currency.column, balance);
    return true;
}

void addOnServer(const Currency& currency, int amount, const std::string& reason,
                 GameDataBaseManager::CurrencyDone done)
{
    const bool enough =
        Senders::sum(GameDataBaseManager::getInstance().getUserInfo().*currency.amount, amount) >=
        0;
    if (currency.batch)
        WWebSocketUtils::startCollect(currency.batch);
    currency.send(currency.request, amount,
                  [&currency, amount, reason, done = std::move(done)](bool success, bool enough) {
                      if (success)
                          reportChange(currency, amount, reason);
                      if (done)
                          done(success, enough);
                  });
    if (!currency.batch)
        return;
    if (amount < 0 && enough)
        TrophyFacadeTools::deltaAddCount_network(currency.spendingTrophy, -amount, {});
    WWebSocketUtils::endCollect({});
}

void reportNewRank(int before, int now)
{
    const int rank = getRankLvl(now);
    if (rank > getRankLvl(before))
        report(rankEvent, {{rankParameter, std::to_string(rank)}}, 0);
}

} // namespace

bool GameDataBaseManager::addCoin(int amount, const std::string& reason)
{
    return add(coins, amount, reason);
}
bool GameDataBaseManager::addDaimond(int amount, const std::string& reason)
{
    return add(diamonds, amount, reason);
}
bool GameDataBaseManager::addTicket(int amount, const std::string& reason)
{
    return add(tickets, amount, reason);
}
bool GameDataBaseManager::addBlock(int amount, const std::string& reason)
{
    return add(blocks, amount, reason);
}

bool GameDataBaseManager::addRank(int amount)
{
    const int now = std::max(0, Senders::sum(player.RanksNum, amount));
    reportNewRank(player.RanksNum, now);
    setUserInfo(0, "RanksNum", now);
    Global::In().setPlayerRankPoints(now);
    if (engine::preferences().getInt("highRankNum") < now)
        engine::preferences().setInt("highRankNum", now);
    return true;
}

void GameDataBaseManager::setUserLevel(int level)
{
    const int before = player.Level;
    if (before < level)
        report(levelEvent, {{levelParameter, std::to_string(level)}}, 0);
    bool newTalents =
        TalentDataManager::getInstance().hasNewTalentUnlockedAfterCharacterUpgrade(before, level);
    if (newTalents) {
        engine::preferences().setBool("UserDefault_hasNewUnlockedTalents", true);
        engine::preferences().flush();
        engine::CustomEvents::get().dispatch("EVENT_checkExclamtionOnTalentButton", &newTalents);
    }
    setUserInfo(0, "Level", level);
}

void GameDataBaseManager::setUserLevelExp(int value)
{
    setUserInfo(0, "LevelExp", value);
}

void GameDataBaseManager::addCoin_network(int amount, const std::string& reason, CurrencyDone done)
{
    addOnServer(coins, amount, reason, std::move(done));
}
void GameDataBaseManager::addDaimond_network(int amount, const std::string& reason,
                                             CurrencyDone done)
{
    addOnServer(diamonds, amount, reason, std::move(done));
}
void GameDataBaseManager::addTicket_network(int amount, const std::string& reason,
                                            CurrencyDone done)
{
    addOnServer(tickets, amount, reason, std::move(done));
}
void GameDataBaseManager::addBlock_network(int amount, const std::string& reason, CurrencyDone done)
{
    addOnServer(blocks, amount, reason, std::move(done));
}

void GameDataBaseManager::addRank_network(int amount, CurrencyDone done)
{
    const int before = player.RanksNum;
    const int now = std::max(0, Senders::sum(before, amount));
    WWebSocketUtils::startCollect("addRank_network");
    if (amount > 0)
        TrophyFacadeTools::setCountWithMaxValue(TrophyFacadeTools::rank, getRankLvl(now), {});
    Senders::sendMsg_modifyBasicUserInfo_addForRanksNum(
        "addRank", amount, [before, now, done = std::move(done)](bool success, bool enough) {
            if (success && enough) {
                reportNewRank(before, now);
                Global::In().setPlayerRankPoints(now);
                if (UserDefaultNetDataCenter::getDataForKey("highRankNum").asInt() < now)
                    UserDefaultNetDataCenter::setDataForKeyLocal("highRankNum", engine::Value(now));
            }
            if (done)
                done(success, enough);
        });
    WWebSocketUtils::endCollect({});
}

void GameDataBaseManager::setUserLevel_network(int level, Done done)
{
    Senders::sendMsg_setBasicUserInfo("user", {{"Level", level}},
                                      [level, done = std::move(done)](bool success) {
                                          if (success)
                                              getInstance().setUserLevel(level);
                                          if (done)
                                              done(success);
                                      });
}

void GameDataBaseManager::setUserLevelExp_network(int value, Done done)
{
    Senders::sendMsg_setBasicUserInfo("setExp", {{"LevelExp", value}},
                                      [value, done = std::move(done)](bool success) {
                                          if (success)
                                              getInstance().setUserLevelExp(value);
                                          if (done)
                                              done(success);
                                      });
}

void GameDataBaseManager::addCoinEvent(int amount, const std::string& reason)
{
    reportChange(coins, amount, reason);
}
void GameDataBaseManager::addDaimondEvent(int amount, const std::string& reason)
{
    reportChange(diamonds, amount, reason);
}
void GameDataBaseManager::addTicketEvent(int amount, const std::string& reason)
{
    reportChange(tickets, amount, reason);
}
void GameDataBaseManager::addBlockEvent(int amount, const std::string& reason)
{
    reportChange(blocks, amount, reason);
}
