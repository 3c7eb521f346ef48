#pragma once

// The offers of a season.
// NOT_BUILT_YET: offers; there is none.
class SpecialActivityCommonUtils {
public:
    enum Type { none = 0, champion = 1, special = 2 };
    static Type getCurrentlyShouldShowSpecialActivityType() { return none; }
};
