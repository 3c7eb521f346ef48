#include "Classes/Match/MatchModes.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Career/TournamentCareer.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/GameConfig.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/GameModeAni.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Tournament/TournamentLayer.h"
#include "Classes/Scenes/WorldCup/WorldCupLayer.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace {

using Opponents = PreLoadAIWithPhysicalEnergy;
using Stamina = PhysicalPowerAnalyticsUtil;

int serverNumber(const char* key)
{
    return UserDefaultNetDataCenter::getDataForKey(key).asInt();
}

// Opponents

void chosenBefore() {}

int playersPoints()
{
    const auto& player = Global::In().m_player;
    return player ? player->rankPoints : 0;
}

int pointsOfPlayersLevel(float draw)
{
    const int level = getRankLvl(playersPoints());
    const int levels = static_cast<int>(JsonConfig::rankDatas.size());
    const int lowest = getLvlRank(level);
    const int next = getLvlRank(std::min(level + 1, std::max(levels, 1)));
    return static_cast<int>(static_cast<float>(lowest) + draw * static_cast<float>(next - lowest));
}

// By turns a stronger one and a weaker one; for a promotion, one of the next level.
int pointsNearPlayers(float draw)
{
    if (Global::In().m_isPlayOff)
        return getLvlRank(getRankLvl(playersPoints()) + 1);
    const float points = static_cast<float>(playersPoints());
    if (serverNumber("totalMatchV3X") % 2 == 0)
        return static_cast<int>(points + draw * 100);
    return static_cast<int>(points - draw * std::min(points, 150.0f));
}

// The tournament's draw has shown them already.
int pointsOfEntrant(float draw)
{
    const PlayerInfo* entrant = TournamentCareer::getNextOpponent();
    return entrant ? entrant->rankPoints : pointsOfPlayersLevel(draw);
}

// Formats

MatchFormat fullFormat()
{
    return {3, totalRounds};
}

MatchFormat rankedFormat()
{
    const auto& ranks = JsonConfig::rankDatas;
    const auto& player = Global::In().m_player;
    if (ranks.empty() || !player)
        return fullFormat();
    const RankAIRange& rank =
        ranks[std::size_t(std::clamp(player->getRankLvl(), 1, int(ranks.size())) - 1)];
    return {rank.totalSets, rank.totalScore};
}

// Ends

bool always()
{
    return true;
}

bool never()
{
    return false;
}

void endAsGivenUp(GameLayer& match)
{
    match.delayShowGameOver(false, true);
}

void toMainMenu()
{
    Loading::fadeTo(Layers::mainMenu);
}

void toOfflineMenu()
{
    Loading::fadeTo(Layers::offlineMenu);
}

void toMenu()
{
    Loading::fadeTo(Global::In().isOffLineMode() ? Layers::offlineMenu : Layers::mainMenu);
}

void toSeasonsMap()
{
    Loading::fadeTo(Layers::levelActivity);
}

void toWorldCup()
{
    constexpr float fade = 0.5f;
    engine::Director::get().replaceScene(createScene(WorldCupLayer::create()), fade);
}

void breakOff(GameLayer&)
{
    if (!Global::In().isOffLineMode())
        ADSdk::getInstance().failedLevel(getMatchMode().name);
    toMenu();
}

// Rewards

float fullCoins()
{
    return 1;
}

template <std::size_t count> float pick(const std::array<float, count>& table, int index)
{
    return index >= 0 && index < static_cast<int>(count) ? table[std::size_t(index)] : 1;
}

float coinsOfDifficulty()
{
    return pick(TournamentCareer::coinFactors, serverNumber("currentDifficulty"));
}

float coinsOfStage()
{
    return pick(std::array{0.6f, 0.8f, 1.0f, 1.2f}, serverNumber("curWorldCupStage"));
}

// The rows

const MatchMode training = {
    .name = "tutorial",
    .isForRank = false,
    .isPractice = true,
    .chooseOpponent = chosenBefore,
    .drawRankPoints = pointsOfPlayersLevel,
    .opponentRequest = [] { return "getAIData"; },
    .stamina = std::nullopt,
    .meet = &GameModeAni::initLocalNetGame,
    .hasSkills = true,
    .scene = Layers::match,
    .arena = PlayGroundMgr::getTrainingArena,
    .format = fullFormat,
    .hasEqualReach = false,
    .offersRetry = never,
    .end = &MatchEnd::gameOverTutorialMatch,
    .giveUp = breakOff,
    .goBack = toMenu,
    .coinFactor = fullCoins,
    .experienceFactor = 1,
};

const MatchMode ranked = {
    .name = "match",
    .isForRank = true,
    .isPractice = false,
    .chooseOpponent = Opponents::chooseRankedOpponent,
    .drawRankPoints = pointsNearPlayers,
    .opponentRequest =
        [] { return Global::In().m_isPlayOff ? "getAIDataPlayOff" : "getAIDatamatch"; },
    .stamina = Stamina::match,
    .meet = &GameModeAni::meetRanked,
    .hasSkills = true,
    .scene = Layers::match,
    .arena = PlayGroundMgr::getRankArena,
    .format = rankedFormat,
    .hasEqualReach = false,
    .offersRetry = always,
    .end = &MatchEnd::gameOverMatch,
    .giveUp = endAsGivenUp,
    .goBack = toMainMenu,
    .coinFactor = fullCoins,
    .experienceFactor = 1,
};

