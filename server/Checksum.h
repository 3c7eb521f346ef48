#pragma once

#include <string>

namespace server {

struct Salts {
    std::string first, second;
};

// What a text's "cs" must be; header and data are the compact texts of these members.
std::string checksumOf(const std::string& header, int user, const std::string& data,
                       const Salts& salts);

} // namespace server
