#include "Classes/Scenes/DressingRoom/SkillView5.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"

#include <algorithm>

namespace {

constexpr int firstTypeText = 415, useText = 3560;
constexpr int upgradesTrophy = 17, upgradeEvent = 35;

CharacterData& player()
{
    return *Global::In().m_player;
}

std::string seconds(float value)
{
    char text[32];
    std::snprintf(text, sizeof text, "%.1f", double(value));
    return text;
}

// Whichever was in use before is not any more.
void takeUp(const Skill& skill)
{
    player().skill.setUseState(false);
    skill.setUseState(true);
    player().useSkill(skill.getID());
}

void reportUpgrade(const Skill& skill)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        upgradeEvent,
        aboutPlayer({{43, skill.getName()}, {44, std::to_string(skill.getCurrLevel())}}), 0);
}

} // namespace

bool SkillView5::init(const Skill& shown)
{
    skill = shown;
    return GearCell::init("SkillItem.csb");
}

GearLooks SkillView5::getLooks() const
{
    GearLooks looks;
    looks.picture = skill.getPictureName();
    looks.name = skill.getMutiLanguageName();
    looks.useText = useText;
    looks.quality = skill.getQuality();
    looks.level = skill.getCurrLevel();
    looks.maxLevel = skill.getMaxLevel();
    looks.unlockType = skill.getUnlockType();
    looks.unlockValue = skill.getUnlockValue();
    looks.currency = static_cast<Price>(skill.getBuyType());
    looks.price = static_cast<int>(skill.getBuyValue());
    looks.owned = skill.isOwnState();
    looks.used = skill.isUesState();
    looks.unlocked = skill.isUnlockState();
    looks.seen = skill.isActiveState();
    looks.canUpgrade = skill.canUpgrade();
    return looks;
}

GearUpgrade SkillView5::getUpgrade() const
{
    const auto next = GameDataBaseManager::getInstance().getSkillLevelBaseInfo(
        skill.getID(), skill.getCurrLevel() + 1);
    return {.before = seconds(skill.getSkillValue()),
            .after = seconds(next.SkillValue),
            .playerLevel = skill.getUpgradeLvl(),
            .pieces = skill.getUpgradePoint(),
            .ownPieces = skill.getPointsNum(),
            .piecesPicture = "Equipement-icon-skill.png",
            .currency = static_cast<Price>(skill.geUpgradeCurrencyType()),
            .price = skill.getUpgradeCurrencyValue()};
}

std::string SkillView5::getDescription() const
{
    return getStringWithId(firstTypeText + static_cast<int>(skill.getSkillType())) + ": " +
           seconds(skill.getSkillValue()) + "s";
}

void SkillView5::refreshUI()
{
    GearCell::refreshUI();
    const int needed = skill.getUpgradePoint();
    const int percent = needed <= 0 ? 100 : std::min(100, skill.getPointsNum() * 100 / needed);
    nodeNamed<engine::Text>(getCard(), "skillProgressText")
        ->setString(std::to_string(percent) + "%");
    nodeNamed<engine::LoadingBar>(getCard(), "skillProgressBar")->setPercent(float(percent));
}

void SkillView5::use(const Done& done)
{
    skill.setUseState_network(true, [skill = skill, done](bool success) {
        if (success)
            takeUp(skill);
        answer(done, success);
    });
}

void SkillView5::buy(const Done& done)
{
    // The store has no skills.
    if (static_cast<Price>(skill.getBuyType()) == Price::store) {
        answer(done, false);
        return;
    }
    WWebSocketUtils::sendTogether(
        "SkillView_itemBuyCallBack",
        [this] {
            pay(static_cast<int>(skill.getBuyValue()), static_cast<Price>(skill.getBuyType()),
                "buy_skill");
            skill.setOwnState_network({});
            use({});
        },
        done);
}

void SkillView5::countUpgrade() const
{
    TrophyFacadeTools::deltaAddCount_network(upgradesTrophy, 1, {});
}

void SkillView5::upgrade(const Done& done)
{
    WWebSocketUtils::sendTogether(
        "MenuSkillonUpgradeClickedCallBack",
        [this] {
            countUpgrade();
            skill.setPointsNum_network(skill.getPointsNum() - skill.getUpgradePoint(), {});
            pay(skill.getUpgradeCurrencyValue(), static_cast<Price>(skill.geUpgradeCurrencyType()),
                "upgrade_skill");
            skill.upgrade_network([skill = skill](bool success) {
                if (!success)
                    return;
                if (player().skill.getID() == skill.getID())
                    player().useSkill(skill.getID());
                reportUpgrade(skill);
            });
        },
        done);
}
