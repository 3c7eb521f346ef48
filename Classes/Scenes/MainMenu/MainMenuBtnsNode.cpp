#include "Classes/Scenes/MainMenu/MainMenuBtnsNode.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr int opensText = 424;
constexpr int bubble = 3;
} // namespace

void MainMenuBtnsNode::initAfterLoadFromCsb()
{
    using Open = SystemOpenConditionMgr;
    playTimeline(nodeNamed(this, "matchGlow"), "Zuzezorad5Node/MatchGlow.csb", "Loop", true);
    onTap("matchBtn", 0.05f, [this] { answer(onMatch); });
    bindMode("versusPanel", "versusBtn", Open::isOpened_LocalNetVersusSystem(),
             Open::getOpenUserLevel_LocalNetVersusSystem(), [this] { answer(onVersus); });
    bindMode("gameLobbyPanel", "gameLobbyBtn", Open::isOpened_TournamentSystem(),
             Open::getOpenUserLevel_TournamentSystem(), [this] { answer(onGameLobby); });
    localizeText(nodeNamed<Text>(nodeNamed(this, "versusBtn"), "Text"), "1V1", 30);

    const bool any = Open::isOpened_LocalNetVersusSystem() || Open::isOpened_TournamentSystem();
    nodeNamed(this, "versusPanel")->setVisible(any);
    nodeNamed(this, "gameLobbyPanel")->setVisible(any);
    if (Tips* news = LevelActivityUtils::getLevelActivityOpenTips()) {
        // Small, and off the column of icons at the right: the words farther than their tail.
        constexpr float scale = 0.75f, aside = 44, wordsAside = 70;
        putAbove(nodeNamed(this, "gameLobbyPanel"), news);
        news->setScale(scale);
        news->setPositionX(news->getPosition().x - aside);
        for (const char* part : {"frame", "TipsText"})
            nodeNamed(news, part)->setPositionX(-wordsAside);
    }
}

void MainMenuBtnsNode::bindMode(const std::string& panel, const std::string& button, bool open,
                                int level, const Callback& clicked)
{
    onTap(button, 0.05f, [this, panel, open, level, clicked] {
        if (open)
            clicked();
        else
            showLocked(nodeNamed(this, panel), level);
    });
}

void MainMenuBtnsNode::putAbove(Node* panel, Tips* tips)
{
    if (!tips->getParent())
        nodeNamed(this, "MainMenuBtnsPanel")->addChild(tips, 1);
    const Rect box = panel->getBoundingBox();
    tips->setPosition(box.x + box.width / 2, box.y + box.height);
}

void MainMenuBtnsNode::showLocked(Node* panel, int level)
{
    if (!lockedTips)
        lockedTips = Tips::create();
    putAbove(panel, lockedTips);
    lockedTips->setTipsWithAutoClose(
        bubble, "LV" + getNumString(level) + " " + getStringWithId(opensText), 3, false);
}
