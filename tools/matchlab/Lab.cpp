#include "tools/matchlab/Lab.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Career/OfflineStrength.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDbMgrNetVersus.h"
#include "Classes/Match/MatchStart.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <cstdlib>
#include <limits>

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
    player.emplace().initData();
    setLuck(0);
}

void Lab::setLuck(int seed)
{
    RandomCenter::In().clearEvent(seed);
    RandomCenter::In().setInitialedIndex(std::numeric_limits<int>::max());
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
    return getOpponent(ID, ID);
}

Participant Lab::getOpponent(int ID, int dress)
{
    CharacterData opponent;
    opponent.initAIData(ID, 0);
    opponent.initAIDress(dress);
    return opponent.getParticipant();
}

Participant Lab::ofStrength(int strength)
{
    return getOpponent(OfflineStrength::opponentOf(strength));
}

Participant Lab::withSkill(Participant computer, int skill)
{
    if (skill < 0) {
        computer.energyGood = computer.energyPerfect = computer.energyBad = 0;
        return computer;
    }
    Skill used;
    used.init(skill);
    computer.skill = used.getSkillType();
    computer.skillSeconds = used.getSkillValue();
    return computer;
}

Participant Lab::getFirstOpponent()
{
    return getOpponent(CaculateTools::getAIWithRank(0));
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

MatchSetup Lab::getCupSetup(MatchFormat format, const Participant& opponent) const
{
    MatchSetup setup;
    setup.sets = format.sets;
    setup.points = format.points;
    setup.rankLevel = 5;
    setup.left = getPlayer();
    setup.right = opponent;
    return setup;
}

Tally Lab::play(const Participant& left, const Participant& right, int rank, int playerLevel,
                int matches, const Hand& hand)
{
    Tally tally;
    MatchSetup setup = getSetup(left, right, rank);
    for (int i = 0; i < matches; ++i) {
        setup.seed = 1000 + i;
        play(setup, playerLevel, hand, tally);
    }
    return tally;
}

void Lab::play(const MatchSetup& setup, int playerLevel, const Hand& hand, Tally& tally)
{
    MatchSimulation match(setup, getAssets(playerLevel), tally);
    match.startGame();
    Walker walker(match, hand);
    for (; !match.isDecided(); ++tally.frames) {
        if (!setup.left.isComputer)
            walker.play();
        match.step();
    }
}

void Lab::playOffline(const Hand& hand, const Participant& opponent, int seed, Tally& tally)
{
    MatchSetup setup;
    setup.points = 5;
    setup.rankLevel = 1;
    setup.left = getPlayer();
    setup.right = opponent;
    setup.seed = seed;
    play(setup, 1, hand, tally);
}

std::vector<int> Lab::winsOffline(const Hand& hand, int tens, int seed)
{
    Global::In().m_gameMode = GameMode::offline;
    engine::preferences().setInt(OfflineStrength::key, OfflineStrength::newcomer);
    std::vector<int> wins;
    for (int i = 0; i < 10 * tens; ++i) {
        if (i % 10 == 0)
            wins.push_back(0);
        PreLoadAIWithPhysicalEnergy::preGetAIId();
        CharacterData& opponent = *Global::In().m_opponent;
        opponent.initLocalAIData();
        Tally tally;
        playOffline(hand, opponent.getParticipant(), 1000 * seed + i, tally);
        wins.back() += tally.leftWins;
        const int strength = engine::preferences().getInt(OfflineStrength::key);
        engine::preferences().setInt(
            OfflineStrength::key,
            OfflineStrength::afterMatch(strength, tally.leftSets, tally.rightSets, false));
    }
    return wins;
}

std::vector<Lab::Ranked> Lab::playRanked(const Practice& practice, int matches, int seed,
                                         const Gear& gear)
{
    setLuck(seed);
    Global& global = Global::In();
    engine::Preferences& local = engine::preferences();
    global.m_gameMode = GameMode::ranked;
    global.m_player = std::make_shared<CharacterData>(*player);
    int& points = global.m_player->rankPoints;
    points = 0;
    local.setInt("continueWinV3X", 0);
    local.setInt("continueLoseV3X", 0);
    constexpr int fewPointsASet = 2;
    int level = 1, experience = 0;
    std::vector<Ranked> career;
    for (int i = 0; i < matches; ++i) {
        const int rank = global.m_player->getRankLvl();
        const int wins = local.getInt("continueWinV3X");
        const int gain = CaculateTools::caculateRank(true, wins + 1, false);
        global.m_isPlayOff = getRankLvl(points + gain) > rank;
        PreLoadAIWithPhysicalEnergy::preGetAIId();
        global.m_opponent->initLocalAIData();
        MatchSetup setup =
            getSetup(gear ? gear(i) : getPlayer(), global.m_opponent->getParticipant(), rank);
        setup.isPlayOff = global.m_isPlayOff;
        setup.opponentBoost = global.m_aiLevelOverflow;
        setup.rankedLossesInARow = local.getInt("continueLoseV3X");
        setup.seed = 1000 * seed + i;
        Tally tally;
        play(setup, level, practice(i), tally);

        const bool won = tally.leftWins;
        points = std::max(0, points + (won ? gain : CaculateTools::caculateRank(false, 0, false)));
        local.setInt("continueWinV3X", won && !setup.isPlayOff ? std::min(wins, 10) + 1 : 0);
        local.setInt("continueLoseV3X", won ? 0 : setup.rankedLossesInARow + 1);
        const LevelBaseInfo info = GameDataBaseManager::getInstance().getLevelBaseInfo(level);
        experience += static_cast<int>(info.Factor * (won ? 20 : 10));
        if (experience >= info.UpgradeExp) {
            experience -= info.UpgradeExp;
            ++level;
        }
        const int sets = tally.leftSets + tally.rightSets;
        const bool close =
            (setup.sets > 1 && sets == setup.sets) || std::abs(tally.lead) <= fewPointsASet * sets;
        career.push_back({won, close, rank, setup.isPlayOff, points});
    }
    return career;
}
