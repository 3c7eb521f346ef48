#pragma once

#include <string>

// An account of a social network. `openId` is a digest of the network's id, never the id itself.
struct SocialAccountUserInfo {
    std::string name, picture, openId;

    // Takes the host's login result; false when it is none.
    // NOT_BUILT_YET: social login; without the digest every result is refused.
    bool encryption(const std::string&) { return false; }
};
