#include "Classes/Core/Base64.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/WStringUtils.h"
#include "Classes/Scenes/Common/TextContainerNode.h"

#include <gtest/gtest.h>

TEST(Base64, ReadsWhatItWritesAndStopsAtForeignCharacters)
{
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
        {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {std::string("\xff\x00\xfe", 3), "/wD+"},
    };
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(base64_encode(bytes), text);
        EXPECT_EQ(base64_decode(text), bytes);
    }
    EXPECT_EQ(base64_decode("Zm9v Zm9v"), "foo");
    EXPECT_EQ(base64_decode("Zm9vZ"), "foo") << "a single character is no byte";
}

TEST(WStringUtils, CutsTexts)
{
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(WStringUtils::split(",a,,bc,", ','), (Pieces{"a", "bc"}));
    EXPECT_EQ(WStringUtils::split("", ','), Pieces{});
    std::string text = "{a}";
    EXPECT_FALSE(WStringUtils::removeCharAtTheEnd(text, '{'));
    EXPECT_TRUE(WStringUtils::removeCharAtTheEnd(text, '}'));
    EXPECT_TRUE(WStringUtils::removeCharAtTheFirst(text, '{'));
    EXPECT_EQ(text, "a");
    EXPECT_FALSE(WStringUtils::hasPrefixString("UsErXyz", "User"));
    EXPECT_TRUE(WStringUtils::hasPrefixString_ignoreCase("UsErXyz", "User"));
}

TEST(GameUtils, WritesNumbersAndCutsTexts)
{
    EXPECT_EQ(GameUtils::SplitToNumber(1234567, 3, ","), "1,234,567");
    EXPECT_EQ(GameUtils::SplitToNumber(123, 3, ","), "123");
    EXPECT_EQ(GameUtils::SplitToNumber(-123, 3, ","), "-123");
    EXPECT_EQ(GameUtils::rtrim("ab  "), "ab");
    EXPECT_EQ(GameUtils::ltrim("   "), "");
    EXPECT_EQ(GameUtils::bytesOfWord(0xE4), 3);
    EXPECT_EQ(GameUtils::splitToString("abcdefgh", 3, "..."), "abcde...");
    EXPECT_EQ(GameUtils::splitToString(std::string(400, 'a'), 1000, "..."), std::string(400, 'a'));
    std::vector<int> numbers;
    GameUtils::splitToString("3,,-12", numbers, ",");
    EXPECT_EQ(numbers, (std::vector{3, 0, -12}));
}

TEST(GameUtils, FindsThePlaceOnASegment)
{
    engine::Vec2 foot;
    EXPECT_TRUE(GameUtils::calculatePointOnLine({0, 0}, {100, 0}, {40, 15}, foot));
    EXPECT_EQ(foot, (engine::Vec2{40, 0}));
    EXPECT_FALSE(GameUtils::calculatePointOnLine({0, 0}, {100, 0}, {40, 25}, foot))
        << "too far off";
    EXPECT_FALSE(GameUtils::calculatePointOnLine({0, 0}, {100, 0}, {120, 5}, foot))
        << "past the end";
}

TEST(TextContainerNode, TextsCloseUpWhenOneLeaves)
{
    TextContainerNode* row = TextContainerNode::create();
    for (const char* text : {"one", "three", "four"})
        row->appendText(engine::Text::create(text, "", 20));
    const float second = row->getTextAtIndex(1)->getPosition().x;
    EXPECT_GT(second, 0);
    row->removeChildTextAtIndex(1);
    EXPECT_EQ(row->getTextAtIndex(1), nullptr);
    EXPECT_FLOAT_EQ(row->getTextAtIndex(2)->getPosition().x, second);
    EXPECT_EQ(row->getCurrentTotalCountOfChildText(), 3);
    engine::drainAutoreleased();
}
