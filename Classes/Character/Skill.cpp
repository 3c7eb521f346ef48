#include "Classes/Character/Skill.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/ADSdk.h"

namespace {

GameDataBaseManager& data()
{
    return GameDataBaseManager::getInstance();
}

} // namespace

void Skill::init(int newID)
{
    ID = newID;
    if (!isUnlockState() && getUnlockType() == 0 && data().getUserLevel() >= getUnlockValue())
        data().unlockByLevel();
}

std::string Skill::getName() const
{
    const std::string name = design().Name;
    if (name.empty())
        ADSdk::getInstance().sendEvent("Event_SpFrameError", "skillId", std::to_string(ID));
    return name;
}

std::string Skill::getMutiLanguageName() const
{
    return getEquipName("Skill" + getName());
}

bool Skill::canUpgrade() const
{
    const UserInfo player = data().getUserInfo();
    const SkillLevelBaseInfo next = level();
    return getCurrLevel() < getMaxLevel() && player.Level >= next.UpgradeLevel &&
           getPointsNum() >= next.UpgradePoint &&
           player.canPay(next.UpgradePrice, next.UpgradeCurrency);
}

SkillBaseInfo Skill::design() const
{
    return data().getSkillBaseInfo(ID);
}

UserSkillBaseInfo Skill::owned() const
{
    return data().getUserSkillBaseInfo(ID);
}

SkillLevelBaseInfo Skill::level() const
{
    return data().getSkillLevelBaseInfo(ID, getCurrLevel());
}

void Skill::set(const std::string& column, int value) const
{
    data().setUserSkillBaseInfo(ID, column, value);
}

void Skill::send(const std::string& column, int value, const Done& done) const
{
    data().setUserSkillBaseInfo_network(ID, column, value,
                                        [skill = *this, column, value, done](bool success) {
                                            if (success)
                                                skill.set(column, value);
                                            answer(done, success);
                                        });
}
