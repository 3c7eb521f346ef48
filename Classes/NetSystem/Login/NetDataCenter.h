#pragma once

#include "Classes/DataStore/PlayerRecord.h"

namespace NetModelSpace {

// What a login's reply tells.
struct UserLogin {
    // Seconds since 1970. 0 until a login of this process succeeded.
    int Create_time = 0, Login_time = 0;
};

} // namespace NetModelSpace

// What the login's reply told about the player.
// NOT_BUILT_YET: the login; there has been no reply.
class NetDataCenter {
public:
    static UserInfo getUserInfo() { return {}; }
    static void setUserInfo(const UserInfo&) {}
    static NetModelSpace::UserLogin getUserLogin() { return {}; }
};
