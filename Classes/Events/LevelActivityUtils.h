#pragma once

// The season's map of matches.
// NOT_BUILT_YET: that map; there is nothing to count.
class LevelActivityUtils {
public:
    static void resetSomeDataWhenNewDayBegins() {}
};

// Its stamina.
// NOT_BUILT_YET: that stamina; none can be bought.
class LevelPhysicalPowerByQv {
public:
    static LevelPhysicalPowerByQv& getInstance()
    {
        static LevelPhysicalPowerByQv instance;
        return instance;
    }
    static void destroyInstance() {}
    void resetBuyPPTimes() {}
};
