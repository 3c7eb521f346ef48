#pragma once

#include <functional>
#include <string>
#include <vector>

enum class kPurchaseResult;
class Equip;
namespace engine {
class Node;
class NodeReader;
struct Touch;
class Value;
} // namespace engine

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
    // All of it on the calling thread, which waits for the data. The old version has no scene.
    static void loadWelcomeScene(EN_WELCOME_SCENE_VERSION version);

    // Texts. Dates and times are the player's own.
    static std::string getVersionStringForShowing();
    static std::string getCurrentDateString();                               // 2020-01-05_09:08:07
    static std::string getCurrentDateString_YMD();                           // 2020-01-05
    static std::string getLocalizedTimeStringWithTimeInSeconds(int seconds); // 09:08:07
    // The same up to a day, then days.
    static std::string getLocalizedTimeString_daysOrSeconds(int seconds);
    // -1: any. "error" for a number that is no colour.
    static std::string getHairColor(int index);
    static std::string getSkinColor(int index);
    // Text ids
    static int getLocalizedTalentTypeStringId(int talentType);
    static int getLocalizedTalentTypeDescriptionStringId(int talentType);

    static int getNeededDiamondsCountToBuyCoins(int coins);
    // Both ends included.
    static int getRandomInt(int low, int high);
    // "" for a value that a table can't hold.
    static std::string getSqlStringFromValue(const engine::Value& value);
    // A member of a JSON object, as compact JSON; "" when there is none.
    static std::string getLeafJsonStringFromContainerJsonStringWithKey(const std::string& json,
                                                                       const std::string& key);
    // The elements of a JSON array, likewise; none for anything else.
    static std::vector<std::string>
    getLeafJsonStringVectorFromContainerJsonStringWithKey(const std::string& json);

    // Nodes: in Scenes/Common/NodeTools.cpp

    // Makes a node that is wider than its parent fit into it.
    static void makeNodeAutoResizeToItsParentWidthWithMargin(engine::Node* node, float margin);
    // Scene files may name the class from now on.
    static void registerClassWithName(const std::string& name, engine::NodeReader* (*reader)());
    static engine::Node* registerClassWithNameAndCreateNodeFromCsb(const std::string& name,
                                                                   engine::NodeReader* (*reader)(),
                                                                   const std::string& sceneFile);
    static bool isTouchedNode(const engine::Node* node, const engine::Touch& touch);

    // The main menu shows the player's record anew, or opens the panel where a task is done.
    static void notifyMenuLayerChangedCoreData();
    static void gotoTaskWithGoalType(int goal);

    // Something won flies over the running scene: in Scenes/Common/Rewards.cpp. `done` may be
    // empty.
    using Done = std::function<void()>;
    static void playGetGoldCoinsAnim(int amount, const Done& done);
    static void playGetTicketsAnim(int amount, const Done& done);
    static void playGetBadmintonBallAnim(int amount, const Done& done);
    static void playGetDiamondsAnim(int amount, const Done& done);
    static void playGetLevelActivityPhysicalPower(int amount, const Done& done);
    static void playGetEquipsAnim(const std::string& icon, const std::string& name, int blocks,
                                  const Done& done);

    // Gives the player a chest and shows what it held. Without a chest (-1) or when the server
    // refuses, `done` gets false and nothing shows.
    static void
    popUpLayerChestOpeningAndDistributeAwards_network(int chestId, const Done& closed,
                                                      const std::function<void(bool success)>& done,
                                                      bool mayDoubleDiamonds);

    // The player puts something on. False when he doesn't own it.
    static bool makePlayerWearEquip_local(const Equip& item);
    static void makePlayerWearEquip_raw_local(const Equip& item); // whoever owns it
    static void makePlayerWearEquip_network(const Equip& item,
                                            const std::function<void(bool success)>& done);
    static void makePlayerTryEquip(const Equip& item);

    // Buys from the store, with a spinner until it answers: in Scenes/Common/NodeTools.cpp.
    static void purchaseSkuWithCallback(const std::string& sku,
                                        const std::function<void(kPurchaseResult)>& done);
};
