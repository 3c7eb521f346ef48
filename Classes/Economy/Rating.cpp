#include "Classes/Economy/Rating.h"

#include "Classes/Core/Answer.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/files/Preferences.h"

using engine::preferences;
using engine::Value;

namespace {

// An event and its parameters by number
constexpr int rateEvent = 8, rateShown = 11, rateAnswer = 12;
// The server knows it on every phone; some rated before it did.
const char* const ratedKey = "newVersionRated";

void reportRate(int parameter, const char* what)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        rateEvent, aboutPlayer({{parameter, what}}), 0);
}

} // namespace

void Rating::reportAsked(const char* when)
{
    reportRate(rateShown, when);
}

bool Rating::isDone()
{
    return preferences().getBool(ratedKey) ||
           UserDefaultNetDataCenter::getDataForKey(ratedKey).asBool();
}

void Rating::answerWith(bool rates, const std::function<void()>& thanked)
{
    if (!rates) {
        reportRate(rateAnswer, "close");
        return;
    }
    constexpr int thanks = 500;
    ADSdk::getInstance().rate("");
    if (isDone()) {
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
