/*
 * Checks how files are found and written, how property lists are read and how preferences last.
 * Each test gets a fresh temporary folder with a package part and a writable part, and the shared
 * files() is pointed at both before it starts. The preferences live in the writable part as XML.
 * Closing them and asking again stands for a restart of the app, because the next call has to read
 * from disk.
 */
#include "engine/files/Files.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/files/PropertyList.h"
#include "tests/engine/TemporaryFolder.h"

#include <fstream>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {
struct FilesTest : testing::Test {
    TemporaryFolder folder;
    // Both paths are built from folder, which must therefore be declared first. Only own ends in a
    // slash, so names are joined to it directly.
    std::string package = folder.path + "package", own = folder.path + "own/";

    void SetUp() override
    {
        std::filesystem::create_directories(package + "/ResourcesV300/sounds");
        files().reset();
        files().setPackageRoot(package);
        files().setWritableFolder(folder.path + "own");
    }
    // Runs while the temporary folder still exists. Both shared objects have to let go of it here,
    // or the next test would start with old paths and values.
    void TearDown() override
    {
        files().reset();
        files().setPackageRoot("");
        closePreferences();
    }
};
} // namespace

TEST_F(FilesTest, NamesAreFoundUnderSearchPathsThenTheRoot)
{
    // The same name lies in three places with different contents, so the text that comes back
    // tells which one was found.
    ASSERT_TRUE(files().write(package + "/a.txt", "root"));
    ASSERT_TRUE(files().write(package + "/ResourcesV300/a.txt", "resources"));
    ASSERT_TRUE(files().write(own + "a.txt", "own"));
    ASSERT_TRUE(files().write(own + "saved.db", "own"));

    EXPECT_EQ(files().readText("a.txt"), "root");
    // The search path now wins over the root, but a name with its folder written out is still
    // found from the root.
    files().setSearchPaths({"ResourcesV300"});
    EXPECT_EQ(files().readText("a.txt"), "resources");
    EXPECT_EQ(files().readText("ResourcesV300/a.txt"), "resources");
    EXPECT_EQ(files().readText(own + "a.txt"), "own");
    // A full path is taken as it is and passes by the search.
    EXPECT_EQ(files().fullPath(own + "a.txt"), own + "a.txt");
    EXPECT_FALSE(files().exists("saved.db")) << "the writable folder is not searched";
    // Names are case sensitive, even where a disk might not be.
    EXPECT_FALSE(files().exists("A.txt"));
    EXPECT_FALSE(files().exists("sounds")) << "a folder is no file";
    // SetUp gave the folder without a slash, and it comes back with one.
    EXPECT_EQ(files().writableFolder(), own);
}

TEST_F(FilesTest, MissingFilesReadAsNothing)
{
    // Absence shows in the form of each return type: an empty text, no bytes, an empty map.
    EXPECT_EQ(files().readText("none.txt"), "");
    EXPECT_FALSE(files().readBytes("none.txt"));
    EXPECT_TRUE(readTexts("none.plist").empty());
}

TEST_F(FilesTest, WhatAKilledWriteLeftGoesAtTheNextStart)
{
    // Only a name that ends in .new and then digits counts as a leftover. save.new has no digits
    // and save.new1x has a letter after them, so both could be real files and stay.
    for (const char* name : {"save.xml", "save.xml.new12", "save.new", "save.new1x"})
        std::ofstream(own + name) << "half";
    // Setting the writable folder is what does the cleaning.
    files().setWritableFolder(own);
    EXPECT_FALSE(files().exists(own + "save.xml.new12"));
    for (const char* name : {"save.xml", "save.new", "save.new1x"})
        EXPECT_TRUE(files().exists(own + name)) << name;
}

TEST_F(FilesTest, AFailedWriteSaysSoAndKeepsTheOldFile)
{
    EXPECT_FALSE(files().write(folder.path + "nowhere/a", "x"));
    ASSERT_TRUE(files().write(own + "a", "old"));
    // The source is missing, and the target must not be emptied before that is noticed.
    EXPECT_FALSE(files().copy(own + "missing", own + "a"));
    EXPECT_EQ(files().readText(own + "a"), "old");
    // Only the file a may be left in the folder.
    const auto count = std::distance(std::filesystem::directory_iterator(own), {});
    EXPECT_EQ(count, 1) << "no temporary file stays";
}

TEST_F(FilesTest, ReadsPropertyLists)
{
    const Value list = parsePropertyList(R"(<?xml version="1.0" encoding="UTF-8"?>
        <!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
        <plist version="1.0"><dict>
          <key>n</key><integer>-3</integer>
          <key>list</key><array><real>0.5</real><true/><dict><key>a</key><string>b</string></dict></array>
          <key>text</key><string>x &amp; y
z</string><key>empty</key><string></string>
        </dict></plist>)");
    // The values keep their types, an entity becomes its character, and the line break inside a
    // text is kept. An empty string is still an entry, which makes four.
    const ValueMap& map = list.asMap();
    ASSERT_EQ(map.size(), 4u);
    EXPECT_EQ(map.at("n"), Value(-3));
    EXPECT_EQ(map.at("text"), Value("x & y\nz"));
    EXPECT_EQ(map.at("empty"), Value(""));
    const ValueVector& array = map.at("list").asVector();
    ASSERT_EQ(array.size(), 3u);
    EXPECT_EQ(array[0], Value(0.5));
    EXPECT_EQ(array[1], Value(true));
    EXPECT_EQ(array[2].asMap().at("a"), Value("b"));

    // A list that breaks off gives null as a whole, not the part read so far.
    EXPECT_TRUE(parsePropertyList("<plist><dict><key>a</key>").isNull());
    std::string deep;
    // Such deep nesting has to be refused before it uses up the stack.
    for (int i = 0; i < 100000; ++i)
        deep += "<array>";
    EXPECT_TRUE(parsePropertyList(deep).isNull());
}

