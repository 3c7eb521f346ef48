#pragma once

#include <string>

// Digests that the server compares, salted by the settings that it shares.
class EncryptionUtils {
public:
    // A message's "cs", from its "header" and "data" as compact JSON. The player's id enters, too.
    static std::string encryptWithMd5_checkSum(const std::string& header, const std::string& data);
    // What stands for the id of a social account, on the phone and on the server.
    static std::string encryptWithMd5_userInfo(const std::string& openId);
};
