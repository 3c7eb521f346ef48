/*
 * Checks how worn items, learned talents and the chosen skill become the numbers a match works
 * with, and the rules for owning, unlocking and upgrading items. Items and talents each give a
 * type and a value; values of one type are added up and applied to the configured base when the
 * player's data is initialised. Changes to the tables therefore have to come before that step, and
 * before the managers that load from those tables. The last test goes through the items and skills
 * and looks for their pictures.
 */
#include "Classes/Career/CaculateTools.h"
#include "Classes/Core/GameConfig.h"
#include "tests/Classes/GameData.h"

#include <functional>

namespace {

// Fixes the configured base values, so that the expected results can be worked out by hand
// whatever the game's own configuration says.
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
    // Hands over an owned talent as a group of its own. Learning the same type again replaces the
    // earlier value: type 3 is learned twice with -10 below, and the cost stays at 9.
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
        // Sets the value to zero in the whole table, so it holds for any item worn at any level.
        for (const std::string kind : {"Racket", "Head", "Shirt", "Pants", "Socks", "Shoes"})
            design("UPDATE " + kind + "LevelInfo SET TalentValue = 0;");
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
    // Most values are percentages: endurance 100 with 15 becomes 115. Types 2, 7, 8 and 9 add
    // points, as in 30 + 5 = 35. What is configured per second is read per frame at 60 frames: 360
    // / 60 with 10 percent more is 6.6, and recovery is 18 x 1.1 / 60 = 0.33.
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
        // The mode is read while the data is initialised, so the same player has to go through it
        // again.
        player.initData();
        EXPECT_NE(c.get(player.getParticipant()), c.expected) << "offline, talents don't count";
        // The mode is global and would switch off the talents of the next case.
        Global::In().setOffLineMode(false);
    }
}

TEST_F(CharacterTest, WornItemsAddToTheSameSum)
{
    wearPlainItems();
    learn(0, 10);
    for (const std::string kind : {"Racket", "Shoes"})
        design("UPDATE " + kind + "LevelInfo SET TalentType = 0, TalentValue = 5;");
    CharacterData player;
    player.initData();
    // The values are added first and applied once: 10 + 5 + 5 makes 20 percent. Applied one after
    // another they would give about 121.3.
    EXPECT_EQ(player.getParticipant().endurance, 120);
}

// From what lies in the player's tables to what the match reads, with values worked out by hand.
TEST_F(CharacterTest, TheWholeWardrobeTalentsAndSkillMakeThePlayer)
{
    struct Worn {
        EquipType kind;
        int ID, level;
    };
    // The notes give the value at level 1 plus the growth for each level above it, so the racket
    // at level 3 has grown twice.
    const Worn wardrobe[] = {
        {EquipType::Racket, 4, 3}, // threat 2 + 2 x 1
        {EquipType::Head, 5, 2},   // recovery 3 + 1
        {EquipType::Shirt, 3, 4},  // running cost -2 - 3 x 1
        {EquipType::Pants, 2, 1},  // acceleration 2
        {EquipType::Socks, 3, 2},  // stroke cost -2 - 1
        {EquipType::Shoes, 4, 3},  // speed 2 + 2 x 0.5
    };
    for (const auto& [kind, ID, level] : wardrobe) {
        // Takes off item 0 before the new one is put on, as two items of a kind in use would leave
        // open which one counts.
        data().setUserItem(kind, 0, "UseState", 0);
        data().setUserItem(kind, ID, "UseState", 1);
        data().setUserItem(kind, ID, "Level", level);
    }
    data().setUserSkillBaseInfo(0, "UseState", 0);
    data().setUserSkillBaseInfo(3, "UseState", 1);
    data().setUserSkillBaseInfo(3, "Level", 2);
    // The writes above go to the tables, and the player is made from what is loaded here, so
    // loading has to follow them.
    data().initAllEquipInfo_local();
    data().initSkillInfo();
    TalentDataManager& talents = TalentDataManager::getInstance();
    talents.initFromDataBase_local();
    for (const int ID : {0, 8, 1, 5}) // endurance 4 + 5, speed 2, stroke cost -4
        ASSERT_TRUE(talents.learnTalent(ID));

    Global::In().initPlayerData();
    const Participant& match = Global::In().m_player->getParticipant();
    EXPECT_EQ(match.endurance, 109);
    // The head gives 3 + 1 = 4 percent.
    EXPECT_FLOAT_EQ(match.recovery, 18 * 1.04f / 60);
    // Socks with -3 and the talent with -4 make 7 percent less than 10. The smash has its own type
    // and stays at 18.
    EXPECT_FLOAT_EQ(match.costShort, 9.3f);
    EXPECT_FLOAT_EQ(match.costLong, 9.3f);
    EXPECT_FLOAT_EQ(match.costSmash, 18);
    // The shirt takes 2 + 3 = 5 percent off 30 per second, which is 28.5 / 60.
    EXPECT_FLOAT_EQ(match.costMove, 0.475f);
    // Shoes with 3 and the talent with 2 make 5 percent more than 6 forward and 4.5 back.
    EXPECT_FLOAT_EQ(match.speedForward, 6.3f);
    EXPECT_FLOAT_EQ(match.speedBack, 4.725f);
    EXPECT_FLOAT_EQ(match.accelerationForward, 1.53f);
    EXPECT_EQ(match.perfectThreatRate, 34);
    EXPECT_EQ(match.skill, SkillType::strongSmash);
    EXPECT_FLOAT_EQ(match.skillSeconds, 2.3f);
    // A bad stroke costs 4 more, a good one a fifth less.
    EXPECT_FLOAT_EQ(match.strokeCost(10, HitQuality::badBack), 14);
    EXPECT_FLOAT_EQ(match.strokeCost(10, HitQuality::perfect), 8);
}

