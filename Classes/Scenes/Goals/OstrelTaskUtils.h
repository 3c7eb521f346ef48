#pragma once

#include <functional>

namespace engine {
class Node;
}

// From where in the game the partners' list can be opened.
enum class EN_OSTREL_TASK_ENTRY_POINT {
    permanent,
    starterPackage,
    socialButton,
    videoButton,
    dailyTasks,
    championPackage,
    notEnoughCoins
};

// Tasks that partners offer in a list of the phone's own; the phone pays for them. No partner does
// at present, so every gate is closed, and nothing of them shows anywhere.
class OstrelTaskUtils {
public:
    using Entry = EN_OSTREL_TASK_ENTRY_POINT;

    static bool checkRestrictiveCondition_shouldShowEntryUI();
    static void showOstrelTaskSystem_showTaskList(Entry entry);
    // Points the list out now and then, a few times a day.
    static void checkConditionAndPopOutTips(Entry entry);
    // A row of the daily tasks
    static engine::Node* createRow();
    static void resetPopedOutTimesToday();
};
