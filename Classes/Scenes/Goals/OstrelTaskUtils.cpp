#include "Classes/Scenes/Goals/OstrelTaskUtils.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/Common/PopUpConfirmLayer.h"
#include "engine/base/Random.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

using engine::preferences;
using Entry = EN_OSTREL_TASK_ENTRY_POINT;

namespace {

constexpr bool somePartnerHasTasks = false;

constexpr const char *timesKey = "OstrelTaskPopedOutTimesToday",
                     *lastKey = "OstrelTaskPopedOutTimePoint",
                     *reportedKey = "OstrelTaskAnylysisShowTimePoint";
constexpr int mostTipsADay = 4, secondsBetweenTips = 300, secondsBetweenReports = 6;
constexpr int lastLevelWithout = 6;
constexpr float chanceOfATip = 0.5f;
constexpr int titleText = 406, openText = 348, rewardsText = 619, coinsText = 620;
constexpr int goText = 347, rowText = 159, popUpAbove = 999;

// By entry; the text of its tip, where it gives one.
constexpr struct {
    const char* name;
    int tip;
} entries[] = {{"permenent", 0},       {"starter_pkg", rewardsText},
               {"main_fb", 0},         {"main_video", coinsText},
               {"daily_task", 0},      {"champion_pkg", rewardsText},
               {"iap_coin", coinsText}};

int now()
{
    return int(Global::getTimeNowSecondsSince1970_COMMON());
}

void report(Entry entry, const char* action)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        53, {{70, entries[int(entry)].name}, {71, action}}, 0);
}

void reportShown(Entry entry)
{
    if (now() - preferences().getInt(reportedKey) < secondsBetweenReports)
        return;
    preferences().setInt(reportedKey, now());
    preferences().flush();
    report(entry, "show");
}

class PartnersRow : public BaseNode {
public:
    bool init() override
    {
        const char* const file = "ANIMATIONS/T/TaskNormalPanel.csb";
        initRootNode(file);
        playTimeline(m_rootNode, file, "OstrelTaskState");
        return true;
    }
};

} // namespace

bool OstrelTaskUtils::checkRestrictiveCondition_shouldShowEntryUI()
{
    return somePartnerHasTasks;
}

void OstrelTaskUtils::showOstrelTaskSystem_showTaskList(Entry entry)
{
    report(entry, "click");
    ADSdk::getInstance().showOstrelTask();
}

void OstrelTaskUtils::checkConditionAndPopOutTips(Entry entry)
{
    const int shown = preferences().getInt(timesKey);
    engine::Scene* scene = engine::Director::get().getRunningScene();
    if (!somePartnerHasTasks || !scene || !entries[int(entry)].tip || shown >= mostTipsADay ||
        now() - preferences().getInt(lastKey) < secondsBetweenTips ||
        GameDataBaseManager::getInstance().getUserInfo().Level <= lastLevelWithout ||
        engine::randomFloat() >= chanceOfATip)
        return;
    preferences().setInt(timesKey, shown + 1);
    preferences().setInt(lastKey, now());
    preferences().flush();
    reportShown(entry);
    PopUpConfirmInfo open;
    open.caption = getStringWithId(openText);
    open.action = [entry](engine::Ref*) { showOstrelTaskSystem_showTaskList(entry); };
    scene->addChild(PopUpConfirmLayer::create(entries[int(entry)].tip, titleText, {open}),
                    popUpAbove);
}

engine::Node* OstrelTaskUtils::createRow()
{
    auto* row = engine::make<PartnersRow>();
    setTextWithLanguage(nodeNamed<engine::Text>(row, "OstrelTaskBtnText"), goText);
    setTextWithLanguage(nodeNamed<engine::Text>(row, "OstrelTaskDescText"), rowText);
    nodeNamed<engine::Button>(row, "OstrelTaskBtn")->addClickListener([](engine::Ref*) {
        SoundUtils::playSfx_commonButtonClicked();
        showOstrelTaskSystem_showTaskList(Entry::dailyTasks);
    });
    reportShown(Entry::dailyTasks);
    return row;
}

void OstrelTaskUtils::resetPopedOutTimesToday()
{
    preferences().setInt(timesKey, 0);
    preferences().flush();
}
