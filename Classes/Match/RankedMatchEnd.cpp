// The end of a ranked match, and of one for the next rank level.

#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Economy/Rating.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/NetSystem/Connection/OnlineParamCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/SharePopUp.h"
#include "engine/files/Preferences.h"

using namespace engine;

namespace {

constexpr int popUpZ = 100;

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
    if (Rating::isDone() || (param.rateSwitch != "normal" && param.rateSwitch != "noGold") ||
        (wins != param.showRateMatchWinCnt && wins != 20 && wins != 50))
        return false;
    preferences().setInt("lastRateShowInMatch", wins);
    PopUpLayer* question = PopUpLayer::create(0);
    question->buttonCallBack = [](PopUpLayer::Tag tag) {
        Rating::answerWith(tag == PopUpLayer::yes);
    };
    ask(question);
    Rating::reportAsked("matchWin");
    return true;
}
