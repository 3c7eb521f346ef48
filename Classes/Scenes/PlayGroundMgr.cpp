#include "Classes/Scenes/PlayGroundMgr.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Events/ActivitiesManager.h"
#include "engine/render/Sprite.h"

#include <algorithm>

namespace {

constexpr int arenas = 10;
// From the quarter-finals on a tournament is played in the great hall.
constexpr int lastSmallTournamentRound = 2;

int rankLevel()
{
    const auto& player = Global::In().m_player;
    return player ? player->getRankLvl() : 1;
}

std::string serverNumber(const char* key, int last)
{
    return std::to_string(
        std::clamp(UserDefaultNetDataCenter::getDataForKey(key).asInt(), 0, last));
}

std::string court(const std::string& name)
{
    return "GameBg/GameBgNode" + name + ".csb";
}

} // namespace

int PlayGroundMgr::getTotalCountOfPlayGround()
{
    return arenas;
}

bool PlayGroundMgr::isRankLevelLargerThanTotalCountOfPlayGround()
{
    return rankLevel() > arenas;
}

int PlayGroundMgr::getPlayGroundIndex()
{
    return std::clamp(rankLevel(), 1, arenas);
}

int PlayGroundMgr::getLastRankLevelPlayGroundIndex()
{
    return std::clamp(rankLevel(), 2, arenas + 1) - 1;
}

std::string PlayGroundMgr::getPlayGroundFrameNameByIndex(int index)
{
    return "Backgroundsicon-" + std::to_string(index) + ".png";
}

std::string PlayGroundMgr::getPlayGroundFrameName()
{
    return getPlayGroundFrameNameByIndex(getPlayGroundIndex());
}

std::string PlayGroundMgr::getLastRankLevelPlayGroundFrameName()
{
    return getPlayGroundFrameNameByIndex(getLastRankLevelPlayGroundIndex());
}

std::string PlayGroundMgr::getPlayGroundCsbNameByIndex(int index)
{
    return court(std::to_string(index));
}

// Arenas of the modes

namespace {
Arena arenaOfRank()
{
    const std::string index = std::to_string(PlayGroundMgr::getPlayGroundIndex());
    return {.court = index, .lineUp = "MenuBg" + index + ".png"};
}
} // namespace

Arena PlayGroundMgr::getRankArena()
{
    Arena arena = arenaOfRank();
    const ActivitiesBase& festival = ActivitiesManager::getCurrent();
    if (festival.matchHall.empty())
        return arena;
    arena.lineUp = "MenuBg" + festival.matchHall + ".png";
    arena.front = "Arena" + festival.matchHall + "-Front.png";
    arena.back = "Arena" + festival.matchHall + "-Back.png";
    arena.animation = festival.matchAnimation;
    return arena;
}

Arena PlayGroundMgr::getTrainingArena()
{
    Arena arena = arenaOfRank();
    arena.court = "Training";
    return arena;
}

// The same for both players, whatever their ranks
Arena PlayGroundMgr::getVersusArena()
{
    return {.court = "3", .lineUp = "MenuBg3.png"};
}

Arena PlayGroundMgr::getTournamentArena()
{
    const bool isSmall = Global::In().m_tournamentRound <= lastSmallTournamentRound;
    const std::string cup = "ArenaCup-" + serverNumber("currentDifficulty", 5);
    Arena arena = arenaOfRank();
    arena.court = isSmall ? "Tournament" : "WorldCup";
    arena.front = cup + "-Front.png";
    if (isSmall)
        arena.back = cup + "-Back.png";
    return arena;
}

Arena PlayGroundMgr::getWorldCupArena()
{
    const std::string region = "ArenaRegion-" + serverNumber("curWorldCupStage", 3);
    return {.court = "WorldCup",
            .lineUp = "MenuBgWorldCup.png",
            .front = region + "-Front.png",
            .back = region + "-Back.png",
            .hasFlag = true};
}

Arena PlayGroundMgr::getSeasonArena()
{
    return {.court = "NewYear", .lineUp = "new-year-Arena-ready.png"};
}

std::string PlayGroundMgr::getInGamePlayGroundCsbName()
{
    return court(getMatchMode().arena().court);
}

std::string PlayGroundMgr::getPrepareAndSummaryPlayGroundFileName()
{
    return "MenuBg/" + getMatchMode().arena().lineUp;
}

void PlayGroundMgr::dress(engine::Node* hall)
{
    const Arena arena = getMatchMode().arena();
    if (!arena.front.empty())
        nodeNamed<engine::Sprite>(hall, "front")->setPicture("GameBg/" + arena.front);
    if (!arena.back.empty())
        nodeNamed<engine::Sprite>(hall, "back")->setPicture("GameBg/" + arena.back);
    // Behind the crowd, which comes later
    if (LoadEffect* moving =
            arena.animation.empty() ? nullptr : LoadEffect::create(arena.animation)) {
        nodeNamed(hall, "crowd")->addChild(moving);
        moving->playLoop("Loop");
    }
}
