// The end of a ranked match, and of one for the next rank level.

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/SharePopUp.h"
#include "engine/files/Preferences.h"

using namespace engine;

namespace {

constexpr int popUpZ = 100;

// Events and their parameters by number
constexpr int rateEvent = 8, rateShown = 11, rateAnswer = 12;

// The server knows it on every phone; some rated before it did.
const char* const ratedKey = "newVersionRated";

void reportRate(int parameter, const char* what)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        rateEvent, aboutPlayer({{parameter, what}}), 0);
}

} // namespace

void MatchEnd::gameOverMatch()
{
    if (!Global::In().m_player) {
        finish(false);
        return;
    }
    showResult(result.isWon());
    reckon(MatchReckoning::ranked, result.mode);
    if (result.isWon())
        celebrate(rewards.matches, rewards.wins);
    preferences().flush();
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
