#pragma once

#include <functional>
#include <map>
#include <string>

// Changes of the player's record that the server makes first. The record here follows when it
// agrees.
class SocketSendMsgUtils_basicUserInfo {
public:
    using Done = std::function<void(bool success)>;
    // enough: false when the player could not pay, so that nothing was sent.
    using CurrencyDone = std::function<void(bool success, bool enough)>;

    static void sendMsg_modifyBasicUserInfo_addForCoinsNum(const std::string& event, int amount,
                                                           CurrencyDone done);
    static void sendMsg_modifyBasicUserInfo_addForDiamondsNum(const std::string& event, int amount,
                                                              CurrencyDone done);
    static void sendMsg_modifyBasicUserInfo_addForTicketsNum(const std::string& event, int amount,
                                                             CurrencyDone done);
    static void sendMsg_modifyBasicUserInfo_addForBlocksNum(const std::string& event, int amount,
                                                            CurrencyDone done);
    static void sendMsg_modifyBasicUserInfo_addForRanksNum(const std::string& event, int amount,
                                                           CurrencyDone done);

    // Columns and their new values. `done` gets the server's verdict.
    static void sendMsg_setBasicUserInfo(const std::string& event,
                                         const std::map<std::string, int>& values,
                                         const Done& done);
    static void sendMsg_setBasicUserInfo(const std::string& event,
                                         const std::map<std::string, int>& numbers,
                                         const std::map<std::string, std::string>& texts,
                                         const Done& done);
    // Adds to one column.
    static void sendMsg_deltaUpdateBasicUserInfo(const std::string& event,
                                                 const std::string& column, int amount,
                                                 const Done& done);

    // The main menu shows the player's record.
    static void notifyWhenChangedCoreData();
};
