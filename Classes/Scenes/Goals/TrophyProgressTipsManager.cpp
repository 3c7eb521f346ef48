#include "Classes/Scenes/Goals/TrophyProgressTipsManager.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Goals/TipQueue.h"
#include "Classes/Scenes/Goals/TrophyCellNode.h"

using namespace engine;

namespace {

const char* const sceneFile = "achivement/TrophyCompletedTipsNode_anim.csb";
constexpr Size tipSize = {440, 92};
constexpr float between = 2.25f;
// Of bronze, silver and gold
constexpr Color titleColors[] = {{253, 164, 66}, {211, 225, 234}, {255, 204, 0}};

LoadEffect* makeTip(const TrophyProgress& progress)
{
    LoadEffect* tip = LoadEffect::create(sceneFile);
    if (!tip)
        return nullptr;
    tip->setContentSize(tipSize);
    auto* title = nodeNamed<Text>(tip, "TitleText");
    localizeText(title, progress.name);
    title->setTextColor(titleColors[progress.stage]);
    nodeNamed<Text>(tip, "TextScore")->setString(std::to_string(progress.rewardScore));
    nodeNamed<Sprite>(tip, "MedalSprite")
        ->setPicture(TrophyCommonTools::getMedalPicture(progress.stage));
    tip->playThenDelete("ShowAllAnim");
    SoundUtils::playSfx_levelUp();
    return tip;
}

TipQueue tips("TrophyProgressTips", between, tipSize);

} // namespace

void TrophyProgressTipsManager::showProgressWithTrophyProgressModel(const TrophyProgress& progress)
{
    tips.add([progress] { return makeTip(progress); });
}

void TrophyProgressTipsManager::destroyInstance()
{
    tips.clear();
}
