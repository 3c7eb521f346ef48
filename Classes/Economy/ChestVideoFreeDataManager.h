#pragma once

// The chests that the shop gives for watching a video.
// NOT_BUILT_YET: these chests; there is none.
class ChestVideoFreeDataManager {
public:
    static ChestVideoFreeDataManager& getInstance()
    {
        static ChestVideoFreeDataManager instance;
        return instance;
    }
};
