#pragma once

#include <functional>
#include <string>

// Grants the packs that the store sold.
// NOT_BUILT_YET: store packs; nothing is sold, so nothing is ever restored.
class IAPUtils {
public:
    static IAPUtils& getInstance()
    {
        static IAPUtils instance;
        return instance;
    }
    void initIAP() {}
    void distributeRestoreSku() {}
    // Asks the store once a run for purchases that were paid but never handed out.
    void checkNotFinished_callOnlyOnce() {}
    void distribute(const std::string& /*product*/, const std::function<void(bool)>& done,
                    bool /*restored*/)
    {
        if (done)
            done(false);
    }
};
