#include "Classes/Core/GameConfig.h"
#include "Classes/Match/CaculateTools.h"
#include "tests/Classes/GameData.h"

#include <functional>

namespace {

struct CharacterTest : GameData {
    void SetUp() override
    {
        GameData::SetUp();
        cfg_baseEndurance = 100;
        cfg_recoverEndurance = 18;
        cfg_moveEndurance = 30;
        cfg_hitShortEndurance = cfg_hitLongEndurance = 10;
        cfg_hitSmashEndurance = 18;
        cfg_perfectHitReduceEdu = 0.2f;
        cfg_badHitCostEdu = 4;
        cfg_perfectHitAddEnergy = 20;
        cfg_forwardSpeed = 360;
        cfg_backwardSpeed = 270;
        cfg_forwardAccelerate = 90;
        cfg_backwardAccelerate = 60;
        cfg_perfectNetRate = 30;
        cfg_badMissRate = 15;
        cfg_badSmashSuccessRate = 60;
    }
    static void learn(int type, float value)
    {
        TalentModel talent;
        talent.base.Type = type;
        talent.base.Value = value;
        talent.ownState = true;
        TalentDataManager::getInstance().handleGroup({talent});
    }
    // Items that give nothing, so that a talent can be seen alone.
    static void wearPlainItems()
    {
        for (int kind = 0; kind < 6; ++kind) {
            const auto type = static_cast<EquipType>(kind);
            ItemLevelBaseInfo row = data().getItemLevel(type, 0, data().getUserItem(type, 0).Level);
            row.ItemID = 0;
            row.Level = data().getUserItem(type, 0).Level;
            row.TalentValue = 0;
            data().setItemLevel(type, row);
        }
    }
};

} // namespace

