#pragma once

#include "Classes/Economy/ChestRewardData.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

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

// A national holiday's week: each day five tasks for points, and seven chests that open for those.
// On the eighth day only the chests are left. All of it is on the server.
class NationalDay2019 {
public:
    static constexpr int taskCount = 5, chestCount = 7;

    struct Task {
        NationalDay2019TaskType type;
        int target, points, text;
    };
    struct Chest {
        int points, ID;
    };

    static NationalDay2019& In();
    // Nothing is kept here.
    static void destroyInstance() {}
    void initActivity() {}

    bool isActivityOn() const;
    // From 0. The last daily reset's: past midnight the counts are still the day's before.
    int getDay() const;
    bool hasTasks() const;

    // Reports; while it is off, or without tasks, they count for nothing.
    void updateActivityTask(NationalDay2019TaskType type, int amount);

    const Task& getTask(int task) const;
    int getCount(int task) const;
    bool isTaskClaimed(int task) const;
    int getPoints() const;
    static const Chest& getChest(int chest);
    bool isChestClaimed(int chest) const;
    bool hasNotGetPointOrChest() const;
    // Days, hours, minutes and seconds until the end, put into a pattern with four numbers.
    std::string getLeftTimeString(const std::string& pattern) const;

    // Only what is due. A video counts for its task once it was watched.
    void getPoint(int task, bool watchedVideo, const std::function<void(bool success)>& done);
    using Opened = std::function<void(bool success, const std::vector<ChestRewardData>& rewards)>;
    void getRewardChest(int chest, const Opened& done);
};
