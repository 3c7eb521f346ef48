#pragma once

#include <string>

// An account of a social network. `openId` is a digest of the network's id, never the id itself.
struct SocialAccountUserInfo {
    std::string name, picture, openId;

    // Takes the host's login result and keeps it on the phone for the next start; false when it is
    // none.
    bool encryption(const std::string& json);
    // Takes what was kept.
    bool parseFromString(const std::string& json);
};
