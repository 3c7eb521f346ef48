#include "Classes/NetSystem/Requests/SocketSendMsgUtils_basicUserInfo.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"

#include <algorithm>

namespace {

using Senders = SocketSendMsgUtils_basicUserInfo;

void add(int UserInfo::*field, const std::string& column, const std::string& event, int amount,
         Senders::CurrencyDone done)
{
    if (GameDataBaseManager::getInstance().getUserInfo().*field + amount < 0) {
        done(false, false);
        return;
    }
    Senders::sendMsg_deltaUpdateBasicUserInfo(
        event, column, amount, [field, amount, done = std::move(done)](bool success) {
            if (success) {
                int& balance =
                    GameDataBaseManager::getInstance().getUserInfoPtr_forNetwork()->*field;
                balance += amount;
                success = balance >= 0;
            }
            if (success)
                Senders::notifyWhenChangedCoreData();
            done(success, true);
        });
}

} // namespace

void Senders::sendMsg_modifyBasicUserInfo_addForCoinsNum(const std::string& event, int amount,
                                                         CurrencyDone done)
{
    add(&UserInfo::CoinsNum, "CoinsNum", event, amount, std::move(done));
}

void Senders::sendMsg_modifyBasicUserInfo_addForDiamondsNum(const std::string& event, int amount,
                                                            CurrencyDone done)
{
    add(&UserInfo::DiamondsNum, "DiamondsNum", event, amount, std::move(done));
}

void Senders::sendMsg_modifyBasicUserInfo_addForTicketsNum(const std::string& event, int amount,
                                                           CurrencyDone done)
{
    add(&UserInfo::TicketsNum, "TicketsNum", event, amount, std::move(done));
}

void Senders::sendMsg_modifyBasicUserInfo_addForBlocksNum(const std::string& event, int amount,
                                                          CurrencyDone done)
{
    add(&UserInfo::BlocksNum, "BlocksNum", event, amount, std::move(done));
}

void Senders::sendMsg_modifyBasicUserInfo_addForRanksNum(const std::string& event, int amount,
                                                         CurrencyDone done)
{
    const int points =
        std::max(0, GameDataBaseManager::getInstance().getUserInfo().RanksNum + amount);
    sendMsg_setBasicUserInfo(
        event, {{"RanksNum", points}}, [points, done = std::move(done)](bool success) {
            if (success) {
                GameDataBaseManager::getInstance().getUserInfoPtr_forNetwork()->RanksNum = points;
                notifyWhenChangedCoreData();
            }
            done(success, true);
        });
}

// NOT_BUILT_YET: the connection to the game's server; every request fails.
void Senders::sendMsg_setBasicUserInfo(const std::string&, const std::map<std::string, int>&,
                                       const Done& done)
{
    done(false);
}
void Senders::sendMsg_setBasicUserInfo(const std::string&, const std::map<std::string, int>&,
                                       const std::map<std::string, std::string>&, const Done& done)
{
    done(false);
}
void Senders::sendMsg_deltaUpdateBasicUserInfo(const std::string&, const std::string&, int,
                                               const Done& done)
{
    done(false);
}

void Senders::notifyWhenChangedCoreData()
{
    CommonUtils::notifyMenuLayerChangedCoreData();
}