TEST_F(FilesTest, PreferencesConvertAndSurvive)
{
    // Used as both key and value, this text holds what XML would change: quotes, angle brackets,
    // an entity and a carriage return.
    const std::string odd = "<a href=\"x\">&amp;\r\n\t\u00e9\U0001F3F8</a>";
    preferences().setString("time", "1700000000");
    preferences().setInt("loseRank", -18);
    preferences().setBool("flag", true);
    preferences().setFloat("volume", 0.1f);
    preferences().setDouble("exact", 1.0 / 3);
    preferences().setString(odd, odd);
    // The literal is split because \x01b would be read as one hex number. The byte 01 has no place
    // in XML and is dropped, while the invalid FF becomes the replacement character.
    preferences().setString("bad", "a\x01"
                                   "b\xFF");
    preferences().setString("gone", "x");
    preferences().remove("gone");

    // The first round reads what was just set. It ends by closing, so the second reads everything
    // from the file, and both must agree.
    for (const char* when : {"at once", "after a restart"}) {
        SCOPED_TRACE(when);
        EXPECT_EQ(preferences().getInt("time"), 1700000000);
        EXPECT_EQ(preferences().getString("loseRank"), "-18");
        EXPECT_EQ(preferences().getInt("flag"), 1);
        EXPECT_TRUE(preferences().getBool("flag"));
        EXPECT_EQ(preferences().getFloat("volume"), 0.1f);
        // An exact comparison: the stored text needs enough digits to give back the same double.
        EXPECT_EQ(preferences().getDouble("exact"), 1.0 / 3);
        EXPECT_EQ(preferences().getString(odd), odd);
        EXPECT_EQ(preferences().getString("bad"), "ab\uFFFD");
        EXPECT_EQ(preferences().getInt("gone", 5), 5);
        closePreferences();
    }
}

TEST_F(FilesTest, PreferencesReachTheDiskWithoutAFlush)
{
    preferences().setInt("loseRank", -18);
    // Nothing here flushes, so the write has to come by itself. The wait is 100 times 20 ms, about
    // two seconds at most.
    for (int i = 0; i < 100 && !files().exists(preferences().path()); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // A second object on the same path reads the disk and not the values held in memory.
    EXPECT_EQ(Preferences(preferences().path()).getInt("loseRank"), -18);
}

TEST_F(FilesTest, DamagedPreferencesKeepWhatIsReadable)
{
    const std::string path = own + "UserDefault.xml";
    preferences().setInt("a", 1);
    preferences().setInt("b", 2);
    closePreferences();
    const std::string whole = files().readText(path);
    // Cuts the file just before the name b, so the entry for a is whole and everything after it is
    // gone.
    files().write(path, whole.substr(0, whole.find("\"b\"")));
    EXPECT_EQ(preferences().getInt("a"), 1);
    EXPECT_EQ(preferences().getInt("b", 7), 7);
    // The damaged file is put aside under another name as well as read.
    EXPECT_TRUE(files().exists(path + ".broken"));
}

TEST_F(FilesTest, PreferencesSwitchToAnotherFile)
{
    preferences().setInt("a", 1);
    // The name is given without .xml, and each name has its own values. The unsaved ones must be
    // written on the way out, which the last line checks from disk.
    preferences().switchTo("UserDefault_v212");
    EXPECT_EQ(preferences().getInt("a"), 0);
    preferences().setInt("a", 2);
    preferences().switchTo("UserDefault");
    EXPECT_EQ(preferences().getInt("a"), 1);
    EXPECT_EQ(Preferences(own + "UserDefault_v212.xml").getInt("a"), 2);
}

TEST_F(FilesTest, PreferencesServeManyThreads)
{
    std::vector<std::thread> threads;
    for (int t = 0; t < 4; ++t)
        threads.emplace_back([t] {
            // Each thread counts its own key up to 200 and flushes at 0, 50, 100, 150 and 200.
            // Saves thus overlap with changes from the other threads, and none of those may be
            // lost.
            for (int i = 0; i <= 200; ++i) {
                preferences().setInt("key" + std::to_string(t), i);
                if (i % 50 == 0)
                    preferences().flush();
            }
        });
    for (auto& thread : threads)
        thread.join();
    // The threads are joined first, so the values checked below come from the file.
    closePreferences();
    for (int t = 0; t < 4; ++t)
        EXPECT_EQ(preferences().getInt("key" + std::to_string(t)), 200);
}