TEST_F(CharacterTest, EachTalentTypeRaisesItsOwnAttributes)
{
    wearPlainItems();
    using Get = std::function<float(const Participant&)>;
    struct Case {
        int type;
        float value, expected;
        Get get;
    };
    const Case cases[] = {
        {0, 15, 115, [](const Participant& p) { return p.endurance; }},
        {1, 10, 0.33f, [](const Participant& p) { return p.recovery; }},
        {2, 10, 0.3f, [](const Participant& p) { return p.savedByGood; }},
        {3, -10, 9, [](const Participant& p) { return p.costShort; }},
        {3, -10, 9, [](const Participant& p) { return p.costLong; }},
        {4, -50, 9, [](const Participant& p) { return p.costSmash; }},
        {5, -20, 0.4f, [](const Participant& p) { return p.costMove; }},
        {6, -25, 3, [](const Participant& p) { return p.addedByBad; }},
        {7, 5, 35, [](const Participant& p) { return float(p.perfectThreatRate); }},
        {8, -5, 10, [](const Participant& p) { return float(p.badMissRate); }},
        {9, 7, 67, [](const Participant& p) { return float(p.badSmashSuccessRate); }},
        {10, 50, 30, [](const Participant& p) { return p.energyPerfect; }},
        {11, 10, 6.6f, [](const Participant& p) { return p.speedForward; }},
        {11, 10, 4.95f, [](const Participant& p) { return p.speedBack; }},
        {12, 100, 3, [](const Participant& p) { return p.accelerationForward; }},
        {12, 100, 2, [](const Participant& p) { return p.accelerationBack; }},
        {17, 6, 0.1f, [](const Participant& p) { return p.energyPerFrame; }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE("talent type " + std::to_string(c.type));
        learn(c.type, c.value);
        CharacterData player;
        player.initData();
        EXPECT_FLOAT_EQ(c.get(player.getParticipant()), c.expected);
        Global::In().setOffLineMode(true);
        player.initData();
        EXPECT_NE(c.get(player.getParticipant()), c.expected) << "offline, talents don't count";
        Global::In().setOffLineMode(false);
    }
}

TEST_F(CharacterTest, WornItemsAddToTheSameSum)
{
    wearPlainItems();
    learn(0, 10);
    for (const EquipType kind : {EquipType::Racket, EquipType::Shoes}) {
        ItemLevelBaseInfo row = data().getItemLevel(kind, 0, data().getUserItem(kind, 0).Level);
        row.TalentType = 0;
        row.TalentValue = 5;
        data().setItemLevel(kind, row);
    }
    CharacterData player;
    player.initData();
    EXPECT_EQ(player.getParticipant().endurance, 120);
}

TEST_F(CharacterTest, BoosterIsLimitedAndEndsWithTheNextChange)
{
    wearPlainItems();
    learn(17, 4);
    CharacterData player;
    player.initData();
    const Participant before = player.getParticipant();
    player.setBoosterEnable(false, 3);
    EXPECT_EQ(player.getParticipant().recovery, before.recovery);
    player.setBoosterEnable(true, 3);
    EXPECT_FLOAT_EQ(player.getParticipant().energyPerFrame, 7.2f / 60);
    EXPECT_FLOAT_EQ(player.getParticipant().recovery, 18 * 1.6f / 60);
    player.setBoosterEnable(true, 9);
    EXPECT_FLOAT_EQ(player.getParticipant().energyPerFrame, 8.0f / 60);
    player.refreshTalentEffect();
    EXPECT_EQ(player.getParticipant().energyPerFrame, before.energyPerFrame);
}

TEST_F(CharacterTest, ItemIsUpgradedWithinItsLimitsOnly)
{
    Equip racket;
    racket.init(EquipType::Racket, 0);
    UserInfo player = data().getUserInfo();
    ItemLevelBaseInfo next = data().getItemLevel(EquipType::Racket, 0, racket.getEquipLevel());
    next.UpgradeLevel = 2;
    next.UpgradeBlock = 3;
    next.UpgradeCurrency = 1;
    next.UpgradePrice = 7;
    data().setItemLevel(EquipType::Racket, next);
    const auto with = [&](int level, int blocks, int diamonds) {
        player.Level = level;
        player.BlocksNum = blocks;
        player.DiamondsNum = diamonds;
        player.CoinsNum = 0;
        data().setUserInfo(player);
        return racket.canUpgrade();
    };
    EXPECT_TRUE(with(2, 3, 7));
    EXPECT_FALSE(with(1, 3, 7));
    EXPECT_FALSE(with(2, 2, 7));
    EXPECT_FALSE(with(2, 3, 6));
    data().setUserItem(EquipType::Racket, 0, "Level", racket.getMaxLevel());
    EXPECT_FALSE(with(99, 9999, 9999));
    Equip skin;
    skin.init("SkinInfo", 1);
    EXPECT_FALSE(skin.canUpgrade());
}

TEST_F(CharacterTest, NothingIsGrantedThatTheServerRefuses)
{
    Equip head;
    head.init(EquipType::Head, 3);
    ASSERT_FALSE(head.isOwned());
    bool answered = false;
    head.own_network([&](bool success) {
        answered = true;
        EXPECT_FALSE(success);
    });
    EXPECT_TRUE(answered);
    EXPECT_FALSE(head.isOwned());
    const int level = head.getEquipLevel();
    head.upgrade_network([](bool success) { EXPECT_FALSE(success); });
    EXPECT_EQ(head.getEquipLevel(), level);
}

TEST_F(CharacterTest, BindingUnlocksWhatOnlyWaitedForTheLevel)
{
    struct Case {
        int unlockType, unlockValue;
        bool unlocked;
    };
    data().setUserInfo([] {
        UserInfo player = data().getUserInfo();
        player.Level = 5;
        return player;
    }());
    for (const Case& c : {Case{0, 6, false}, Case{1, 1, false}, Case{0, 5, true}}) {
        ItemBaseInfo row = data().getItemBase(EquipType::Shoes, 4);
        row.UnlockType = c.unlockType;
        row.UnlockValue = c.unlockValue;
        data().setItemBase(EquipType::Shoes, row);
        data().setUserItem(EquipType::Shoes, 4, "UnlockState", 0);
        Equip shoes;
        shoes.init(EquipType::Shoes, 4);
        EXPECT_EQ(shoes.isUnlocked(), c.unlocked) << c.unlockType << " " << c.unlockValue;
    }
}

TEST_F(CharacterTest, TalentsOfATypeFormOneGroup)
{
    TalentDataManager& talents = TalentDataManager::getInstance();
    talents.initFromDataBase_local();
    talents.initFromDataBase_local();
    const int all = data().execScalar("SELECT count(*) FROM TalentInfo;");
    ASSERT_EQ(talents.getCountOfLearnedTalents() + talents.getCountOfUnLearnedTalents(), all)
        << "loading again must not count them twice";

    std::map<int, float> expected;
    for (const TalentModel& talent : std::vector(*talents.getCurrentTalentData())) {
        ASSERT_TRUE(talents.learnTalent(talent.base.ID));
        expected[talent.getTalentType()] += talent.base.Value;
    }
    EXPECT_FALSE(talents.learnTalent(0)) << "learned already";
    EXPECT_EQ(talents.getCountOfUnLearnedTalents(), 0);
    TalentSums sums{};
    talents.accumulateLearnedTalentValuesForSameType(sums);
    for (const auto& [type, value] : expected)
        EXPECT_NEAR(sums[type], value, 1e-3f) << type;

    EXPECT_TRUE(talents.isAnyLeanedTalentsHasNotBeenClicked());
    talents.switchToLearnedTalentType();
    for (TalentModel& group : *talents.getCurrentTalentData())
        talents.activateTalent(group);
    EXPECT_FALSE(talents.isAnyLeanedTalentsHasNotBeenClicked());
    EXPECT_EQ(data().execScalar("SELECT sum(OwnState * ActiveState) FROM UserTalentInfo;"), all);
}
