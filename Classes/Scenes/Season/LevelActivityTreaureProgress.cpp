#include "Classes/Scenes/Season/LevelActivityTreaureProgress.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/ChestInfoModel.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float distance = 86, tipsSeconds = 3;
constexpr int progressText = 623, openedText = 3564, tipsKind = 6, tipsZ = 99;
constexpr const char* batch = "LevelActivityTreaureHolder_mainButton";

} // namespace

bool LevelActivityTreaureHolder::init(const SeasonTreasure& shown,
                                      const std::function<void()>& tapped)
{
    treasure = shown;
    initRootNode("ANIMATIONS/T/LevelActivityTreaureHolder.csb");
    nodeNamed<Text>(this, "IndexText")->setString(getNumString(treasure.UnlockLevel));
    auto* button = nodeNamed<Button>(this, "MainButton");
    enableButtonScaleAct(button, 0.05f);
    button->addClickListener([this, tapped](Ref*) {
        const Ptr<LevelActivityTreaureHolder> alive(this);
        SoundUtils::playSfx_commonButtonClicked();
        tapped();
    });
    chest = LoadEffect::create(ChestInfoModel::read(treasure.RewardID).getChestStyleCsbFilePath());
    if (chest)
        nodeNamed(this, "TreaurePosNode")->addChild(chest);
    refreshUI();
    return true;
}

Node* LevelActivityTreaureHolder::getTipsPlace()
{
    return nodeNamed(this, "TipsPosNode");
}

void LevelActivityTreaureHolder::refreshUI()
{
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    const SeasonLevel* level = season.getLevel(treasure.UnlockLevel);
    const bool isReached = level && level->FinishState != SeasonLevel::open;
    const bool isReady = season.isReady(treasure);
    nodeNamed(this, "OkSprite")->setVisible(isReached && !isReady);
    nodeNamed(this, "NoSprite")->setVisible(!isReached);
    nodeNamed(this, "VFX_Light")->setVisible(isReady);
    if (!chest)
        return;
    if (isReady)
        chest->playLoop("Ready_Loop");
    else
        chest->play(isReached ? "Open_Loop" : "Timer_Loop");
}

void LevelActivityTreaureProgress::initAfterLoadFromCsb()
{
    const auto& treasures = LevelActivityDataManager::getInstance().getTreasures();
    setVisible(!treasures.empty());
    for (const char* bar : {"FirstProgressBar", "PointsProgressBar"})
        nodeNamed(this, bar)->setColor(LevelActivityConfigDataMgr::getLevelActiviyModel()
                                           .levelActiviyUI.treatureProgressColor.toColor());
    Node* panel = nodeNamed(this, "ProgressPanel");
    for (const SeasonTreasure& treasure : treasures) {
        const std::size_t place = holders.size();
        auto* holder = LevelActivityTreaureHolder::create(
            treasure, [this, place] { holderTapped(*holders[place]); });
        holder->setPosition(float(place) * distance, panel->getContentSize().height / 2);
        panel->addChild(holder);
        holders.push_back(holder);
    }
    refreshUI();
}

void LevelActivityTreaureProgress::refreshUI()
{
    explained = 0; // it may say something else now
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    const int finished = season.getNewestFinishedLevelIndex();
    std::vector<int> unlockedBy;
    for (const SeasonTreasure& treasure : season.getTreasures())
        unlockedBy.push_back(treasure.UnlockLevel);
    nodeNamed<LoadingBar>(this, "PointsProgressBar")
        ->setPercent(season::treasureFill(unlockedBy, finished));
    // The way to the first treasure has a bar of its own.
    if (!unlockedBy.empty())
        nodeNamed<LoadingBar>(this, "FirstProgressBar")
            ->setPercent(100.0f * float(std::min(finished, unlockedBy[0])) / float(unlockedBy[0]));
    localizeText(nodeNamed<Text>(this, "WholeText"), getStringWithId(progressText));
    nodeNamed<Text>(this, "WholeNumber")
        ->setString(getNumString(finished) + "/" + std::to_string(season.getLevels().size()));
    for (LevelActivityTreaureHolder* holder : holders)
        holder->refreshUI();
}

void LevelActivityTreaureProgress::holderTapped(LevelActivityTreaureHolder& holder)
{
    const SeasonTreasure& treasure = holder.getTreasure();
    LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    if (!season.isReady(treasure)) {
        showTips(holder);
        return;
    }
    if (WWebSocketUtils::isWaitingFor(batch))
        return;
    WWebSocketUtils::sendTogether(
        batch,
        [&] {
            season.getTreasure_network(treasure.UnlockLevel, {});
            CommonUtils::popUpLayerChestOpeningAndDistributeAwards_network(treasure.RewardID, {},
                                                                           {}, false);
        },
        whileAlive(this, [](LevelActivityTreaureProgress& bar, bool) { bar.refreshUI(); }));
}

void LevelActivityTreaureProgress::showTips(LevelActivityTreaureHolder& holder)
{
    const SeasonTreasure& treasure = holder.getTreasure();
    if (tips && explained == treasure.ID) {
        tips->open();
        return;
    }
    if (tips)
        tips->removeFromParent();
    explained = treasure.ID;
    const SeasonLevel* level =
        LevelActivityDataManager::getInstance().getLevel(treasure.UnlockLevel);
    if (level && level->FinishState != SeasonLevel::open) {
        tips = Tips::create();
        tips->setTipsWithAutoClose(tipsKind, openedText, tipsSeconds, false);
    } else {
        tips = LevelActivityUtils::createTips(tipsKind, tipsSeconds, treasure.UnlockLevel,
                                              LevelActivityUtils::getPrizes(treasure));
    }
    tips->setPosition(convertToNodeSpace(holder.getTipsPlace()->convertToWorldSpace({0, 0})));
    addChild(tips, tipsZ);
}
