// What a new day brings.

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/Settings.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/Events/AnniversaryUtils.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/Goals/TaskVideoDataManager.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Goals/OstrelTaskUtils.h"
#include "engine/files/Preferences.h"

namespace {

const char* const countsOfTheDay[] = {"UserDefaults_CountOfBoughtOfTicketsChest",
                                      "CountOfPopOutPush",
                                      "CountOfWatchedVideoForPhysicalPower",
                                      "CountOfSharingThisDayForPhysicalPower",
                                      "UserDefault_countOfWatchedVideoInMainLayer",
                                      "countOfWatchedVideosAtChestScene",
                                      "numOfShowInterstitialFromProfileToMain",
                                      "numOfShowInterstitialFromTaskToMain",
                                      "numOfShowInterstitialFromSettingToMain",
                                      "countOfRefreshTaskDaily",
                                      "countOfEnterMainLayerEveryDay",
                                      "videoRetryTimes",
                                      "dailyWinLocalNet",
                                      "everyday_fwin",
                                      "DayMatchCnt"};
const char* const shownToday[] = {"CheckPopUpItem_Christmas2019", "newStartPackageShowed",
                                  "national2019PopUped", "Anniversary2019PopUped"};

void resetVideoRewards()
{
    engine::Preferences& preferences = engine::preferences();
    preferences.setInt("dayVideoRetryWatched", 0);
    preferences.setInt("retryVideoMatchCount", 3);
    preferences.setBool("dayWinVideoWatched", false);
    preferences.setBool("share3win", false);
}

void resetHere()
{
    engine::Preferences& preferences = engine::preferences();
    for (const char* key : countsOfTheDay)
        preferences.setInt(key, 0);
    for (const char* key : shownToday)
        preferences.setBool(key, false);
    resetVideoRewards();

    InterstitialAdsManager::resetNumOfCloseSellPopUpNoAds();
    TaskVideoDataManager::clearAllVideoTaskData_WhenNewDayBegins();
    AnniversaryUtils::setTodayHasForcedPopedAnniversaryMainLayer(false);
    OstrelTaskUtils::resetPopedOutTimesToday();
    LevelActivityDataManager::beginDay();
    LevelPhysicalPowerByQv::resetBuyPPTimes();

    const int days = preferences.getInt("days") + 1;
    preferences.setInt("days", days);
    if (days == 2)
        ADSdk::getInstance().sendAdjustEvent(getSetting("secondDayToken"));
}

std::vector<WPair> resetOnServer(const std::string& today, bool newWeek)
{
    std::vector<WPair> values;
    if (newWeek)
        values.emplace_back("SignDay_5", 0);
    values.emplace_back("DailyTaskDay", today);
    values.emplace_back("DailyGiftGetted", false);
    values.emplace_back("UserDefaults_CountOfWatchedVideoAds", 0);
    values.emplace_back("curWorldCupChallengenum", 3);
    for (int task = 1; task <= 7; ++task)
        values.emplace_back("NationalDay2019Task" + std::to_string(task), 0);
    values.emplace_back("NationalDay2019HasGetPoint", "00000");
    values.emplace_back("Chrismas2019LotteryFree", true);
    values.emplace_back("IsFirstLoginToday", false);
    return values;
}

} // namespace

void Global::initDays(const std::function<void(bool success)>& done)
{
    const std::string today = getDayString();
    const std::string last = UserDefaultNetDataCenter::getDataForKey("DailyTaskDay").asString();
    std::vector<WPair> values;
    if (last.empty()) {
        m_isNewDay = true;
        values.emplace_back("DailyTaskDay", today);
        resetVideoRewards();
    } else if (beginsDay(last, today)) {
        m_isNewDay = true;
        values = resetOnServer(today, isNextWeek(last, today));
        resetHere();
    }
    if (!values.empty())
        UserDefaultNetDataCenter::setDataForKey(values, done);
    else
        answer(done, true);
}
