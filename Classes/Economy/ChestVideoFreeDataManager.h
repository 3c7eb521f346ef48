#pragma once

#include "Classes/Core/CommonModels.h"

#include <functional>
#include <memory>
#include <vector>

// One of the day's free chests.
struct ChestVideoFreeModel {
    int orderId = 0, chestId = -1;
    // What the chest is sure to hold: the most of it, and its picture
    int rewardMaximum = 0;
    CommonModels::ImageNameWithScale picture;
};

// The chests that the shop gives for watching a video: so many a day, each some time after the one
// before. The server keeps how many were taken and when the next one comes.
class ChestVideoFreeDataManager {
public:
    enum State { allTaken = 0, waiting = 1, ready = 2 };
    // Where the host shows the video
    static constexpr const char* videoPlace = "free";

    static ChestVideoFreeDataManager& getInstance();
    static void destroyInstance();
    ChestVideoFreeDataManager();

    State getState() const;
    int getSecondsLeft() const;
    // The next one; any when all are taken.
    const ChestVideoFreeModel& getNext() const;
    // Seconds after the chest before.
    static int getChestFreeCdTime(int orderId);

    // The video was watched to its end: gives and shows the chest.
    void takeNext_network(const std::function<void(bool success)>& done);

private:
    int getTakenToday() const;
    std::vector<ChestVideoFreeModel> chests;
    bool taking = false;
};
