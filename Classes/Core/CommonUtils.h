#pragma once

// What several screens and the start of the game need.
class CommonUtils {
public:
    // The launch, once the engine runs.
    static void upgradeGameWhenNewVersionReleased();
    // Finds saves that an old build left in an older layout than they say. At most once ever.
    static void bugFixedForDomesticVersion();

    // After the login: makes the player's data ready on a thread of its own, then shows the welcome
    // scene.
    static void loadWelcomeScene_BetaVersion_async();
    static void loadWelcomScene_betaVersionInit();
    static void subThreadFunc_handleDatabase();
    // Saves from before the online game are sent to the server once.
    static void checkIfNeedUploadData();
    enum class EN_WELCOME_SCENE_VERSION { old, current };
    static void loadWelcomScene_loadScene(EN_WELCOME_SCENE_VERSION version);
};
