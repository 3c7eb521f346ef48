#pragma once

// The places where the player's chests wait.
// NOT_BUILT_YET: chests; there is no place for one.
class OpenChestDataManager {
public:
    static OpenChestDataManager& getInstance()
    {
        static OpenChestDataManager instance;
        return instance;
    }
    void initData_auto_network() {}
};
