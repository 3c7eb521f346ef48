// The end of a ranked match, and of one for the next rank level.

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/SharePopUp.h"
#include "engine/files/Preferences.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int popUpZ = 100;

// Events and their parameters by number
constexpr int milestoneEvent = 4, milestone = 5;
constexpr int rateEvent = 8, rateShown = 11, rateAnswer = 12;
constexpr int promotionEvent = 112, promotionResult = 145, promotionMatches = 146;

int onServer(const char* key)
{
    return UserDefaultNetDataCenter::getDataForKey(key).asInt();
}

FacebookAnalytics& analytics()
{
    return FacebookAnalytics::SharedAnalyticsController();
}

// The server knows it on every phone; some rated before it did.
const char* const ratedKey = "newVersionRated";

void reportRate(int parameter, const char* what)
{
    analytics().AnalyticPushParam(rateEvent, aboutPlayer({{parameter, what}}), 0);
}

} // namespace

void MatchEnd::gameOverMatch()
{
    Global& global = Global::In();
    if (!global.m_player) {
        finish(false);
        return;
    }
    const bool won = result.isWon();
    const int matches = onServer("totalMatchV3X") + 1, wins = onServer("winMatchV3X") + 1;
    if (matches == 1)
        analytics().AnalyticPushParam(milestoneEvent, {{milestone, "third_match_end"}}, 0);
    if (result.isPlayOff)
        analytics().AnalyticPushParamWithUmeng(promotionEvent + global.m_player->getRankLvl(),
                                               {{promotionResult, won ? "success" : "fail"},
                                                {promotionMatches, std::to_string(matches)}},
                                               0);
    showResult(won);

    WWebSocketUtils::sendTogether(
        "gameOverMatch",
        [&] {
            if (!result.quit)
                uploadAchivements(won);
            if (global.m_taskCenter)
                global.m_taskCenter->updateAllTaskInMap();
            if (result.skillTipShown)
                TutorialTools::saveTutorialProgress({});
            Global::sendBothEvent("overShare1_1");
            CaculateTools::matchScoreEvent(result.leftSets, result.rightSets, result.quit);
            CaculateTools::matchOverStatics(won);
            CaculateTools::matchEvent(won);

            getRankedRewards(wins);
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            data.addRank_network(rewards.rank, {});
            data.addCoin_network(rewards.coins, "gamereward", {});
            addSkillPoints(CaculateTools::caculateSkillExp(won, result.leftSets, result.rightSets,
                                                           result.player.skillUses));
            NationalDay2019& holiday = NationalDay2019::In();
            if (holiday.isActivityOn()) {
                holiday.updateActivityTask(NationalDay2019TaskType::rankedPlayed, 1);
                if (won)
                    holiday.updateActivityTask(NationalDay2019TaskType::rankedWon, 1);
            }
            countExperience();
            // The next opponent starts from nothing, and the menu celebrates.
            if (won && result.isPlayOff) {
                preferences().setInt("continueWinV3X", 0);
                UserDefaultNetDataCenter::setDataForKey("UpgradeRankLvlAnim", Value(true), {});
            }
        },
        keepThenShow(
            this,
            [](bool success) {
                if (!success)
                    return;
                // Until the match has counted, leaving the game loses it.
                preferences().setInt("loseRank", 0);
                preferences().flush();
                if (const auto& player = Global::In().m_player)
                    ADSdk::getInstance().submitScore(player->rankPoints);
            },
            [](MatchEnd& end, bool success) { end.finish(success); }));

    if (won)
        celebrate(matches, wins);
    preferences().setInt("retryVideoMatchCount",
                         preferences().getInt("retryVideoMatchCount", 3) + 1);
    preferences().flush();
    global.m_isPlayOff = false;
}

