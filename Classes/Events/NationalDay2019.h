#pragma once

// Numbered as on the server.
enum class NationalDay2019TaskType {
    localNetPlayed = 1,
    rankedPlayed,
    rankedWon,
    worldCupPlayed,
    tournamentPlayed,
    chestOpened,
    videoWatched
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
