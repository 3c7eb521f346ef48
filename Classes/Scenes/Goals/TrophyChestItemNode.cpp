#include "Classes/Scenes/Goals/TrophyChestItemNode.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

namespace {

const char *const itemFile = "achivement/TrophyChestItemNode.csb",
                  *const listFile = "achivement/TrophyChestDetailsLayer.csb",
                  *const cellFile = "achivement/TrophyChestDetailsCellNode.csb";
constexpr int collectText = 104, allCollectedText = 533;
constexpr int detailsZ = 99, restingFrame = 55;
constexpr float chestSize = 0.42f, full = 100, barSeconds = 0.25f;
constexpr Size cellSize = {130, 200};

bool isReady(const StaticTrophyChest& step)
{
    return TrophyDataManager::getInstance().getTotalScore() >= step.targetScore &&
           !TrophyDataManager::isStaticTrophyChestCollected(step.ID);
}

void reportOpened(int chestId)
{
    constexpr int event = 132, chestParameter = 151;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        event, aboutPlayer({{chestParameter, std::to_string(chestId)}}), 0);
}

Widget* makeCell(const StaticTrophyChest& step)
{
    Panel* cell = Panel::create();
    cell->setContentSize(cellSize);
    Node* looks = loadScene(cellFile);
    if (!looks)
        return cell;
    cell->addChild(looks);
    const bool collected = TrophyDataManager::isStaticTrophyChestCollected(step.ID);
    nodeNamed<Sprite>(looks, "SpriteChest")
        ->setPicture(OpenChestDataManager::getChestFileName(step.chestId));
    nodeNamed<Text>(looks, "TextScore")->setString(std::to_string(step.targetScore));
    nodeNamed(looks, "TextScore")->setVisible(!collected);
    nodeNamed(looks, "SpriteScore")->setVisible(!collected);
    nodeNamed(looks, "SpriteFinished")->setVisible(collected);
    return cell;
}

} // namespace

bool TrophyChestItemNode::init()
{
    if (!Node::init())
        return false;
    initRootNode(itemFile);
    auto* open = nodeNamed<Button>(m_rootNode, "RightBtn");
    enableButtonScaleAct(open, 0.1f);
    open->addClickListener([this](Ref*) { openChest(); });
    nodeNamed<Button>(m_rootNode, "BgButton")->addClickListener([](Ref*) {
        SoundUtils::playSfx_whoosh();
        if (Scene* scene = Director::get().getRunningScene())
            scene->addChild(TrophyChestDetailsLayer::create(), detailsZ);
    });
    nodeNamed<LoadingBar>(m_rootNode, "PointsProgressBar")->setPercent(0);
    refreshUI();
    return true;
}

void TrophyChestItemNode::refreshUI()
{
    const TrophyDataManager& trophies = TrophyDataManager::getInstance();
    const StaticTrophyChest* step = trophies.getCurrentShouldShowTrophyChest();
    setVisible(step);
    if (!step)
        return;
    const int score = trophies.getTotalScore();
    const bool allCollected = TrophyDataManager::isStaticTrophyChestCollected(step->ID);
    const bool ready = isReady(*step);

    auto* bar = nodeNamed<LoadingBar>(m_rootNode, "PointsProgressBar");
    const float percent =
        score < step->targetScore ? full * float(score) / float(step->targetScore) : full;
    bar->stopAllActions();
    bar->runAction(tween(barSeconds, bar->getPercent(), percent,
                         [bar](float shown) { bar->setPercent(shown); }));
    nodeNamed<Text>(m_rootNode, "ProgressText")
        ->setString(std::to_string(score) + "/" + std::to_string(step->targetScore));
    nodeNamed<Text>(m_rootNode, "ScoreText")->setString(std::to_string(step->targetScore));
    setTextWithLanguage(nodeNamed<Text>(m_rootNode, "RightBtnText"),
                        allCollected ? allCollectedText : collectText);
    nodeNamed<Button>(m_rootNode, "RightBtn")->setEnabled(ready && !opening);
    showChest(step->chestId, ready);
}

void TrophyChestItemNode::showChest(int chestId, bool ready)
{
    const std::string wanted = OpenChestDataManager::getChestCsbFilePath(chestId);
    if (wanted != chestScene) {
        chestScene = wanted;
        if (chest)
            chest->removeFromParent();
        chest = LoadEffect::create(wanted);
        if (!chest)
            return;
        chest->setScale(chestSize);
        nodeNamed(m_rootNode, "chestPlace")->addChild(chest);
    }
    if (!chest)
        return;
    if (ready)
        chest->playLoop("Ready_Loop");
    else
        chest->stopAt(restingFrame);
}

Vec2 TrophyChestItemNode::getScoreSprite_worldPos()
{
    return nodeNamed(m_rootNode, "ScoreSprite")->convertToWorldSpaceAR({});
}

// The chest and the note that it was collected leave together: never one without the other.
void TrophyChestItemNode::openChest()
{
    const StaticTrophyChest* step =
        TrophyDataManager::getInstance().getCurrentShouldShowTrophyChest();
    const char* const batch = "CollectTrophyChest";
    if (!step || !isReady(*step) || opening || WWebSocketUtils::isWaitingFor(batch))
        return;
    SoundUtils::playSfx_levelUp();
    opening = true;
    nodeNamed<Button>(m_rootNode, "RightBtn")->setEnabled(false);
    const int chestId = step->chestId;
    WWebSocketUtils::sendTogether(
        batch + std::to_string(chestId),
        [&] {
            UserDefaultNetDataCenter::setDataForKey("TrophyChest_CollectedID", Value(step->ID), {});
            CommonUtils::popUpLayerChestOpeningAndDistributeAwards_network(
                chestId,
                whileAlive(this,
                           [](TrophyChestItemNode& item) {
                               if (item.chestClosed)
                                   item.chestClosed();
                           }),
                {}, true);
        },
        keepThenShow(
            this,
            [chestId](bool success) {
                if (success)
                    reportOpened(chestId);
            },
            [](TrophyChestItemNode& item, bool) {
                item.opening = false;
                item.refreshUI();
            }));
}

bool TrophyChestDetailsLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode(listFile, true);
    playTimeline(getRootNode(), listFile, "ON");
    backKey.push(Global::In().m_keyBackControl.get(), "PopUpConfirmGetBindRewards",
                 [this] { removeFromParent(); });
    onTap("CloseBtn", [this] { removeFromParent(); });

    auto* list = nodeNamed<ListView>(getRootNode(), "ListView");
    for (const StaticTrophyChest& step :
         TrophyDataManager::getInstance().getStaticTrophyChestVector())
        list->pushBackCustomItem(makeCell(step));
    list->doLayout();
    // A look at the best ones first
    constexpr float secondsForAChest = 0.04f, secondsToAnEnd = 0.5f;
    list->jumpToRight();
    list->scrollToPercent({0, 0}, secondsForAChest * float(list->getItems().size()));
    onTap("ButtonLeft", [list] { list->scrollToPercent({0, 0}, secondsToAnEnd); });
    onTap("ButtonRight", [list] { list->scrollToPercent({100, 0}, secondsToAnEnd); });
    return true;
}
