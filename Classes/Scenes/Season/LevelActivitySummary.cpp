#include "Classes/Scenes/Season/LevelActivitySummary.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr const char* sceneFile = "LevelActivitySummary.csb";
constexpr int above = 99;

std::string seenKey()
{
    return LevelActivityConfigDataMgr::getUserDefaultKey("isGotSummaryReward");
}

} // namespace

bool LevelActivitySummary::isCanPopOut()
{
    return LevelActivityConfigDataMgr::getLevelActiviyModel().levelActiviyUI.shouldPopOutSummary &&
           !preferences().getBool(seenKey()) &&
           LevelActivityDataManager::getInstance().getActiviyStage() ==
               LevelActivityDataManager::summary;
}

void LevelActivitySummary::createAndAddToScene(const std::function<void()>& closed)
{
    LevelActivitySummary* summary = create();
    summary->onClosed = closed;
    Director::get().getRunningScene()->addChild(summary, above);
}

bool LevelActivitySummary::init()
{
    if (!Layer::init())
        return false;
    SoundControl::sharedCenter().myPlayEffect("popUp");
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "startAnim");
    backKey.push(Global::In().m_keyBackControl.get(), "LevelActivitySummay_close",
                 [this] { closeAction(); });
    onTap("CollectButton", [this] { closeAction(); });
    return true;
}

void LevelActivitySummary::closeAction()
{
    preferences().setBool(seenKey(), true);
    preferences().flush();
    backKey.remove();
    const auto closed = onClosed;
    removeFromParent();
    answer(closed);
}
