#include "Classes/Core/MultiLanguageUtils.h"

#include "engine/files/Files.h"
#include "engine/ui/Widgets.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class Language : public testing::Test {
protected:
    void SetUp() override
    {
        std::filesystem::create_directories(folder.path + "ResourcesV300");
        write("en", "<key>5</key><string>Play</string><key>230</key><string>Cup</string>");
        write("cn", "<key>5</key><string>开始</string><key>230</key><string>杯</string>");
        files().setPackageRoot(folder.path);
        MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::jp);
    }
    void TearDown() override { drainAutoreleased(); }
    void write(const std::string& code, const std::string& entries)
    {
        files().write(folder.path + "ResourcesV300/language_" + code + ".xml",
                      "<plist><dict>" + entries + "</dict></plist>");
    }
    Text* text(const std::string& id, const std::string& font)
    {
        Text* made = Text::create("?", font, 40);
        made->setExtensionText(id);
        root->addChild(made);
        return made;
    }
    TemporaryFolder folder;
    const Ptr<Node> root = Node::create();
};

TEST_F(Language, SizesLookAlikeInEveryScript)
{
    EXPECT_EQ(getFontSize(40), 28);
    MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::cn);
    EXPECT_EQ(getFontSize(40), 33);
    EXPECT_EQ(getStringWithId(5), "开始");
    EXPECT_EQ(getStringWithId(6), "");
}

TEST_F(Language, ScenesGetWordsAndFontButNamesKeepTheTitleFont)
{
    const std::string title = "ResourcesV300/font/BUILT TITLING SB.TTF";
    const std::string regular = "ResourcesV300/font/built titling rg.ttf";
    Text* play = text("5", title);
    Text* cup = text("230", regular);
    Text* plain = text("", regular);
    MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::cn);
    handelWithFile(root.get());
    EXPECT_EQ(play->getString(), "开始");
    EXPECT_EQ(play->getFontName(), getFont());
    EXPECT_EQ(play->getFontSize(), 33);
    EXPECT_EQ(cup->getFontName(), title);
    EXPECT_EQ(cup->getFontSize(), 40);
    EXPECT_EQ(plain->getString(), "?");

    // Latin texts in the thin font stay thin.
    MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::en);
    Text* thin = text("5", regular);
    handelWithFile(root.get());
    EXPECT_EQ(thin->getFontName(), regular);
    EXPECT_EQ(play->getFontName(), title);
}

TEST_F(Language, ChangingItManyTimesLeavesTextsAsDesigned)
{
    const std::string regular = "ResourcesV300/font/built titling rg.ttf";
    Text* play = text("5", regular);
    Text* other = text("", regular);
    for (const auto& [language, size] :
         {std::pair{MyLanguageType::cn, 33}, {MyLanguageType::cn, 33}, {MyLanguageType::en, 40}}) {
        MultiLanguageUtils::setCurrentLanguageType(language);
        for (int pass = 0; pass < 2; ++pass) {
            handelWithFile(root.get());
            setTextWithLanguage(other, 5);
            EXPECT_EQ(play->getFontSize(), size);
            EXPECT_EQ(other->getFontSize(), size);
        }
    }
    EXPECT_EQ(play->getFontName(), regular);
}

TEST_F(Language, WhatHasNoTextFallsBackToEnglishAndThenToTheScenesWords)
{
    write("en", "<key>5</key><string>Play</string><key>7</key><string>Only English</string>");
    MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::cn);
    Text* english = text("7", "");
    Text* nowhere = text("8", "");
    auto* field = TextField::create();
    field->setExtensionText("5");
    field->setString("typed");
    root->addChild(field);
    handelWithFile(root.get());
    EXPECT_EQ(english->getString(), "Only English");
    EXPECT_EQ(nowhere->getString(), "?");
    EXPECT_EQ(field->getPlaceHolder(), "开始");
    EXPECT_EQ(field->getString(), "typed");
}

} // namespace
