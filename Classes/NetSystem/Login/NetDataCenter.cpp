#include "Classes/NetSystem/Login/NetDataCenter.h"

#include "Classes/NetSystem/Connection/NetTimeSys.h"

#include <algorithm>
#include <utility>

namespace {

NetModelSpace::UserLogin& userLogin()
{
    static NetModelSpace::UserLogin login;
    return login;
}

} // namespace

const NetModelSpace::UserLogin& NetDataCenter::getUserLogin()
{
    return userLogin();
}

void NetDataCenter::setUserLogin(const NetModelSpace::UserLogin& login)
{
    userLogin() = login;
    // Whatever the server says, there is room to count on.
    using Player = NetModelSpace::BasicUserInfo;
    constexpr int most = 2'000'000'000;
    Player& player = userLogin().basicUserInfo;
    for (int Player::*number :
         {&Player::Level, &Player::LevelExp, &Player::CoinsNum, &Player::DiamondsNum,
          &Player::TicketsNum, &Player::BlocksNum, &Player::RanksNum})
        player.*number = std::clamp(player.*number, 0, most);
    NetTimeSys::onEnterGameGetTime();
}

void NetDataCenter::resetData()
{
    userLogin() = {};
}

std::vector<NetModelSpace::UserChestInfoModel> NetDataCenter::takeUserChestInfoModels()
{
    return std::exchange(userLogin().userChestInfoModels, {});
}

UserInfo NetDataCenter::getUserInfo()
{
    const NetModelSpace::BasicUserInfo& from = userLogin().basicUserInfo;
    UserInfo player;
    player.ID = from.ID;
    player.Name = from.Name;
    player.HairColor = from.HairColor;
    player.BodyColor = from.BodyColor;
    player.Sex = from.Sex;
    player.Level = from.Level;
    player.LevelExp = from.LevelExp;
    player.CoinsNum = from.CoinsNum;
    player.DiamondsNum = from.DiamondsNum;
    player.BlocksNum = from.BlocksNum;
    player.TicketsNum = from.TicketsNum;
    player.RanksNum = from.RanksNum;
    return player;
}

void NetDataCenter::setUserInfo(const UserInfo& player)
{
    NetModelSpace::BasicUserInfo& to = userLogin().basicUserInfo;
    to.Name = player.Name;
    to.HairColor = player.HairColor;
    to.BodyColor = player.BodyColor;
}
