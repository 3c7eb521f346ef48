#include "Classes/Versus/BadmintonCodeMergeUtils.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/DressUp.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Match/GameModeAni.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/MainMenu/PlayerIdentity.h"
#include "Classes/Versus/Court/GameLayerNetVersus.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr int noticeZ = 999, resultZ = 60;
constexpr int noticeTitle = 0, okText = 13;

RoomKeeper::Joined meeting;

PlayerDressData getPlayerDressData(const BadmintonPlayerDressData& dress)
{
    const auto item = [&dress](EquipType kind) { return dress.equips.at(std::size_t(kind)); };
    return {.racket = item(EquipType::Racket),
            .head = item(EquipType::Head),
            .shirt = item(EquipType::Shirt),
            .pants = item(EquipType::Pants),
            .socks = item(EquipType::Socks),
            .shoes = item(EquipType::Shoes),
            .skin = item(EquipType::Skin),
            .isMale = dress.isMale,
            .skinColor = dress.getBodyColorString(),
            .hairColor = dress.getHairColorString()};
}

std::shared_ptr<CharacterData> makeOpponent(const BadmintonRoomClientInfo& seat)
{
    auto opponent = std::make_shared<CharacterData>();
    opponent->wear(getPlayerDressData(seat.dress));
    opponent->name = nameToShow(seat.name, seat.uniqueUserId);
    opponent->rankPoints = seat.ranks;
    return opponent;
}

} // namespace

BadmintonRoomClientInfo BadmintonCodeMergeUtils::getMyLocalBadmintonRoomClientInfo(
    BadmintonRoomClientInfo::EN_ROOM_OWNERSHIP_TYPE ownership)
{
    BadmintonRoomClientInfo me;
    me.ownershipType = ownership;
    me.uniqueUserId = HttpDataManager::getUniqueUserId();
    me.name = getShownPlayerName();
    const auto& player = Global::In().m_player;
    if (!player)
        return me;
    me.ranks = player->rankPoints;
    for (std::size_t kind = 0; kind < me.dress.equips.size(); ++kind)
        me.dress.equips[kind] = player->worn(EquipType(kind)).getEquipID();
    me.dress.isMale = player->isMale;
    me.dress.setBodyColorString(player->skinColor);
    me.dress.setHairColorString(player->hairColor);
    return me;
}

void BadmintonCodeMergeUtils::onP2pAdressedGetted(const RoomKeeper::Joined& joined)
{
    meeting = joined;
    Global& global = Global::In();
    global.m_gameMode = GameMode::localNet;
    global.m_opponent =
        makeOpponent((joined.isOwner ? joined.both.guestSeat : joined.both.ownerSeat).player);
    Director::get().replaceScene(createScene(GameModeAni::create()));
}

const RoomKeeper::Joined& BadmintonCodeMergeUtils::getSimpleProcedureJoinRoom()
{
    return meeting;
}

Scene* BadmintonCodeMergeUtils::createGameScene()
{
    return createScene(GameLayerNetVersus::create());
}

void BadmintonCodeMergeUtils::goToSummaryScene(int mine, int opponents, bool aborted)
{
    Scene* scene = Director::get().getRunningScene();
    if (!scene)
        return;
    MatchResult result;
    result.mode = GameMode::localNet;
    result.leftSets = mine;
    result.rightSets = opponents;
    result.stake = meeting.bet;
    result.aborted = aborted;
    scene->addChild(MatchEnd::create(result), resultZ);
}

void BadmintonCodeMergeUtils::popUpRoomTips(RoomNotice notice)
{
    Scene* scene = Director::get().getRunningScene();
    if (!scene)
        return;
    auto* popUp = PopUpLayerNew::create(getStringWithId(noticeTitle), getStringWithId(int(notice)));
    popUp->showOnlyYesBtnWithInfo(getStringWithId(okText), EN_POP_UP_BUTTON_STYLE::plain);
    popUp->closeOnBackKey();
    scene->addChild(popUp, noticeZ);
}
