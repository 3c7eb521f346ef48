#pragma once

#include <string>

class InitDataStrategy_abstract;

// Decides by the data version how the player's data is made ready, and remembers which versions of
// the game ran on this device.
class ChooseVersionManager {
public:
    static std::string getUserDefaultKeyForVersionCode(int version);
    static void recordEnterVersionLocally(int version);
    static bool hasRecoredEnterVersionLocally(int version);

    static bool shouldUpdateLocalDatabase();
    // Once a login, when the game may be entered.
    static void enterVersionCommon();
    // The same on the calling thread, which waits for the data.
    static void enterVersion311();

    static void uploadDataForAnalytics(const std::string& what, const std::string& token);

    // Made at the first call, until destroyed.
    static InitDataStrategy_abstract& getInitDataStrategyModel();
    static void destroyInitDataStrategyModel();
    static void resetWhenSwitchAccount() { destroyInitDataStrategyModel(); }
};
