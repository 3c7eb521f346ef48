#include "Classes/Goals/TrophyProgressTipsManager.h"

#include "Classes/Core/LoadEffect.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Nodes.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Goals/TipsPlace.h"
#include "Classes/Goals/TrophyCellNode.h"
#include "engine/scene/Director.h"

#include <deque>

using namespace engine;

namespace {

const char* const sceneFile = "achivement/TrophyCompletedTipsNode_anim.csb";
const char* const timerKey = "TrophyProgressTips";
constexpr Size tipSize = {440, 92};
constexpr float between = 2.25f;
// Of bronze, silver and gold
constexpr Color titleColors[] = {{253, 164, 66}, {211, 225, 234}, {255, 204, 0}};

std::deque<TrophyProgress> waiting;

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
    return tip;
}

void showNext()
{
    Director& director = Director::get();
    if (waiting.empty()) {
        director.scheduler().unschedule(director.self(), timerKey);
        return;
    }
    Scene* scene = director.getRunningScene();
    const std::optional<Vec2> place = findPlaceForTip(scene, tipSize);
    if (!place)
        return;
    LoadEffect* tip = makeTip(waiting.front());
    waiting.pop_front();
    if (!tip)
        return;
    SoundUtils::playSfx_levelUp();
    tip->setPosition(place->x - tipSize.width / 2, place->y - tipSize.height);
    scene->addChild(tip, progressTipsZ);
    keepTipClear(tip, tipSize);
}

} // namespace

void TrophyProgressTipsManager::showProgressWithTrophyProgressModel(const TrophyProgress& progress)
{
    waiting.push_back(progress);
    Director& director = Director::get();
    if (director.scheduler().isScheduled(director.self(), timerKey))
        return;
    director.scheduler().schedule(director.self(), {.key = timerKey, .interval = between},
                                  [](float) { showNext(); });
    showNext();
}

void TrophyProgressTipsManager::destroyInstance()
{
    waiting.clear();
    Director& director = Director::get();
    director.scheduler().unschedule(director.self(), timerKey);
}
