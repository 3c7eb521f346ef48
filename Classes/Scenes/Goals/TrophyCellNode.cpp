#include "Classes/Scenes/Goals/TrophyCellNode.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Goals/UserTrophy.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "engine/scenefile/SceneFile.h"

#include <algorithm>

using namespace engine;

namespace {

const char* const sceneFile = "achivement/TrophyCellNode.csb";
constexpr Size folded = {759, 111}, unfolded = {759, 321};
constexpr int notReached = 90; // opacity
constexpr float full = 100;

void setText(Node* root, const char* name, const std::string& words)
{
    nodeNamed<Text>(root, name)->setString(words);
}

} // namespace

const char* TrophyCommonTools::getMedalPicture(int stage)
{
    return stage == 2   ? "achivement/gold-medal.png"
           : stage == 1 ? "achivement/silver-medal.png"
                        : "achivement/bronze-medal.png";
}

Size TrophyCellNode::sizeFor(const UserTrophy& trophy)
{
    return trophy.isExpanded ? unfolded : folded;
}

bool TrophyCellNode::init()
{
    if (!TableCell::init())
        return false;
    row = loadScene(sceneFile);
    if (!row)
        return false;
    addChild(row);
    handelWithFile(row);
    playTimeline(row, sceneFile, "Loop", true);
    enableButtonScaleAct(nodeNamed<Button>(row, "ButtonCollectReward"), 0.1f);
    return true;
}

void TrophyCellNode::setCollectCallback(std::function<void(TrophyCellNode&)> collect)
{
    nodeNamed<Button>(row, "ButtonCollectReward")
        ->addClickListener([this, collect = std::move(collect)](Ref*) {
            const Ptr<TrophyCellNode> alive(this);
            collect(*this);
        });
}

void TrophyCellNode::updateData(const UserTrophy& trophy)
{
    const UserTrophy::Stage& stage = trophy.getCurrentStage();
    const bool finished = trophy.isFinished(), ready = trophy.isReadyToCollect();
    const std::string progress = std::to_string(std::min(trophy.mCount, stage.targetCount)) + "/" +
                                 std::to_string(stage.targetCount);
    setText(row, "TextTitle", trophy.getName());
    setText(row, "DescText", trophy.getDescription(progress));
    setText(row, "ProgressText", progress);
    setText(row, "TextScore", std::to_string(stage.rewardScore));
    nodeNamed<LoadingBar>(row, "PointsProgressBar")
        ->setPercent(stage.targetCount > 0 ? full * float(trophy.mCount) / float(stage.targetCount)
                                           : full);
    nodeNamed<Sprite>(row, "SpriteMedal")
        ->setPicture(TrophyCommonTools::getMedalPicture(
            std::min(trophy.mStage, UserTrophy::stageCount - 1)));

    nodeNamed(row, "SpriteBg_normal")->setVisible(!finished);
    nodeNamed(row, "SpriteBg_allFinished")->setVisible(finished);
    nodeNamed(row, "SpriteAllFinished")->setVisible(finished);
    nodeNamed(row, "reward")->setVisible(!finished);
    nodeNamed(row, "EffectLight")->setVisible(ready);
    auto* collect = nodeNamed<Button>(row, "ButtonCollectReward");
    collect->setVisible(!finished);
    collect->setEnabled(ready);
    showStages(trophy);
}

void TrophyCellNode::showStages(const UserTrophy& trophy)
{
    row->setPositionY(sizeFor(trophy).height - folded.height);
    nodeNamed(row, "IndicationSprite")->setRotation(trophy.isExpanded ? -90 : 90);
    nodeNamed(row, "PanelContainerDetaillsItem")->setVisible(trophy.isExpanded);
    if (!trophy.isExpanded)
        return;
    const char* const items[] = {"BronzeNode", "SilverNode", "GoldNode"};
    for (int i = 0; i < UserTrophy::stageCount; ++i) {
        Node* item = nodeNamed(row, items[i]);
        const UserTrophy::Stage& stage = trophy.stages.at(std::size_t(i));
        auto* medal = nodeNamed<Sprite>(item, "SpriteMedal");
        medal->setPicture(TrophyCommonTools::getMedalPicture(i));
        medal->setOpacity(i <= trophy.mStage ? 255 : notReached);
        nodeNamed(item, "SpriteFinished")->setVisible(i < trophy.mStage);
        setText(item, "DescText", trophy.getDescription(std::to_string(stage.targetCount)));
        setText(item, "TextScore", std::to_string(stage.rewardScore));
    }
}

Vec2 TrophyCellNode::getScorePlace()
{
    return nodeNamed(row, "SpriteScore")->convertToWorldSpaceAR({});
}
