#pragma once

#include <string>

// Where a phone keeps the preferences, and their copies from before the player's data changed its
// layout.
class UserDefaultUtils {
public:
    // "/data/data/<package>/shared_prefs/"; "" when the host names no package.
    static std::string getFolderFullPathForUserDefault_Android();
    static std::string getFullPathForUserDefault_Android();
    // Before their first use on a phone. Those that earlier builds wrote into the writable folder
    // move there; where they can't, they go on serving where they are.
    static void openUserDefault_Android();

    // "UserDefault_v212.xml", beside the preferences and in the writable folder. A different copy
    // of that name is put aside first. False when there is none in the writable folder now.
    static bool backupOldVersionUserDefault(int version);
    // The same as "UserDefault_beta_v376.xml".
    static bool backUpBetaVersionUserDefault(int version);

    // The game goes on with the copy that was made before the upgrade.
    static void rollbackUserDefault();
};
