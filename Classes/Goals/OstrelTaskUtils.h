#pragma once

#include "engine/files/Preferences.h"

// Tasks that partners offer. No partner does, so nothing of them shows anywhere.
class OstrelTaskUtils {
public:
    static bool checkRestrictiveCondition_shouldShowEntryUI() { return false; }
    static void resetPopedOutTimesToday()
    {
        engine::preferences().setInt("OstrelTaskPopedOutTimesToday", 0);
        engine::preferences().flush();
    }
};
