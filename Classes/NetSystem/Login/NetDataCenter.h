#pragma once

#include "Classes/DataStore/PlayerRecord.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_openChestSystem.h"
#include "engine/data/Model.h"

#include <string>
#include <vector>

namespace NetModelSpace {

struct BasicUserInfo {
    int ID = 0;
    std::string Name;
    int Sex = 0, Level = 0, LevelExp = 0;
    std::string HairColor, BodyColor;
    int CoinsNum = 0, DiamondsNum = 0, TicketsNum = 0, BlocksNum = 0, RanksNum = 0;
    int Wins = 0, Fail = 0, ChampionshipsWins = 0;
    MODEL_FIELDS(ID, Name, Sex, Level, LevelExp, HairColor, BodyColor, CoinsNum, DiamondsNum,
                 TicketsNum, BlocksNum, RanksNum, Wins, Fail, ChampionshipsWins)
};

// What a login's reply tells. Times are in seconds since 1970.
struct UserLogin {
    BasicUserInfo basicUserInfo;
    std::vector<UserChestInfoModel> userChestInfoModels;
    std::string country_name;
    int Create_time = 0, Login_time = 0, update_at = 0;
    int initMsgId = 0;
    MODEL_FIELDS(basicUserInfo, userChestInfoModels, country_name, Create_time, Login_time,
                 update_at, initMsgId)
};

} // namespace NetModelSpace

// What the last login told about the player; all 0 before one.
class NetDataCenter {
public:
    static const NetModelSpace::UserLogin& getUserLogin();
    // Asks the server for the time, too.
    static void setUserLogin(const NetModelSpace::UserLogin& login);
    static void resetData();
    // The chests of that moment, once: they change from then on.
    static std::vector<NetModelSpace::UserChestInfoModel> takeUserChestInfoModels();

    static UserInfo getUserInfo();
    // His name and looks, after he changed them.
    static void setUserInfo(const UserInfo& player);
};
