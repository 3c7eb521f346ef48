#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <map>

namespace NetModelSpace {

struct BasicUserInfo;

// What character creation sets.
struct PlayerLooks {
    int Sex = 0;
    std::string BodyColor, HairColor, Name;
    MODEL_FIELDS(Sex, BodyColor, HairColor, Name)
};

} // namespace NetModelSpace

// Changes of the player's record that the server makes first. The record here follows when it
// agrees.
class SocketSendMsgUtils_basicUserInfo : public SocketSendMsgUtils_abstract {
public:
    using Done = std::function<void(bool success)>;
    // enough: false when the player could not pay, so that nothing was sent.
    using CurrencyDone = std::function<void(bool success, bool enough)>;

    static void sendMsg_modifyBasicUserInfo_addForCoinsNum(const std::string& event, int amount,
                                                           const CurrencyDone& done);
    static void sendMsg_modifyBasicUserInfo_addForDiamondsNum(const std::string& event, int amount,
                                                              const CurrencyDone& done);
    static void sendMsg_modifyBasicUserInfo_addForTicketsNum(const std::string& event, int amount,
                                                             const CurrencyDone& done);
    static void sendMsg_modifyBasicUserInfo_addForBlocksNum(const std::string& event, int amount,
                                                            const CurrencyDone& done);
    static void sendMsg_modifyBasicUserInfo_addForRanksNum(const std::string& event, int amount,
                                                           const CurrencyDone& done);

    // Nobody gets poor by getting more than can be counted.
    static int sum(int have, int amount);

    // The player's record as the server has it.
    static void sendMsg_getBasicUserInfo(
        const std::string& event,
        const std::function<void(bool success, const NetModelSpace::BasicUserInfo& player)>& done);
    // Only the server's record: the caller changes the one here.
    static void sendMsg_setBasicUserInfo(const std::string& event,
                                         const std::map<std::string, int>& values,
                                         const Done& done);
    static void sendMsg_setBasicUserInfo(const std::string& event,
                                         const NetModelSpace::PlayerLooks& looks, const Done& done);
    // The player's name at a store or network. Nobody waits for it.
    static void sendMsg_setBasicUserThirdPartyNameInfo(const std::string& key,
                                                       const std::string& name);

    // The main menu shows the player's record.
    static void notifyWhenChangedCoreData();
};
