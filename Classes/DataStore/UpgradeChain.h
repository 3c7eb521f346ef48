#pragma once

// Brings an older save up to date from the package: its design tables are replaced, and the
// player's tables keep their rows and get those that are new. A save is changed as a whole or not
// at all. Also takes over the design tables of other databases.
class AssemblerOfUpgradeChain {
public:
    // On the open save. False: nothing has changed.
    static bool startUpgrade(int version);

    // The package's tables are not those that the open save was last brought up to date from.
    static bool isPackageNewer();
};
