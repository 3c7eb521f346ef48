#pragma once

#include "Classes/Character/Equip.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

// What a pack holds: so much of a currency, an item to wear, or a game without ads.
struct IAPItem {
    enum Kind { coins, diamonds, tickets, equip, noAds };
    Kind kind = noAds;
    int amount = 0;
    int equipType = 0, equipId = 0;
    int ownedDiamonds = 0; // instead of an item that he has

    Equip getEquip() const;
    int getDiamondsForOwned() const;
    // Asks the server for it, or for so many times the amount.
    void distributeStuff(const std::string& reason, int times = 1) const;
};

// What the player gets for one product of the store.
struct IAPPacks {
    std::string name; // the reason of its changes
    std::string purchasedSaveKey;
    std::vector<IAPItem> items;
};

// Hands out what the player paid for in the store: once, whatever happens to the game between the
// payment and the server's answer. The store keeps a purchase until it is told that the player has
// it, and reports it again after the next start. Each delivery has a number, which the server keeps
// together with the goods, so one that was cut off tells whether it arrived. The number also says
// who pays: what one player bought waits for him, whoever plays on the phone meanwhile. Main thread
// only.
class IAPUtils {
public:
    using Done = std::function<void(bool success)>;

    static IAPUtils& getInstance();
    static void destroyInstance();
    ~IAPUtils();

    // Reads the packs; what is known already stays.
    void initIAP();
    // Nothing for a product without a pack.
    const std::vector<IAPItem>& getItems(const std::string& sku) const;

    // The player turns to the store, and back from it with nothing.
    void beginPurchase(const std::string& sku);
    void turnBack(const std::string& sku);
    // Something was bought. Without success the store keeps it.
    void distribute(const std::string& sku, const Done& done);
    // Something came by a code.
    void distributeForCode(const std::string& sku, const Done& done);
    // Whose purchase of it is paid, and not delivered yet.
    enum class Owed { nobody, player, another };
    static Owed whoIsOwed(const std::string& sku);

    // The store is asked what it still keeps, and goes through it: each product, then the end.
    void restoreBegins();
    void pushRestoreSku(const std::string& sku);
    void distributeRestoreSku();
    // Asks the store, too. `done` runs when all that it keeps for the player is delivered.
    void deliverWhatWaits(const Done& done);
    // At the main menu. The store is asked once an account, and again while a delivery is
    // unfinished.
    void checkNotFinished_callOnlyOnce();

private:
    void deliver(const std::string& delivery, const Done& done);
    static void settle(const std::string& delivery);
    // While the store still keeps what was delivered: after a second, then after twice as long.
    void askLater();

    std::map<std::string, IAPPacks> packs; // by product
    std::vector<std::string> restored;
    std::vector<Done> waiting; // for what is paid to be delivered
    bool asked = false, restoring = false, askAgain = false;
    int unanswered = 0; // times that the store was asked
    int timesAskedLater = 0;
    // Since the store was asked: its answer may still name them.
    std::set<std::string> settledSince;
};
