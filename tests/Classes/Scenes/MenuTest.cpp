#include "Classes/Core/Settings.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Scenes/MyTimeTools.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "Classes/Scenes/SettingLayer.h"
#include "Classes/Start/HostCallbacks.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/Screens.h"

using namespace engine;

struct Menus : Screens {
    void switchOn(std::vector<std::string> switches)
    {
        phone->answer("getSwitchCn", [switches](const HostArguments& arguments) {
            const auto& asked = std::get<std::string>(arguments.at(0));
            return HostValue(std::find(switches.begin(), switches.end(), asked) != switches.end());
        });
    }
    void openSettings()
    {
        scene->removeAllChildren();
        scene->addChild(SettingLayer::create());
        pass(0.5f);
    }
    bool shown(const std::string& name) { return find(name)->isVisible(); }
};

TEST_F(Menus, TheHostDecidesWhichSettingsThereAre)
{
    switchOn({"community", "kefu", "showMarket"});
    openSettings();
    EXPECT_FALSE(shown("CommunitesBtn")) << "no page to follow";
    setSetting("twitterPage", "https://page");
    openSettings();
    setSetting("twitterPage", "");
    const float second = find("CommunitesBtn")->getPositionX();
    const float third = find("RedemptionCodeBtn")->getPositionX();
    EXPECT_TRUE(shown("CommunitesBtn") && shown("AboutUSBtn") && shown("RateusBtn"));
    EXPECT_TRUE(shown("Reset"));
    EXPECT_FALSE(shown("restaure"));

    switchOn({"kefu"});
    Global::In().setOffLineMode(true);
    openSettings();
    EXPECT_FALSE(shown("CommunitesBtn") || shown("RateusBtn") || shown("Reset"));
    EXPECT_EQ(find("RedemptionCodeBtn")->getPositionX(), second);
    EXPECT_EQ(find("AboutUSBtn")->getPositionX(), third);
}

TEST_F(Menus, TracksGoRoundAndStay)
{
    openSettings();
    const auto track = [&] { return dynamic_cast<Text*>(find("soundIdTxt"))->getString(); };
    EXPECT_EQ(track(), "1");
    tap("musicPlusBtnL");
    EXPECT_EQ(track(), "3");
    openSettings();
    EXPECT_EQ(track(), "3");
    tap("musicPlusBtnR");
    EXPECT_EQ(track(), "1");
}

TEST_F(Menus, OnlyAWrittenCodeReachesTheHost)
{
    IAPUtils::getInstance().initIAP();
    openSettings();
    tap("RedemptionCodeBtn");
    pass(0.5f);
    for (const char* code : {"", "GOLD"}) {
        dynamic_cast<TextField*>(find("inputText"))->setString(code);
        // The pop-ups have a button of that name, too.
        tap("confirmTxt");
        hostCallbacks::QueryRestoreFinished();
        pass(0.1f);
        EXPECT_EQ(phone->calls("useRedemptionCode").size(), *code ? 1u : 0u);
    }
}

TEST_F(Menus, EachKindOfMatchHasItsHall)
{
    struct {
        GameMode mode;
        int round, points;
        const char *court, *lineUp;
    } const halls[] = {
        {GameMode::training, 0, 0, "Training", "MenuBg/MenuBg1.png"},
        {GameMode::offline, 0, 0, "1", "MenuBg/MenuBg1.png"},
        {GameMode::offline, 0, 9999999, "10", "MenuBg/MenuBg10.png"},
        {GameMode::tournament, 2, 0, "Tournament", "MenuBg/MenuBg1.png"},
        {GameMode::tournament, 3, 0, "WorldCup", "MenuBg/MenuBg1.png"},
        {GameMode::worldCup, 0, 0, "WorldCup", "MenuBg/MenuBgWorldCup.png"},
        {GameMode::levelActivity, 0, 0, "NewYear", "MenuBg/new-year-Arena-ready.png"},
    };
    Global::In().initPlayerData();
    for (const auto& hall : halls) {
        Global::In().m_gameMode = hall.mode;
        Global::In().m_tournamentRound = hall.round;
        Global::In().m_player->rankPoints = hall.points;
        EXPECT_EQ(PlayGroundMgr::getInGamePlayGroundCsbName(),
                  std::string("GameBg/GameBgNode") + hall.court + ".csb");
        EXPECT_EQ(PlayGroundMgr::getPrepareAndSummaryPlayGroundFileName(), hall.lineUp);
    }
}

TEST_F(Menus, SystemsOpenWithThePlayersLevel)
{
    const auto open = [] {
        return std::array{SystemOpenConditionMgr::isOpened_EquipSystem(),
                          SystemOpenConditionMgr::isOpened_TournamentSystem(),
                          SystemOpenConditionMgr::isOpened_WorldCupSystem()};
    };
    data().setUserLevel(2);
    EXPECT_EQ(open(), (std::array{false, false, false}));
    data().setUserLevel(8);
    EXPECT_EQ(open(), (std::array{true, true, false}));
    data().setUserLevel(9);
    EXPECT_EQ(open(), (std::array{true, true, true}));
}

TEST_F(Menus, WhatWaitsUnderOneNameRunsOnce)
{
    int runs = 0;
    for (int i = 0; i < 2; ++i)
        MyTimeTools::scheduleOnce(0.2f, "once", [&](float) { ++runs; });
    newScene();
    pass(0.1f);
    EXPECT_EQ(runs, 0);
    pass(0.5f);
    EXPECT_EQ(runs, 1);
}
