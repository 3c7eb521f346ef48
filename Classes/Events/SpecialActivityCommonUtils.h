#pragma once

#include <functional>

// The clothes that are on offer at the moment: those of a season, or else the champion's.
// NOT_BUILT_YET: the seasons'.
class SpecialActivityCommonUtils {
public:
    enum Type { none = 0, champion = 1, special = 2 };
    static Type getCurrentlyShouldShowSpecialActivityType();
    // Closes at once with false when nothing is on offer.
    static void showSpeicalActiviy(const std::function<void(bool bought)>& closed);
};