TEST_F(CharacterTest, BoosterIsLimitedAndEndsWithTheNextChange)
{
    wearPlainItems();
    learn(17, 4);
    CharacterData player;
    player.initData();
    const Participant before = player.getParticipant();
    // Switched off, the call must change nothing, whatever strength it is given.
    player.setBoosterEnable(false, 3);
    EXPECT_EQ(player.getParticipant().recovery, before.recovery);
    player.setBoosterEnable(true, 3);
    // The talent's 4 per second grows to 7.2 with strength 3, and recovery rises by 60 percent.
    EXPECT_FLOAT_EQ(player.getParticipant().energyPerFrame, 7.2f / 60);
    EXPECT_FLOAT_EQ(player.getParticipant().recovery, 18 * 1.6f / 60);
    // Three times the strength brings only 8, twice the talent's value, so the gain is limited.
    player.setBoosterEnable(true, 9);
    EXPECT_FLOAT_EQ(player.getParticipant().energyPerFrame, 8.0f / 60);
    // Works the attributes out again from items and talents, and the booster is not part of them.
    player.refreshTalentEffect();
    EXPECT_EQ(player.getParticipant().energyPerFrame, before.energyPerFrame);
}

TEST_F(CharacterTest, ItemIsUpgradedWithinItsLimitsOnly)
{
    Equip racket;
    racket.init(EquipType::Racket, 0);
    UserInfo player = data().getUserInfo();
    // Gives every racket level the same price, so the test doesn't depend on the level the racket
    // has.
    design("UPDATE RacketLevelInfo SET UpgradeBlock = 3, UpgradeCurrency = 1, UpgradePrice = 7;");
    const auto with = [&](int blocks, int diamonds) {
        player.BlocksNum = blocks;
        player.DiamondsNum = diamonds;
        // Without coins an upgrade can still be paid for, which shows that currency 1 is diamonds.
        player.CoinsNum = 0;
        data().setUserInfo(player);
        return racket.canUpgrade();
    };
    EXPECT_TRUE(with(3, 7));
    EXPECT_FALSE(with(2, 7));
    EXPECT_FALSE(with(3, 6));
    // At the highest level no amount of blocks or diamonds helps.
    data().setUserItem(EquipType::Racket, 0, "Level", racket.getMaxLevel());
    EXPECT_FALSE(with(9999, 9999));
    Equip skin;
    skin.init("SkinInfo", 1);
    EXPECT_FALSE(skin.canUpgrade());
}

