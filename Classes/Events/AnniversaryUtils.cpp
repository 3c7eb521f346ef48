#include "Classes/Events/AnniversaryUtils.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Notices.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Events/AnniversaryDataManager.h"
#include "Classes/Goals/TaskReceipt.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/files/Preferences.h"

using engine::preferences;

namespace {

constexpr const char *forcedKey = "TodayHasForcedPopedAnniMainLayer",
                     *summaryKey = "HasReceivedAnniSummaryRewards",
                     *drawsKey = "anniversaryLotteryTimes";
constexpr const char* drawReason = "anni_lottery";

void show(const LuckyDrawModel& prize)
{
    switch (prize.RewardType) {
    case LuckyDrawModel::coins:
        answer(notices.coinsWon, prize.RewardNum);
        break;
    case LuckyDrawModel::tickets:
        answer(notices.ticketsWon, prize.RewardNum);
        break;
    case LuckyDrawModel::diamonds:
        answer(notices.diamondsWon, prize.RewardNum);
        break;
    default: // a chest shows itself
        break;
    }
}

void grant(const LuckyDrawModel& prize)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    switch (prize.RewardType) {
    case LuckyDrawModel::coins:
        data.addCoin_network(prize.RewardNum, drawReason, {});
        break;
    case LuckyDrawModel::tickets:
        data.addTicket_network(prize.RewardNum, drawReason, {});
        break;
    case LuckyDrawModel::diamonds:
        data.addDaimond_network(prize.RewardNum, drawReason, {});
        break;
    case LuckyDrawModel::chest:
        OpenChestAwardDistributeManager::distributeAwardsAndPopOutOpenChestLayerWithChestId_network(
            prize.ChestID, {});
        break;
    }
}

} // namespace

AnniversaryUtils::State AnniversaryUtils::getProgressStateOfAnniversary()
{
    const auto row = GameDataBaseManager::getInstance().getQuery("SELECT * FROM AnniversaryTime;");
    const int now = Global::getTimeNowSecondsSince1970_COMMON();
    if (row.eof() || now < row.getIntField("StartTime"))
        return before;
    return now <= row.getIntField("EndTime") ? running : over;
}

void AnniversaryUtils::luckyDraw(const std::function<void(bool)>& done)
{
    const auto prize = AnniversaryDataManager::getInstance().chooseLuckyDraw();
    if (!prize || TaskReceipt::isBusy()) {
        answer(done, false);
        return;
    }
    WWebSocketUtils::sendTogether(
        "anniversary_luckyDraw",
        [&] {
            TaskReceipt::send("draw " + std::to_string(prize->userRow) + " " +
                              std::to_string(prize->usedCount));
            grant(*prize);
        },
        [done, prize = *prize](bool success) {
            if (success) {
                AnniversaryDataManager::getInstance().noteLuckyDraw(prize.userRow);
                const int draws = preferences().getInt(drawsKey) + 1;
                preferences().setInt(drawsKey, draws);
                FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
                    51, {{68, std::to_string(draws)}}, 0);
            }
            TaskReceipt::settle(success);
            if (success)
                show(prize);
            answer(done, success);
        });
}

int AnniversaryUtils::getSummaryCoins(int finished, int total)
{
    constexpr int little = 1000, more = 2000, all = 3000;
    if (total <= 0)
        return 0;
    return 10 * finished <= 4 * total ? little : 10 * finished <= 7 * total ? more : all;
}

void AnniversaryUtils::takeSummary(const std::function<void(bool)>& done)
{
    if (getHasReceivedAnniversarySummaryRewards() || TaskReceipt::isBusy()) {
        answer(done, false);
        return;
    }
    const AnniversaryDataManager& tasks = AnniversaryDataManager::getInstance();
    const int coins = getSummaryCoins(tasks.getFinishedCountOfAnniversaryTasks(),
                                      tasks.getTotalCountOfAnniversaryTasks());
    WWebSocketUtils::sendTogether(
        "anniversary_summary",
        [&] {
            TaskReceipt::send("summary");
            GameDataBaseManager::getInstance().addCoin_network(coins, "anni_summary", {});
        },
        [done, coins](bool success) {
            if (success)
                settleSummary();
            TaskReceipt::settle(success);
            if (success)
                answer(notices.coinsWon, coins);
            answer(done, success);
        });
}

bool AnniversaryUtils::getHasReceivedAnniversarySummaryRewards()
{
    return preferences().getInt(summaryKey) == 1;
}

void AnniversaryUtils::settleDraw(int row, int usedBefore)
{
    AnniversaryDataManager& data = AnniversaryDataManager::getInstance();
    // Receipts belong to the account, the balls to the phone: another one's means nothing here.
    if (data.getUsedCount(row) == usedBefore && data.isCanLuckyDraw())
        data.noteLuckyDraw(row);
}

void AnniversaryUtils::settleSummary()
{
    preferences().setInt(summaryKey, 1);
    preferences().flush();
}

bool AnniversaryUtils::getTodayHasForcedPopedAnniversaryMainLayer()
{
    return preferences().getBool(forcedKey);
}

void AnniversaryUtils::setTodayHasForcedPopedAnniversaryMainLayer(bool popped)
{
    preferences().setBool(forcedKey, popped);
    preferences().flush();
}