// Two phones. Its scene has its own rules, and no pause.
const MatchMode localNet = {
    .name = "localNet",
    .isForRank = false,
    .isPractice = false,
    .chooseOpponent = chosenBefore,
    .drawRankPoints = pointsOfPlayersLevel,
    .opponentRequest = [] { return "getAIData"; },
    .stamina = std::nullopt,
    .meet = &GameModeAni::meetPhone,
    .hasSkills = false,
    .scene = Layers::versus,
    .arena = PlayGroundMgr::getVersusArena,
    .format = fullFormat,
    .hasEqualReach = true,
    .offersRetry = never,
    .end = &MatchEnd::gameOverLocalNet,
    .giveUp = breakOff,
    .goBack = toMenu,
    .coinFactor = fullCoins,
    .experienceFactor = 0.5f,
};

const MatchMode tournament = {
    .name = "tournament",
    .isForRank = false,
    .isPractice = false,
    .chooseOpponent = Opponents::chooseTournamentOpponent,
    .drawRankPoints = pointsOfEntrant,
    .opponentRequest = [] { return "getAIDatatournament"; },
    .stamina = Stamina::tournament,
    .meet = &GameModeAni::initLocalNetGame,
    .hasSkills = true,
    .scene = Layers::match,
    .arena = PlayGroundMgr::getTournamentArena,
    .format =
        [] {
            return tournamentFormat(serverNumber("currentDifficulty"),
                                    Global::In().m_tournamentRound);
        },
    .hasEqualReach = false,
    .offersRetry = always,
    .end = &MatchEnd::gameOverTournament,
    .giveUp = endAsGivenUp,
    .goBack = TournamentLayer::fadeTo,
    .coinFactor = coinsOfDifficulty,
    .experienceFactor = 1,
};

const MatchMode worldCup = {
    .name = "",
    .isForRank = false,
    .isPractice = false,
    .chooseOpponent = Opponents::chooseWorldCupOpponent,
    .drawRankPoints = pointsOfPlayersLevel,
    .opponentRequest = [] { return "getAIDataworldcup"; },
    .stamina = Stamina::worldCup,
    .meet = &GameModeAni::meetInWorldCup,
    .hasSkills = true,
    .scene = Layers::match,
    .arena = PlayGroundMgr::getWorldCupArena,
    .format = [] { return worldCupFormat(serverNumber("curWorldCupStage"), totalRounds); },
    .hasEqualReach = false,
    .offersRetry = always,
    .end = &MatchEnd::gameOverWorldCup,
    .giveUp = endAsGivenUp,
    .goBack = toWorldCup,
    .coinFactor = coinsOfStage,
    .experienceFactor = 1,
};

// The season. Its map has chosen the opponent and taken its own stamina; a level pays by itself.
const MatchMode levelActivity = {
    .name = "",
    .isForRank = false,
    .isPractice = false,
    .chooseOpponent = chosenBefore,
    .drawRankPoints = pointsOfPlayersLevel,
    .opponentRequest = [] { return "getAIData"; },
    .stamina = std::nullopt,
    .meet = &GameModeAni::meetInSeason,
    .hasSkills = true,
    .scene = Layers::match,
    .arena = PlayGroundMgr::getSeasonArena,
    .format =
        [] {
            return levelActivityFormat(
                LevelActivityDataManager::getInstance().getCurrentLevelIndex(), totalRounds);
        },
    .hasEqualReach = false,
    .offersRetry = never,
    .end = &MatchEnd::gameOverChristmas,
    .giveUp =
        [](GameLayer& match) {
            // What is won already counts.
            if (!match.getMatch()->isDecided())
                toSeasonsMap();
        },
    .goBack = toSeasonsMap,
    .coinFactor = [] { return 0.0f; },
    .experienceFactor = 1,
};

const MatchMode offline = {
    .name = "",
    .isForRank = false,
    .isPractice = false,
    .chooseOpponent = Opponents::chooseOfflineOpponent,
    .drawRankPoints = pointsOfPlayersLevel,
    .opponentRequest = [] { return "getAIDataoffline_match"; },
    .stamina = std::nullopt,
    .meet = &GameModeAni::initMatch,
    .hasSkills = true,
    .scene = Layers::match,
    .arena = PlayGroundMgr::getRankArena,
    .format =
        [] {
            return MatchFormat{3, 5};
        },
    .hasEqualReach = false,
    .offersRetry = [] { return ADSdk::getInstance().hasVideo("failed"); },
    .end = &MatchEnd::gameOverOffLineMatch,
    .giveUp = endAsGivenUp,
    .goBack = toOfflineMenu,
    .coinFactor = fullCoins,
    .experienceFactor = 1,
};

} // namespace

const MatchMode& getMatchMode(GameMode mode)
{
    // Without a default: the compiler tells who has no row.
    switch (mode) {
    case GameMode::training:
        return training;
    case GameMode::ranked:
        return ranked;
    case GameMode::localNet:
        return localNet;
    case GameMode::tournament:
        return tournament;
    case GameMode::worldCup:
        return worldCup;
    case GameMode::levelActivity:
        return levelActivity;
    case GameMode::offline:
        return offline;
    }
    std::abort();
}

const MatchMode& getMatchMode()
{
    return getMatchMode(Global::In().m_gameMode);
}

int drawOpponentRank()
{
    return getMatchMode().drawRankPoints(RandomCenter::In().getRandO_1(0));
}

std::string getModeString(GameMode mode)
{
    return getMatchMode(mode).name;
}
