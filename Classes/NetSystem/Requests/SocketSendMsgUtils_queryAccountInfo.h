#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

namespace NetModelSpace {

// How many accounts the server knows of a phone.
struct QueryAccountInfoResult {
    int guestCnt = 0, socialCnt = 0;
    MODEL_FIELDS(guestCnt, socialCnt)
};

} // namespace NetModelSpace

class SocketSendMsgUtils_queryAccountInfo : public SocketSendMsgUtils_abstract {
public:
    static void sendMsg_queryAccountInfoByImei(
        const std::string& event, const std::string& imei,
        const std::function<void(bool success,
                                 const NetModelSpace::QueryAccountInfoResult& accounts)>& done);
};
