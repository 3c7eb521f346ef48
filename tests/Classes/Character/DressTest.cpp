#include "Classes/Character/Dress.h"

#include "engine/files/Files.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

const Looks man{true, "black", "orange"}, woman{false, "white", "yellow"};

std::string pictureFor(const Dress& dress, const std::string& attachment)
{
    std::string found;
    for (const auto& change : dress)
        if (change.attachment == attachment && !change.picture.empty())
            found = change.picture;
    return found;
}

float alphaFor(const Dress& dress, const std::string& slot)
{
    float alpha = -1;
    for (const auto& change : dress)
        if (change.slot == slot && change.picture.empty())
            alpha = change.alpha;
    return alpha;
}

TEST(Dress, costumesLeaveTheRestOfTheBody)
{
    EXPECT_EQ(bodyDress("Christmas", true).size(), 9u);
    EXPECT_EQ(pictureFor(bodyDress("Christmas", true), "right_hand_Close"), "");
    EXPECT_EQ(bodyDress("Snowman", true).size(), 3u);
    EXPECT_EQ(bodyDress("NewYear", true).size(), 12u);
    EXPECT_EQ(bodyDress("white", true).size(), 13u);
    EXPECT_EQ(pictureFor(bodyDress("brown", false), "face"), "equips/brown/faceF.png");
    const Dress body = bodyDress("brown", true);
    EXPECT_EQ(pictureFor(body, "body"), "equips/brown/bodyMale.png");
    EXPECT_EQ(body[11],
              (DressChange{"right_hand", "right_hand_Close", "equips/brown/right_hand_Close.png"}));
}

TEST(Dress, picturesFollowSexAndColour)
{
    const struct {
        Dress dress;
        const char *attachment, *picture;
    } cases[] = {
        {shirtDress("Basic", false), "body_shirt", "equips/Shirts/Shirt-Woman-Basic.png"},
        {shirtDress("Basic", true), "body_shirt", "equips/Shirts/Shirt-Basic.png"},
        {shirtDress("Mint", false), "body_shirt", "equips/Shirts/Shirt-Mint.png"},
        {shoesDress("FlipFlap", "white"), "left_shoe", "equips/Shoes/Shoes-FlipFlap-L.png"},
        {shoesDress("FlipFlap", "black"), "left_shoe", "equips/Shoes/Shoes-FlipFlapB-L.png"},
        {shoesDress("FlipFlap", "brown"), "right_shoe", "equips/Shoes/Shoes-FlipFlapBR-R.png"},
        {shoesDress("Basic", "brown"), "right_shoe", "equips/Shoes/Shoes-Basic-R.png"},
        {headDress("Cap", man), "hair", "equips/Heads/M-orange-Cap.png"},
        {headDress("Halloween", woman), "hair", "equips/Heads/F-black-Halloween.png"},
        {headDress("Snowman", man), "hair", "equips/Heads/M-snowman.png"},
    };
    for (const auto& test : cases)
        EXPECT_EQ(pictureFor(test.dress, test.attachment), test.picture);
}

TEST(Dress, showsEitherShortsOrASkirt)
{
    for (const int sex : {0, 1, 2}) {
        const Dress dress = pantsDress({"Basic", sex});
        EXPECT_EQ(alphaFor(dress, "body_female_skirt"), sex == 2 ? 1 : 0);
        EXPECT_EQ(alphaFor(dress, "leg_left_short"), sex == 2 ? 0 : 1);
        EXPECT_EQ(alphaFor(dress, "leg_right_short"), sex == 2 ? 0 : 1);
    }
}

TEST(Dress, noOutfitChangesNothingAndATeamOnlyItsClothes)
{
    EXPECT_TRUE(outfitDress(0, {"NONE"}, man, "Boots").empty());
    const Dress team = outfitDress(7, {"Korea"}, woman, "Boots");
    EXPECT_EQ(pictureFor(team, "body_female_skirt"), "equips/Pants/Skirt-Korea.png");
    EXPECT_EQ(pictureFor(team, "hair"), "");
    EXPECT_EQ(pictureFor(team, "left_hand"), "");
}

// Every picture that the wardrobe asks for is drawn.
TEST(Dress, everyPictureOfEveryOutfitIsInThePackage)
{
    engine::Files package;
    package.setPackageRoot(PACKAGE_DIR);
    const std::string index = package.readText("ResourcesV300/pictures.plist");
    const std::pair<int, const char*> outfits[] = {
        {1, "NewYear"},    {2, "Christmas"}, {8, "China"},        {17, "Germany"},
        {18, "Halloween"}, {19, "Snowman"},  {20, "BlueVitality"}};
    for (const bool male : {true, false}) {
        for (const std::string skin : {"white", "brown", "black"}) {
            const Looks looks{male, skin, "yellow"};
            Dress all = bodyDress(skin, male);
            for (const auto& [id, name] : outfits) {
                const Dress dress = outfitDress(id, {name}, looks, "Boots");
                all.insert(all.end(), dress.begin(), dress.end());
            }
            for (const auto& change : all)
                EXPECT_TRUE(change.picture.empty() ||
                            index.find("<key>" + change.picture + "</key>") != std::string::npos)
                    << change.picture;
        }
    }
}

} // namespace
