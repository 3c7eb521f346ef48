#pragma once

// Copies of the preferences, kept from before the player's data changed its layout.
class UserDefaultUtils {
public:
    // "UserDefault_v212.xml", beside the preferences and in the writable folder. A different copy
    // of that name is put aside first. False when there is none in the writable folder now.
    static bool backupOldVersionUserDefault(int version);
    // The same as "UserDefault_beta_v376.xml".
    static bool backUpBetaVersionUserDefault(int version);

    // The game goes on with the copy that was made before the upgrade.
    static void rollbackUserDefault();
};
