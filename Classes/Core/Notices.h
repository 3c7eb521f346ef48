#pragma once

#include "Classes/Core/PopUpDealloc.h"
#include "Classes/Economy/PhysicalPowerAnalyticsUtil.h"

#include <functional>
#include <string>
#include <vector>

struct ChestRewardData;
struct TaskProgressModel;
struct TrophyProgress;
namespace engine {
class Ref;
}

// What the account says to the player by itself, on whatever screen he is. It knows no screen:
// Start/ShownNotices.cpp joins each of these with the one that shows it. Call them with `answer`:
// where nothing is joined, as in the test of a rule, nothing shows.
struct Notices {
    // What he has got
    std::function<void(int amount)> coinsWon, ticketsWon, diamondsWon, seasonStaminaWon;
    std::function<void(const std::string& picture, const std::string& name, int pieces)> itemWon;
    std::function<void(int chestId, const std::vector<ChestRewardData>& rewards,
                       const std::function<void()>& closed, bool mayDoubleDiamonds)>
        chestOpened;
    std::function<void(const TaskProgressModel& progress)> taskMoved;
    std::function<void(const TrophyProgress& progress)> trophyReached;

    // What he lacks, with the ways to get it
    std::function<void(int price)> diamondsLacked;
    std::function<void(PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place)> staminaLacked;

    // The network
    std::function<void(int z, const std::function<void()>& openSettings)> networkLacked;
    struct NetworkNotice {
        std::string words;
        // At the login the screen below stays in use.
        enum { told, askedToRetry, askedToRetryAtLogin } kind;
        std::function<void(EN_POP_UP_LAYER_BUTTON_TAG)> closed;
    };
    // Gives null where nothing shows.
    std::function<PopUpConfirmDeallocCallbackProtocol*(const NetworkNotice&)> network;
    std::function<void()> backToLogin;
    // Every screen that is shown has its own number; 0 is none.
    std::function<int()> screenShown;
    // Covers the screen until the second gets what the first gave.
    std::function<engine::Ref*()> waitingBegins;
    std::function<void(engine::Ref*)> waitingEnds;
};
extern Notices notices;
