#pragma once

// Grants the packs that the store sold.
// NOT_BUILT_YET: store packs; nothing is sold, so nothing is ever restored.
class IAPUtils {
public:
    static IAPUtils& getInstance()
    {
        static IAPUtils instance;
        return instance;
    }
    void distributeRestoreSku() {}
};
