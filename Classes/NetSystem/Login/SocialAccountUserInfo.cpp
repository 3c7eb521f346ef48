/*
 * Reads a social account from JSON and keeps it in the preferences; both ways in share one check
 * of the fields, but only a fresh login result gets its id hashed.
 */
#include "Classes/NetSystem/Login/SocialAccountUserInfo.h"

#include "Classes/NetSystem/Connection/EncryptionUtils.h"
#include "engine/data/Json.h"
#include "engine/files/Preferences.h"

namespace {

constexpr const char* savedAccount = "social_user_info";

// Leaves `to` as it was unless all three are strings.
bool read(const engine::Json& from, SocialAccountUserInfo& to)
{
    const engine::Json &name = from["name"], &picture = from["picture"], &openId = from["openId"];
    if (!name.isString() || !picture.isString() || !openId.isString())
        return false;
    to = {name.asString(), picture.asString(), openId.asString()};
    return true;
}

} // namespace

bool SocialAccountUserInfo::encryption(const std::string& json)
{
    auto account = engine::Json::parse(json);
    if (!account || !read(*account, *this))
        return false;
    // Hashed before the write, so the saved text already holds the digest and parseFromString
    // takes it as it stands.
    openId = EncryptionUtils::encryptWithMd5_userInfo(openId);
    account->set("openId", openId);
    engine::preferences().setString(savedAccount, account->write());
    return true;
}

bool SocialAccountUserInfo::parseFromString(const std::string& json)
{
    const auto account = engine::Json::parse(json);
    return account && read(*account, *this);
}
