#include "Classes/Scenes/PlayGroundMgr.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"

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

std::string arena()
{
    return std::to_string(std::clamp(rankLevel(), 1, arenas));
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

std::string PlayGroundMgr::getPlayGroundFrameNameByIndex(int index)
{
    return "Backgroundsicon-" + std::to_string(index) + ".png";
}

std::string PlayGroundMgr::getPlayGroundFrameName()
{
    return getPlayGroundFrameNameByIndex(std::clamp(rankLevel(), 1, arenas));
}

std::string PlayGroundMgr::getLastRankLevelPlayGroundFrameName()
{
    return getPlayGroundFrameNameByIndex(std::clamp(rankLevel(), 2, arenas + 1) - 1);
}

std::string PlayGroundMgr::getInGamePlayGroundCsbName()
{
    const auto file = [](const std::string& name) { return "GameBg/GameBgNode" + name + ".csb"; };
    switch (Global::In().m_gameMode) {
    case GameMode::training:
        return file("Training");
    case GameMode::tournament:
        return file(Global::In().m_tournamentRound > lastSmallTournamentRound ? "WorldCup"
                                                                              : "Tournament");
    case GameMode::worldCup:
        return file("WorldCup");
    case GameMode::levelActivity:
        return file("NewYear");
    default:
        return file(arena());
    }
}

std::string PlayGroundMgr::getPrepareAndSummaryPlayGroundFileName()
{
    switch (Global::In().m_gameMode) {
    case GameMode::worldCup:
        return "MenuBg/MenuBgWorldCup.png";
    case GameMode::levelActivity:
        return "MenuBg/new-year-Arena-ready.png";
    default:
        return "MenuBg/MenuBg" + arena() + ".png";
    }
}
