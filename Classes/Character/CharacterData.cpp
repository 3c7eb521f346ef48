#include "Classes/Character/CharacterData.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/GameConfig.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_basicUserInfo.h"

#include <algorithm>

namespace {

constexpr float framesPerSecond = 60;

GameDataBaseManager& data()
{
    return GameDataBaseManager::getInstance();
}

} // namespace

CharacterData::CharacterData()
{
    for (std::size_t kind = 0; kind < equips.size(); ++kind)
        equips[kind].init(static_cast<EquipType>(kind), 0);
}

void CharacterData::initData()
{
    const UserInfo player = data().getUserInfo();
    const bool offline = Global::In().isOffLineMode();
    isMale = player.Sex == 1;
    name = offline ? "player" : player.Name;
    rankPoints = offline ? 0 : player.RanksNum;
    skinColor = player.BodyColor;
    hairColor = player.HairColor;
    for (std::size_t kind = 0; kind < equips.size(); ++kind) {
        const auto type = static_cast<EquipType>(kind);
        // Whoever wears no outfit wears the one that is none.
        equips[kind].init(type, offline ? 0 : std::max(0, data().getInUseID(type)));
    }
    useSkill(offline ? 0 : data().getInUseID(EquipType::Skill));
    refreshTalentEffect();
}

void CharacterData::refreshTalentEffect()
{
    talentSums.fill(0);
    if (!Global::In().isOffLineMode())
        initTalentValue();
    caculateAllTalentEffect();
}

void CharacterData::initTalentValue()
{
    TalentDataManager::getInstance().accumulateLearnedTalentValuesForSameType(talentSums);
    for (const Equip& item : equips) {
        const int type = item.getTalentType();
        if (type >= 0 && type < talentTypeCount)
            talentSums[type] += item.getTalentValue();
    }
}

void CharacterData::caculateAllTalentEffect()
{
    const auto sum = [&](TalentType type) { return talentSums[static_cast<int>(type)]; };
    const auto raised = [&](float value, TalentType by) { return value * (1 + sum(by) * 0.01f); };
    const auto aFrame = [&](float value, TalentType by) {
        return raised(value, by) / framesPerSecond;
    };
    const auto added = [&](int value, TalentType by) {
        return static_cast<int>(sum(by) + static_cast<float>(value));
    };
    using enum TalentType;

    match.endurance = static_cast<float>(
        static_cast<int>(raised(static_cast<float>(cfg_baseEndurance), endurance)));
    match.recovery = aFrame(cfg_recoverEndurance, recovery);
    match.costShort = raised(cfg_hitShortEndurance, costOfStrokes);
    match.costLong = raised(cfg_hitLongEndurance, costOfStrokes);
    match.costSmash = raised(cfg_hitSmashEndurance, costOfSmash);
    match.costMove = aFrame(cfg_moveEndurance, costOfMoving);
    match.savedByGood = cfg_perfectHitReduceEdu + sum(savedByGood) * 0.01f;
    match.addedByBad = raised(cfg_badHitCostEdu, costOfBad);

    match.speedForward = aFrame(static_cast<float>(cfg_forwardSpeed), speed);
    match.speedBack = aFrame(static_cast<float>(cfg_backwardSpeed), speed);
    match.accelerationForward = aFrame(static_cast<float>(cfg_forwardAccelerate), acceleration);
    match.accelerationBack = aFrame(static_cast<float>(cfg_backwardAccelerate), acceleration);

    match.energyGood = cfg_goodHitAddEnergy;
    match.energyPerfect = raised(cfg_perfectHitAddEnergy, energyOfPerfect);
    match.energyBad = cfg_badHitAddEnergy;
    match.energyPerFrame = sum(energyPerSecond) / framesPerSecond;

    match.perfectThreatRate = added(cfg_perfectNetRate, perfectThreatRate);
    match.badMissRate = added(cfg_badMissRate, badMissRate);
    match.badSmashSuccessRate = added(cfg_badSmashSuccessRate, badSmashSuccessRate);
}

void CharacterData::setBoosterEnable(bool enable, int level)
{
    if (!enable)
        return;
    const auto sum = [&](TalentType type) { return talentSums[static_cast<int>(type)]; };
    const float boost = std::min(static_cast<float>(level) * 0.2f, 1.0f);
    match.energyPerFrame = (2 * (1 + boost) + sum(TalentType::energyPerSecond)) / framesPerSecond;
    match.recovery =
        cfg_recoverEndurance * (boost + 1 + sum(TalentType::recovery) * 0.01f) / framesPerSecond;
}

void CharacterData::useSkill(int ID)
{
    skill.init(ID);
    match.skill = skill.getSkillType();
    match.skillSeconds = skill.getSkillValue();
}

int CharacterData::getRankLvl() const
{
    return ::getRankLvl(rankPoints);
}

void CharacterData::saveSet() const
{
    UserInfo player = data().getUserInfo();
    player.BodyColor = skinColor;
    player.HairColor = hairColor;
    player.Name = name;
    player.Sex = isMale ? 1 : 2;
    data().setUserInfo(player);
}

void CharacterData::saveSet_network(const Done& done) const
{
    SocketSendMsgUtils_basicUserInfo::sendMsg_setBasicUserInfo(
        "saveSet", NetModelSpace::PlayerLooks{isMale ? 1 : 2, skinColor, hairColor, name},
        [look = *this, done](bool success) {
            if (success) {
                UserInfo& player = *data().getUserInfoPtr_forNetwork();
                player.Name = look.name;
                player.BodyColor = look.skinColor;
                player.HairColor = look.hairColor;
                player.Sex = look.isMale ? 1 : 2;
                NetDataCenter::setUserInfo(player);
            }
            answer(done, success);
        });
}
