#pragma once

#include "engine/files/Preferences.h"

class AnniversaryUtils {
public:
    static void setTodayHasForcedPopedAnniversaryMainLayer(bool popped)
    {
        engine::preferences().setBool("TodayHasForcedPopedAnniMainLayer", popped);
        engine::preferences().flush();
    }
};
