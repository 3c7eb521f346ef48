#pragma once

#include "Classes/Events/SpecialActivityModel.h"

#include <functional>

// The clothes that are on offer in the main menu at the moment: those of a season, or else the
// champion's.
class SpecialActivityCommonUtils {
public:
    enum Type { none = 0, champion = 1, special = 2 };
    // The present season's file; read once.
    static const NameSpace_SpecialActivity::SpecialActiviyModel& getSpecialActiviyModel();

    static Type getCurrentlyShouldShowSpecialActivityType();
    // Closes at once with false when nothing is on offer.
    static void showSpeicalActiviy(const std::function<void(bool bought)>& closed);
};
