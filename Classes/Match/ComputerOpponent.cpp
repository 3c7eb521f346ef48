// How a character becomes a computer opponent.

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_GetAIData.h"

using namespace NetModelSpace;

namespace {

constexpr float framesPerSecond = 60;
constexpr int drawnColor = -1;

engine::CppSQLite3Query rowOf(const std::string& table, int ID)
{
    return GameDataBaseManager::getInstance().getQuery("select * from " + table +
                                                       " where ID = " + std::to_string(ID));
}

void read(const engine::CppSQLite3Query& row, const std::string& column, int& value)
{
    value = static_cast<int>(row.getFloatField(column));
}
void read(const engine::CppSQLite3Query& row, const std::string& column, float& value)
{
    value = static_cast<float>(row.getFloatField(column));
}
void read(const engine::CppSQLite3Query& row, const std::string& column, std::string& value)
{
    value = row.getStringField(column);
}

// The tables' columns have the names of the models' fields, but for one.
std::string columnOf(const std::string& field)
{
    return field == "SmashHitRate" ? "SmartHitRate" : field;
}

template <engine::Model T> T readRow(const std::string& table, int ID)
{
    T model;
    const auto row = rowOf(table, ID);
    std::apply(
        [&](auto&... fields) {
            std::size_t i = 0;
            (read(row, columnOf(T::modelKeys().at(i++)), fields), ...);
        },
        model.modelFields());
    return model;
}

AIBehaviour readBehaviour(int ID)
{
    return readRow<AIBehaviour>("AIBehaviour_new", ID);
}

AIPropertyDress readDress(int ID)
{
    const auto row = rowOf("AIDress", ID);
    AIPropertyDress dress;
    dress.ID = ID;
    read(row, "isMale", dress.isMale);
    read(row, "shoe", dress.shoe);
    read(row, "pants", dress.pants);
    read(row, "racket", dress.racket);
    read(row, "socks", dress.socks);
    read(row, "shirt", dress.shirt);
    read(row, "headwear", dress.headwear);
    read(row, "skill", dress.skill);
    read(row, "skinId", dress.skinId);
    read(row, "nickNameCn", dress.nickName);
    read(row, "HairColor", dress.HairColor);
    read(row, "SkinColor", dress.SkinColor);
    return dress;
}

int percentDraw()
{
    return RandomCenter::In().getRandOfEvent(0, true);
}

std::string skinOf(int code, const std::string& otherwise)
{
    switch (code) {
    case 0:
        return "black";
    case 1:
        return "brown";
    case 2:
        return "white";
    case drawnColor:
        return percentDraw() > 69 ? "black" : "white";
    default:
        return otherwise;
    }
}

std::string hairOf(int code)
{
    if (code == drawnColor) {
        if (percentDraw() <= 69)
            return "black";
        return percentDraw() <= 89 ? "yellow" : "orange";
    }
    return code == 0 ? "black" : code == 2 ? "yellow" : "orange";
}

} // namespace

void CharacterData::initLocalAIData()
{
    match.behaviour = readBehaviour(behaviourId);
    takeDress(readDress(dressId));
    takeProperty(readRow<AIProperty>("AIProperty", propertyId));
}

void CharacterData::initAIData(int ID, int points)
{
    match.behaviour = readBehaviour(ID);
    initAIProperty(ID, points);
    initAIDress(ID);
}

void CharacterData::initAIProperty(int ID, int points)
{
    takeProperty(readRow<AIProperty>("AIProperty", ID));
    rankPoints = points;
}

void CharacterData::initAIDress(int ID)
{
    takeDress(readDress(ID));
}

void CharacterData::getAIDataFromServer(const Done& done)
{
    SocketSendMsgUtils_GetAIData::sendMsg_getAIData(
        getMatchMode().opponentRequest(), behaviourId, propertyId, dressId,
        [weak = weak_from_this(), done](bool success, const AIData& data) {
            const auto opponent = weak.lock();
            if (opponent && success) {
                opponent->match.behaviour = data.aiBehaviour;
                opponent->takeDress(data.aiPropertyDress);
                opponent->takeProperty(data.aiProperty);
            }
            answer(done, opponent && success);
        });
}

void CharacterData::takeDress(const AIPropertyDress& dress)
{
    const std::pair<EquipType, int> items[] = {
        {EquipType::Head, dress.headwear}, {EquipType::Shirt, dress.shirt},
        {EquipType::Socks, dress.socks},   {EquipType::Racket, dress.racket},
        {EquipType::Pants, dress.pants},   {EquipType::Shoes, dress.shoe},
        {EquipType::Skin, dress.skinId}};
    for (const auto& [kind, ID] : items)
        worn(kind).init(kind, ID);
    name = dress.nickName;
    skinColor = skinOf(dress.SkinColor, skinColor);
    hairColor = hairOf(dress.HairColor);
    isMale = dress.isMale != 0;
    useSkill(dress.skill);
    // An opponent's skill is its own type.
    match.skill = static_cast<SkillType>(dress.skill);
}

void CharacterData::takeProperty(const AIProperty& from)
{
    const auto number = [](int value) { return static_cast<float>(value); };
    match.isComputer = true;
    match.endurance = number(from.InitEndurance);
    match.recovery = number(from.RecoverEndurance) / framesPerSecond;
    match.costMove = number(from.MoveRoleCostEndurance) / framesPerSecond;
    match.costSmash = number(from.SmashBallCostEndurance);
    match.costShort = number(from.ShortBallCostEndurance);
    match.costLong = number(from.LongBallCostEndurance);
    match.savedByGood = from.GoodBallCostEndurance;
    match.addedByBad = number(from.BadBallCostEndurance);
    // The other way round than the player's.
    match.energyPerfect = from.HitBallRecoverEnergy;
    match.energyGood = number(from.GoodBallRecoverEnergy);
    match.energyBad = number(from.BadBallRecoverEnergy);
    match.energyPerFrame = 0;
    match.badSmashSuccessRate = from.BadSmashSuccessRate;
    match.perfectThreatRate = from.GoodBallSideRate;
    match.badMissRate = from.BadBallMissRate;
    match.speedForward = number(from.InitForwardSpeed) / framesPerSecond;
    match.speedBack = number(from.InitBackSpeed) / framesPerSecond;
    match.accelerationForward = number(from.AcceleratedForwardSpeed) / framesPerSecond;
    match.accelerationBack = number(from.AcceleratedBackSpeed) / framesPerSecond;
}