TEST_F(CharacterTest, NothingIsGrantedThatTheServerRefuses)
{
    Equip head;
    head.init(EquipType::Head, 3);
    ASSERT_FALSE(head.isOwned());
    // Shows that the callback ran at all; if it didn't, the expectation inside it would be passed
    // over unnoticed.
    bool answered = false;
    head.own_network([&](bool success) {
        answered = true;
        EXPECT_FALSE(success);
    });
    // The refusal comes at once, within the call, so no time has to pass.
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
    // Works on a copy of the user's data and writes it back as a whole, with just the level
    // changed.
    data().setUserInfo([] {
        UserInfo player = data().getUserInfo();
        player.Level = 5;
        return player;
    }());
    // At level 5 an item of type 0 opens for the value 5 but not for 6. Type 1 doesn't wait for a
    // level, so it stays locked even with the value 1.
    for (const Case& c : {Case{0, 6, false}, Case{1, 1, false}, Case{0, 5, true}}) {
        design("UPDATE ShoesInfo SET UnlockType = " + std::to_string(c.unlockType) +
               ", UnlockValue = " + std::to_string(c.unlockValue) + " WHERE ID = 4;");
        // The unlocked state is stored, so it is cleared to let init() decide anew in each case.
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
    // Loaded twice on purpose, as the lists have to be replaced and not extended.
    talents.initFromDataBase_local();
    const int all = data().execScalar("SELECT count(*) FROM TalentInfo;");
    ASSERT_EQ(talents.getCountOfLearnedTalents() + talents.getCountOfUnLearnedTalents(), all)
        << "loading again must not count them twice";

    std::map<int, float> expected;
    // Walks through a copy, because learning a talent takes it out of the list that is being read.
    for (const TalentModel& talent : std::vector(*talents.getCurrentTalentData())) {
        ASSERT_TRUE(talents.learnTalent(talent.base.ID));
        expected[talent.getTalentType()] += talent.base.Value;
    }
    EXPECT_FALSE(talents.learnTalent(0)) << "learned already";
    EXPECT_EQ(talents.getCountOfUnLearnedTalents(), 0);
    // Starts at zero, since the learned values are added to what is already in it.
    TalentSums sums{};
    talents.accumulateLearnedTalentValuesForSameType(sums);
    for (const auto& [type, value] : expected)
        EXPECT_NEAR(sums[type], value, 1e-3f) << type;

    EXPECT_TRUE(talents.isAnyLeanedTalentsHasNotBeenClicked());
    talents.switchToLearnedTalentType();
    // A group stands for all the talents of its type, so activating it must mark each of them as
    // seen.
    for (TalentModel& group : *talents.getCurrentTalentData())
        talents.activateTalent(group);
    EXPECT_FALSE(talents.isAnyLeanedTalentsHasNotBeenClicked());
    // The product is 1 for a talent that is both owned and active, so the sum reaches the full
    // count when no row was missed.
    EXPECT_EQ(data().execScalar("SELECT sum(OwnState * ActiveState) FROM UserTalentInfo;"), all);
}

TEST_F(CharacterTest, EveryItemIsDrawnForTheShopAndOnEveryFigure)
{
    const std::string index = engine::files().readText("ResourcesV300/pictures.plist");
    const auto expectDrawn = [&](const std::string& picture) {
        // The tags around the name make the match exact; without them a name that is part of a
        // longer one would be found too.
        EXPECT_TRUE(index.find("<key>" + picture + "</key>") != std::string::npos) << picture;
    };
    // Each kind of item needs different facts about the figure: shirts depend on the sex, shoes on
    // the skin and head items on the whole look. Kinds without a case of their own are dressed as
    // complete outfits.
    const auto dressOf = [](const Equip& item, const Looks& looks) -> Dress {
        const std::string name = item.getName();
        switch (item.getEquipType()) {
        case EquipType::Racket:
            return racketDress(name);
        case EquipType::Head:
            return headDress(name, looks);
        case EquipType::Shirt:
            return shirtDress(name, looks.isMale);
        case EquipType::Pants:
            return pantsDress({name, item.getSex()});
        case EquipType::Socks:
            return socksDress(name);
        case EquipType::Shoes:
            return shoesDress(name, looks.skinColor);
        default:
            return outfitDress(item.getEquipID(), {name}, looks, "Boots");
        }
    };
    // Three skin colours for either sex, as the picture names may depend on both.
    const Looks people[] = {{true, "white", "black"},  {true, "brown", "yellow"},
                            {true, "black", "orange"}, {false, "white", "orange"},
                            {false, "brown", "black"}, {false, "black", "yellow"}};
    for (const ItemKind& kind : itemKinds())
        for (const auto& [ID, row] : data().getItems(kind.type).base) {
            Equip item;
            item.init(kind.type, ID);
            expectDrawn(item.getPictureName());
            for (const Looks& looks : people)
                for (const DressChange& change : dressOf(item, looks))
                    if (!change.picture.empty())
                        expectDrawn(change.picture);
        }
    for (const auto& [ID, row] : data().getSkillInfo().base) {
        expectDrawn("Skill-" + row.Name + ".png");
        expectDrawn("SkillOFF-" + row.Name + ".png");
    }
}
