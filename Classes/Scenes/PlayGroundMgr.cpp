#include "Classes/Scenes/PlayGroundMgr.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Nodes.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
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

std::string PlayGroundMgr::getInGamePlayGroundCsbName()
{
    switch (Global::In().m_gameMode) {
    case GameMode::training:
        return court("Training");
    case GameMode::tournament:
        return court(Global::In().m_tournamentRound > lastSmallTournamentRound ? "WorldCup"
                                                                               : "Tournament");
    case GameMode::worldCup:
        return court("WorldCup");
    case GameMode::levelActivity:
        return court("NewYear");
    default:
        return getPlayGroundCsbNameByIndex(getPlayGroundIndex());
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
        return "MenuBg/MenuBg" + std::to_string(getPlayGroundIndex()) + ".png";
    }
}

void PlayGroundMgr::dressForCup(engine::Node* hall)
{
    const Global& global = Global::In();
    const auto number = [](const char* key, int last) {
        return std::to_string(
            std::clamp(UserDefaultNetDataCenter::getDataForKey(key).asInt(), 0, last));
    };
    std::string pictures;
    if (global.m_gameMode == GameMode::tournament)
        pictures = "GameBg/ArenaCup-" + number("currentDifficulty", 5);
    else if (global.m_gameMode == GameMode::worldCup)
        pictures = "GameBg/ArenaRegion-" + number("curWorldCupStage", 3);
    else
        return;
    nodeNamed<engine::Sprite>(hall, "front")->setPicture(pictures + "-Front.png");
    if (global.m_gameMode == GameMode::worldCup ||
        global.m_tournamentRound <= lastSmallTournamentRound)
        nodeNamed<engine::Sprite>(hall, "back")->setPicture(pictures + "-Back.png");
}