void MatchEnd::getRankedRewards(int wins)
{
    const bool won = result.isWon();
    const int today = preferences().getInt("everyday_fwin") + 1;
    preferences().setInt("everyday_fwin", today);
    rewards.coins = CaculateTools::caculateCoin(won, result.mode, result.quit);
    // Nobody has less than none, and what he is shown is what he loses.
    rewards.rank = std::max(
        CaculateTools::caculateRank(won, preferences().getInt("continueWinV3X"), result.quit),
        -Global::In().m_player->rankPoints);
    rewards.experience = CaculateTools::caculateExp(won, result.mode, result.quit);

    ADSdk& host = ADSdk::getInstance();
    const ChestOffer offer = offerChests(
        {.chest =
             CaculateTools::caculateChest(won, GameDataBaseManager::getInstance().getUserLevel()),
         .wins = wins,
         .isFirstToday = today == 1,
         .every = OnlineParamCenter::getInstance().getOnlineParam().summaryChest,
         .hasRewardVideo = won && host.hasVideo("success_reward"),
         .hasMainVideo = won && host.hasVideo("main"),
         .slotsFull = OpenChestDataManager::getInstance().isUnlockedChestSlotsAllHaveChests()});
    rewards.chest = offer.chest;
    rewards.chestFits = offer.fits;
    rewards.videoChest = offer.videoChest;
    rewards.videoOffered = offer.videoOffered;
    if (offer.chest >= 0 && offer.fits)
        OpenChestDataManager::noteWonChest(offer.chest);
}

// Asks a winner to rate or to share the game, at most one of them.
void MatchEnd::celebrate(int matches, int wins)
{
    Preferences& local = preferences();
    const int fiveNil = local.getInt("fiveToZeroMatch") + result.allFiveNil;
    local.setInt("fiveToZeroMatch", fiveNil);
    const bool rates = !result.isPlayOff && showRate(wins);
    if (!result.isPlayOff && !rates) {
        constexpr int lastFiveNil = 20;
        if (wins == 10 || wins == 20 || wins == 50 || wins == 100) {
            ask(SharePopUp::create(SharePopUp::winsInAll, wins));
        } else if (result.allFiveNil && (fiveNil == 3 || fiveNil == 10 || fiveNil == lastFiveNil)) {
            if (fiveNil == lastFiveNil)
                local.setInt("fiveToZeroMatch", 0);
            ask(SharePopUp::create(SharePopUp::fiveToZero, fiveNil));
        }
    }

    ADSdk& host = ADSdk::getInstance();
    const bool counts = !rates && host.hasVideo("success_reward") && host.getVideoState() == 1 &&
                        MultiLanguageUtils::getCurrentLanguageType() == MyLanguageType::cn;
    if (counts && matches - local.getInt("winRewardVideoShowMatches") >= host.getVideoRate())
        local.setInt("winRewardVideoShowMatches", matches);
}

void MatchEnd::ask(Node* popUp)
{
    openQuestion = popUp;
    addChild(popUp, popUpZ);
}

bool MatchEnd::showRate(int wins)
{
    const OnlineParam& param = OnlineParamCenter::getInstance().getOnlineParam();
    if (isRated() || (param.rateSwitch != "normal" && param.rateSwitch != "noGold") ||
        (wins != param.showRateMatchWinCnt && wins != 20 && wins != 50))
        return false;
    preferences().setInt("lastRateShowInMatch", wins);
    PopUpLayer* question = PopUpLayer::create(0);
    question->buttonCallBack = [](PopUpLayer::Tag tag) { rateCallBack(tag == PopUpLayer::yes); };
    ask(question);
    reportRate(rateShown, "matchWin");
    return true;
}

bool MatchEnd::isRated()
{
    return preferences().getBool(ratedKey) ||
           UserDefaultNetDataCenter::getDataForKey(ratedKey).asBool();
}

void MatchEnd::rateCallBack(bool rates, const std::function<void()>& thanked)
{
    if (!rates) {
        reportRate(rateAnswer, "close");
        return;
    }
    constexpr int thanks = 500;
    ADSdk::getInstance().rate("");
    if (isRated()) {
        reportRate(rateAnswer, "click");
        return;
    }
    WWebSocketUtils::sendTogether(
        "rated",
        [] {
            UserDefaultNetDataCenter::setDataForKey(ratedKey, Value(true), {});
            GameDataBaseManager::getInstance().addCoin_network(thanks, "rate", {});
        },
        [thanked](bool success) {
            if (!success)
                return;
            preferences().setBool(ratedKey, true);
            reportRate(rateAnswer, "click");
            answer(thanked);
        });
}
