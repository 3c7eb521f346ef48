#pragma once

#include "Classes/Events/LevelActivityRules.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserLevelInfo.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// A level of the season's map, and how far the player is with it.
struct SeasonLevel {
    enum Type { match, boss, gift }; // a gift is collected without a match
    enum Reward {
        nothing = -1,
        coins,
        diamonds,
        tickets,
        stamina,
        chest,
        firstItem,
        lastItem = 11
    };
    enum State { open, won, collected };

    int ID = 0, Level = 0, LevelType = match, RewardType = nothing, RewardValue = 0, AIID = 0,
        AIDressID = 0, APCost = 0;
    int FinishState = open, ProgressReward = 0; // 1: the treasure that it unlocks is taken
    std::string head;                           // the opponent's, a picture

    bool isPrizeReady() const { return FinishState == won && RewardType != nothing; }
};

// A chest on the bar above the map.
struct SeasonTreasure {
    int ID = 0, UnlockLevel = 0, RewardID = 0;
};

// The player's way through the season's map. The levels come from the design tables, how far he is
// from the server; a change is there once the server has accepted it. The levels are there after
// the start, if that went well, and else once checkAndLoadCoreData_network has brought them.
class LevelActivityDataManager {
public:
    using Done = std::function<void(bool success)>;
    enum Stage { announced = season::announced, playable = 1, summary = 2, over = season::over };

    static LevelActivityDataManager& getInstance();
    static void destroyInstance();

    void checkTimeAndInit_network(const Done& done);     // in the start's batch
    void checkAndLoadCoreData_network(const Done& done); // again, if that failed

    // The levels as designed, with what the server has told of the player.
    void readLevels(const SocketSendMsgUtils_UserLevelInfo::Levels& progress);

    static bool isReachedUserLevel();
    int getActiviyStage() const; // always as of now
    std::int64_t getLeftedSeconds_PlayableBegin() const;
    std::int64_t getLeftedSeconds_PlayableOver() const;

    const std::vector<SeasonLevel>& getLevels() const { return levels; }
    // Null when there is none of that number.
    const SeasonLevel* getLevel(int level) const;
    const std::vector<SeasonTreasure>& getTreasures() const { return treasures; }
    bool isReady(const SeasonTreasure& treasure) const;
    // Prizes and treasures that wait.
    int countReady() const;
    int getNewestFinishedLevelIndex() const; // 0: none
    int getCurrentLevelIndex() const;        // the one that is played next, or the last one
    // These three join an open batch.
    void completeNewestLevel_network(const Done& done);
    void getNormalRewards_network(int level, const Done& done);
    void getTreasure_network(int level, const Done& done);
    // The level whose end the map has still to show; 0: none. It is asked once.
    int takeLevelToAnimate();

    // Of today, on this phone.
    static int getCountOfLevelsCompletedToday();
    static int getPopOutPkgTimesOfLevelActivityToday();
    static void addOnePopOutPkgTimesOfLevelActivityToday();
    static void beginDay();

private:
    // `change` is done to the level once the server has it.
    void save(int level, void (*change)(SeasonLevel&), const Done& done);

    std::vector<season::Window> windows;
    std::vector<SeasonLevel> levels;
    std::vector<SeasonTreasure> treasures;
    int toAnimate = 0;
};
