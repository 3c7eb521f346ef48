#pragma once

#include <array>
#include <string>

// Also the order of the tabs on the trophy screen.
enum class EN_TROPHY_GROUP { daily = 1, games, social, growth };

// One of the player's long counts. It has three stages, bronze, silver and gold; each brings score,
// which the player collects himself and in order.
struct UserTrophy {
    static constexpr int stageCount = 3;
    struct Stage {
        int targetCount = 0, rewardScore = 0;
    };

    int ID = -1;
    EN_TROPHY_GROUP group{};
    int nameText = 0, descriptionText = 0; // ids
    std::array<Stage, stageCount> stages;

    int mCount = 0;
    int mStage = 0; // how many are collected, and so the one that comes next
    // The server has been asked to let the player have the next one.
    bool isBeingCollected = false;
    // The trophy screen shows all its stages.
    bool isExpanded = false;

    std::string getName() const;
    // With this text in the place of the count.
    std::string getDescription(const std::string& count) const;

    bool isFinished() const { return mStage >= stageCount; }
    // What the player works at; the last one when all are collected.
    const Stage& getCurrentStage() const;
    bool isReached(int stage) const { return mCount >= stages.at(std::size_t(stage)).targetCount; }
    bool isReadyToCollect() const { return !isFinished() && isReached(mStage); }
    int getTotalCountOfPermittedYetNotCollected() const;
    int getTotalCollectedRewardScore() const;
};

// A stage that a trophy has reached.
struct TrophyProgress {
    int stage = 0, rewardScore = 0;
    std::string name;
};
