/*
 * Changes the player's balances and profile on the server and keeps the shared local UserInfo in
 * step. Coins, diamonds, tickets and blocks go through `add`, which sends the difference and
 * applies it here once the server confirms. Rank points are sent as a finished total instead. The
 * plain setters touch only the server. A balance change that succeeds ends by notifying the menu.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_basicUserInfo.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "engine/base/Utf8.h"

#include <algorithm>
#include <cstdint>
#include <limits>

using Senders = SocketSendMsgUtils_basicUserInfo;
using Numbers = std::map<std::string, int>;

namespace {

// The one local record, by reference, so that writes through it reach everyone. It has to exist
// before a balance is changed.
UserInfo& player()
{
    return *GameDataBaseManager::getInstance().getUserInfoPtr_forNetwork();
}

// `balance` picks the local member and `column` its name on the server; the two have to match, or
// the wrong balance follows.
void add(int UserInfo::*balance, const std::string& column, const std::string& event, int amount,
         const Senders::CurrencyDone& done)
{
    // A negative amount is a price. With 50 in hand, -80 gives -30, so nothing is sent and
    // `enough` is false. Spending down to exactly 0 is allowed.
    if (Senders::sum(player().*balance, amount) < 0) {
        answer(done, false, false);
        return;
    }
    Senders::tell("206", event, Numbers{{column, amount}}, [balance, amount, done](bool success) {
        if (success) {
            // Starts from the balance as it is now, since other answers may have changed it
            // meanwhile. With 100 in hand, two prices of 80 both pass the check above; the first
            // answer leaves 20, the second -60, and that one is reported as failed.
            player().*balance = Senders::sum(player().*balance, amount);
            // Two prices may have been under way where the balance was enough for either.
            success = player().*balance >= 0;
        }
        if (success)
            Senders::notifyWhenChangedCoreData();
        answer(done, success, true);
    });
}

} // namespace

int Senders::sum(int have, int amount)
{
    using Limits = std::numeric_limits<int>;
    // Adds in 64 bits, where two ints can't overflow, then clamps: 2147483640 + 100 gives
    // 2147483647.
    return int(std::clamp<std::int64_t>(std::int64_t(have) + amount, Limits::min(), Limits::max()));
}

void Senders::sendMsg_modifyBasicUserInfo_addForCoinsNum(const std::string& event, int amount,
                                                         const CurrencyDone& done)
{
    add(&UserInfo::CoinsNum, "CoinsNum", event, amount, done);
}

void Senders::sendMsg_modifyBasicUserInfo_addForDiamondsNum(const std::string& event, int amount,
                                                            const CurrencyDone& done)
{
    add(&UserInfo::DiamondsNum, "DiamondsNum", event, amount, done);
}

void Senders::sendMsg_modifyBasicUserInfo_addForTicketsNum(const std::string& event, int amount,
                                                           const CurrencyDone& done)
{
    add(&UserInfo::TicketsNum, "TicketsNum", event, amount, done);
}

void Senders::sendMsg_modifyBasicUserInfo_addForBlocksNum(const std::string& event, int amount,
                                                          const CurrencyDone& done)
{
    add(&UserInfo::BlocksNum, "BlocksNum", event, amount, done);
}

void Senders::sendMsg_modifyBasicUserInfo_addForRanksNum(const std::string& event, int amount,
                                                         const CurrencyDone& done)
{
    // A loss stops at zero: 30 points and -50 give 0. That is why `enough` is always true here.
    const int points = std::max(0, sum(player().RanksNum, amount));
    // The total is worked out before sending, so the server and the local record get the same
    // number.
    sendMsg_setBasicUserInfo(event, {{"RanksNum", points}}, [points, done](bool success) {
        if (success) {
            player().RanksNum = points;
            notifyWhenChangedCoreData();
        }
        answer(done, success, true);
    });
}

void Senders::sendMsg_getBasicUserInfo(
    const std::string& event,
    const std::function<void(bool, const NetModelSpace::BasicUserInfo&)>& done)
{
    ask<NetModelSpace::BasicUserInfo>("204", event, NetModelSpace::EmptyModel(), done);
}

void Senders::sendMsg_setBasicUserInfo(const std::string& event, const Numbers& values,
                                       const Done& done)
{
    // The keys are the server's column names, and the values replace what is there.
    tell("203", event, values, done);
}

void Senders::sendMsg_setBasicUserInfo(const std::string& event,
                                       const NetModelSpace::PlayerLooks& looks, const Done& done)
{
    tell("203", event, looks, done);
}

void Senders::sendMsg_setBasicUserThirdPartyNameInfo(const std::string& key,
                                                     const std::string& name)
{
    // The server refuses a longer one, and with it all that leaves together.
    constexpr std::size_t longestName = 64;
    // Sent under a fixed event and with an empty `done`, so a failure goes unnoticed by the
    // caller. The name is cut by bytes, not characters, so one in a non-Latin script keeps fewer
    // than 64 letters.
    tell("203", "uploadUserThirdPartyName",
         std::map<std::string, std::string>{{key, engine::cutToBytes(name, longestName)}}, {},
         {.spinner = false,
          .handleErrors = false,
          .style = SendOptions::once,
          .withMessageId = false});
}

void Senders::notifyWhenChangedCoreData()
{
    CommonUtils::notifyMenuLayerChangedCoreData();
}
