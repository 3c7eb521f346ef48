#include "server/Checksum.h"

#include "engine/base/Md5.h"

namespace server {

std::string checksumOf(const std::string& header, int user, const std::string& data,
                       const Salts& salts)
{
    return engine::md5(engine::md5(header + std::to_string(user) + data + salts.first) +
                       salts.second);
}

} // namespace server
