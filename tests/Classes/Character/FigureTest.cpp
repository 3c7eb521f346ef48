#include "engine/skeleton/Skeleton.h"
#include "tests/Classes/GameData.h"

namespace {

struct FigureTest : GameData {
    std::shared_ptr<CharacterData> player;
    engine::Ptr<engine::Skeleton> figure;

    void SetUp() override
    {
        GameData::SetUp();
        engine::files().setSearchPaths({"ResourcesV300"});
        Global::In().initPlayerData();
        player = Global::In().m_player;
        player->isMale = false;
        figure = engine::Skeleton::create("Animation/REF_Body.json", "Animation/REF_Body.atlas");
        ASSERT_TRUE(figure);
        player->setAnimate(figure.get());
    }
    void TearDown() override
    {
        player.reset();
        figure.reset();
        engine::drainAutoreleased();
        engine::Pictures::get().removeAll();
        GameData::TearDown();
    }
    static Equip item(EquipType kind, int ID)
    {
        Equip item;
        item.init(kind, ID);
        return item;
    }
    std::string shown(const std::string& slot)
    {
        const auto* picture = figure->getPicture(slot);
        return picture ? picture->name : "";
    }
};

TEST_F(FigureTest, ShowsWhatThePlayerTriesOnUntilItIsTakenOff)
{
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-Woman-Basic.png");
    player->tryEquip(item(EquipType::Shirt, 2));
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-Mint.png");
    player->tryEquip(item(EquipType::Racket, 4));
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-Woman-Basic.png");
    EXPECT_EQ(shown("racket"), "equips/Rackets/Racket-Ember.png");
    player->takeOffTryEquip();
    EXPECT_EQ(shown("racket"), "equips/Rackets/Racket-Basic.png");
}

TEST_F(FigureTest, AnOutfitHidesThePiecesAndLeavesNothingBehind)
{
    player->useEquip(item(EquipType::Skin, 18));
    EXPECT_EQ(shown("left_backarm"), "equips/Halloween/left_backarm.png");
    player->useEquip(item(EquipType::Shirt, 2));
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-Halloween-Woman.png");
    player->useEquip(item(EquipType::Skin, 0));
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-Mint.png");
    EXPECT_EQ(shown("left_backarm"), "equips/" + player->skinColor + "/left_backarm.png");
}

TEST_F(FigureTest, AnOutfitMakesRoomForWhatIsTriedOn)
{
    player->useEquip(item(EquipType::Skin, 18));
    player->tryEquipBelowOutfit(item(EquipType::Shirt, 2));
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-Mint.png");
    EXPECT_EQ(shown("left_backarm"), "equips/" + player->skinColor + "/left_backarm.png");
    player->takeOffTryEquip();
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-Halloween-Woman.png");
}

TEST_F(FigureTest, ATeamSuitGoesOverAllAndOffAgain)
{
    player->setWorldCupDress(8);
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-China.png");
    player->clearWorldCupDress();
    EXPECT_EQ(shown("body_shirt"), "equips/Shirts/Shirt-Woman-Basic.png");
}

TEST_F(FigureTest, ClothesChangeWithoutAFigureToo)
{
    figure.reset();
    engine::drainAutoreleased();
    player->useEquip(item(EquipType::Shirt, 2));
    EXPECT_EQ(player->worn(EquipType::Shirt).getEquipID(), 2);
}

} // namespace
