#include "Classes/Goals/TaskProgressTipsManager.h"

#include "Classes/Core/LoadEffect.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Nodes.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TipsPlace.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

const char *const sceneFile = "ANIMATIONS/T/TaskProgressTipsShowAnim.csb", *const timerKey =
                                                                               "TaskProgressTips";
constexpr Size tipSize = {440, 100};
constexpr float between = 1.2f;
constexpr int eventStyle = 1, eventText = 618;

std::deque<TaskProgressModel> waiting;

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
    auto* tip = TaskProgressTipsShowAnimNode::create(waiting.front());
    waiting.pop_front();
    if (!tip)
        return;
    tip->setPosition(place->x - tipSize.width / 2, place->y - tipSize.height);
    scene->addChild(tip, progressTipsZ);
    keepTipClear(tip, tipSize);
}

} // namespace

void TaskProgressTipsManager::showProgressWithTaskProgressModel(const TaskProgressModel& progress)
{
    waiting.push_back(progress);
    Director& director = Director::get();
    if (director.scheduler().isScheduled(director.self(), timerKey))
        return;
    director.scheduler().schedule(director.self(), {.key = timerKey, .interval = between},
                                  [](float) { showNext(); });
    showNext();
}

void TaskProgressTipsManager::destroyInstance()
{
    waiting.clear();
    Director& director = Director::get();
    director.scheduler().unschedule(director.self(), timerKey);
}

bool TaskProgressTipsShowAnimNode::init(const TaskProgressModel& progress)
{
    if (!Node::init())
        return false;
    setContentSize(tipSize);
    LoadEffect* effect = LoadEffect::create(sceneFile);
    if (!effect)
        return false;
    SoundUtils::playSfx_levelUp();
    addChild(effect);
    if (progress.TaskProgressUIType == eventStyle) {
        setTextWithLanguage(nodeNamed<Text>(effect, "TaskContentText"), eventText);
        nodeNamed<ImageView>(effect, "task_tips_panel")->loadTexture("task_tips_panel-green.png");
    }
    nodeNamed<LoadingBar>(effect, "PointsProgressBar")->setPercent(progress.getPercent());
    nodeNamed<Text>(effect, "ProgressText")->setString(progress.getProgressString());
    nodeNamed(effect, "doneSign")->setVisible(progress.isFull());
    TaskCommonUtils::adjustDescriptionUI(effect, progress);
    effect->setEndCallBack([this] { removeFromParent(); });
    effect->play("ShowAllAnim");
    return true;
}
