#pragma once

enum class NationalDay2019TaskType {
    versusPlayed = 1,
    rankedPlayed = 2,
    rankedWon = 3,
    worldCupPlayed = 4,
    chestOpened = 6
};

// The event of a national holiday.
// NOT_BUILT_YET: the event; it is not on.
class NationalDay2019 {
public:
    static NationalDay2019& In()
    {
        static NationalDay2019 instance;
        return instance;
    }
    static void destroyInstance() {}

    void initActivity() {}
    bool isActivityOn() const { return false; }
    void updateActivityTask(NationalDay2019TaskType, int) {}
};
