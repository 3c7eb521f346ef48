#pragma once

// The data version of the player's save: which build's layout his database follows. 0 means that
// there is no save yet.
class GameDataManager {
public:
    static GameDataManager& getInstance();
    static void releaseInstance();

    int getVersionCode() const { return version; }
    // On disk when it returns.
    void setVersionCode(int code);

private:
    GameDataManager();
    int version;
};
