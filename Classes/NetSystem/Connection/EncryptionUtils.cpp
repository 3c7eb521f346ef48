#include "Classes/NetSystem/Connection/EncryptionUtils.h"

#include "Classes/Core/Settings.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "engine/base/Md5.h"

std::string EncryptionUtils::encryptWithMd5_checkSum(const std::string& header,
                                                     const std::string& data)
{
    const std::string player = std::to_string(HttpDataManager::getUniqueUserId());
    return engine::md5(engine::md5(header + player + data + getSetting("messageSalt1")) +
                       getSetting("messageSalt2"));
}

std::string EncryptionUtils::encryptWithMd5_userInfo(const std::string& openId)
{
    return engine::md5(engine::md5(openId + getSetting("socialIdSalt1")) +
                       getSetting("socialIdSalt2"));
}
