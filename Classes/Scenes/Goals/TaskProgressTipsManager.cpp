#include "Classes/Scenes/Goals/TaskProgressTipsManager.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Goals/TipQueue.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

const char* const sceneFile = "ANIMATIONS/T/TaskProgressTipsShowAnim.csb";
constexpr Size tipSize = {440, 100};
constexpr float between = 1.2f;
constexpr int eventStyle = 1, eventText = 618;

TipQueue tips("TaskProgressTips", between, tipSize);

} // namespace

void TaskProgressTipsManager::showProgressWithTaskProgressModel(const TaskProgressModel& progress)
{
    tips.add([progress] { return TaskProgressTipsShowAnimNode::create(progress); });
}

void TaskProgressTipsManager::destroyInstance()
{
    tips.clear();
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
    effect->setAnchorPoint({0, 0});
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
