#pragma once

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/TalentDataManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

// A new player with the game's own tables, loaded the way the start of the game does it.
struct AccountData : testing::Test {
    TemporaryFolder folder;

    void SetUp() override
    {
        engine::closePreferences(); // another test may have left it open
        engine::files().reset();
        engine::files().setPackageRoot(PACKAGE_DIR);
        engine::files().setWritableFolder(folder.path);
        const std::string path = folder.path + "razoruvor.ur";
        ASSERT_TRUE(
            engine::files().copy(engine::files().fullPath("ResourcesV300/razoruvor.ur"), path));
        ASSERT_TRUE(data().openDataBaseWithFullPath(path));
        data().initUserInfo_local();
        data().initLevelInfo();
        data().initAllEquipInfo_local();
        data().initSkillInfo();
        UserDefaultNetDataCenter::setAllLocal(UserDefaultNetDataCenter::getInitialValues());
        JsonConfig::initParams();
        Global::In().initData();
    }
    void TearDown() override
    {
        TaskCommonUtils::resetWhenSwitchAccount();
        Global::destroyInstance();
        TalentDataManager::releaseInstance();
        TrophyDataManager::destroyInstance();
        UserDefaultNetDataCenter::destroyInstance();
        GameDataBaseManager::releaseInstance();
        GameDbMgrNetVersus::destroyInstance();
        engine::closePreferences();
    }
    static GameDataBaseManager& data() { return GameDataBaseManager::getInstance(); }
    // Another row in the tables of items, as if it had been designed so.
    static void design(const std::string& sql)
    {
        EXPECT_GT(data().execDML(sql), 0) << sql;
        data().initAllEquipInfo_local();
    }
};
