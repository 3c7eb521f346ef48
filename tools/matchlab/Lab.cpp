#include "tools/matchlab/Lab.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/Match/MatchStart.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "tools/matchlab/Walker.h"

Lab::Lab()
{
    engine::Files& files = engine::files();
    files.reset();
    files.setPackageRoot(PACKAGE_DIR);
    files.setSearchPaths({"ResourcesV300"});
    files.setWritableFolder(folder.path);
    const std::string database = folder.path + "razoruvor.ur";
    files.copy(files.fullPath("razoruvor.ur"), database);
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    data.openDataBaseWithFullPath(database);
    data.initUserInfo_local();
    data.initLevelInfo();
    data.initAllEquipInfo_local();
    data.initSkillInfo();
    JsonConfig::initParams();
    Global::In().initData();
    Global::In().preHandelGameCoinfig();
    player.initData();
}

Lab::~Lab()
{
    Global::destroyInstance();
    GameDataBaseManager::releaseInstance();
    GameDbMgrNetVersus::destroyInstance();
    engine::closePreferences();
}

const MatchSimulation::Assets& Lab::getAssets(int playerLevel)
{
    auto& found = assets[playerLevel];
    if (!found) {
        GameDataBaseManager::getInstance().getUserInfoPtr_forNetwork()->Level = playerLevel;
        Global::In().loadHitAreaConfig();
        found = loadMatchAssets();
    }
    return *found;
}

Participant Lab::getOpponent(int ID)
{
    CharacterData opponent;
    opponent.initAIData(ID, 0);
    return opponent.getParticipant();
}

MatchSetup Lab::getSetup(const Participant& left, const Participant& right, int rank)
{
    const RankAIRange& format = JsonConfig::rankDatas.at(rank - 1);
    MatchSetup setup;
    setup.sets = format.totalSets;
    setup.points = format.totalScore;
    setup.isRanked = true;
    setup.rankLevel = rank;
    setup.left = left;
    setup.right = right;
    return setup;
}

Tally Lab::play(const Participant& left, const Participant& right, int rank, int playerLevel,
                int matches, int walkerReacts)
{
    Tally tally;
    MatchSetup setup = getSetup(left, right, rank);
    for (int i = 0; i < matches; ++i) {
        setup.seed = 1000 + i;
        MatchSimulation match(setup, getAssets(playerLevel), tally);
        match.startGame();
        Walker walker(match, walkerReacts);
        for (; !match.isDecided(); ++tally.frames) {
            if (!left.isComputer)
                walker.play();
            match.step();
        }
    }
    return tally;
}
