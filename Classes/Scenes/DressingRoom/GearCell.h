#pragma once

#include "engine/ui/Widgets.h"

#include <functional>
#include <string>

class LoadEffect;
struct UserInfo;

// Everything that can be bought has a price in one of these, as the tables number them.
enum class Price { coins, diamonds, store };

// What a cell shows of its thing. The sign of an unlock type says where it comes from.
struct GearLooks {
    std::string picture, name;
    int useText = 2402;                       // what the button says that puts it on
    int quality = 1, level = 0, maxLevel = 0; // no highest level: it can't be made better
    int unlockType = 0, unlockValue = 0;
    Price currency = Price::coins;
    int price = 0;
    std::string storePrice;
    bool owned = false, used = false, unlocked = false, seen = false, canUpgrade = false;
};

// What the next level gives, and what it takes.
struct GearUpgrade {
    std::string before, after;
    int playerLevel = 0;
    int pieces = 0, ownPieces = 0;
    const char* piecesPicture = "";
    Price currency = Price::coins;
    int price = 0;
};

// One thing in a list of the dressing room, in the colour of its quality: an item or a skill. It
// knows how its thing is bought, put on and made better; its menu says when. What the server has
// accepted is kept by the calls themselves: `done` is only there to show it, and may find the cell
// gone.
class GearCell : public engine::Widget {
public:
    using Done = std::function<void(bool success)>;
    static constexpr engine::Size size{152, 250};

    virtual GearLooks getLooks() const = 0;
    virtual GearUpgrade getUpgrade() const = 0;
    virtual std::string getDescription() const = 0;

    virtual void see() = 0; // it is no news any more
    virtual void use(const Done& done) = 0;
    // In one message: its price, and the thing itself, which is put on, too.
    virtual void buy(const Done& done) = 0;
    virtual void upgrade(const Done& done) = 0;

    virtual void refreshUI();
    void refreshPrice();
    // Shows its button, too, where there is something to do with it.
    void setSelected(bool selected);
    bool isSelected() const { return selected; }

    void onTapped(std::function<void(GearCell&)> tapped);
    void onButton(std::function<void(GearCell&)> pressed);
    void playBought();
    void playUpgraded();

protected:
    bool init(const char* file);
    LoadEffect* getCard() const { return card; }

private:
    using Widget::init;
    void setStateSign(const GearLooks& looks);
    void setLevelStar(const GearLooks& looks);
    void setNameText(const GearLooks& looks);
    void setButtonUI(const GearLooks& looks);
    void setUpgradeState(const GearLooks& looks);
    void addUnlockBadge(const GearLooks& looks);

    LoadEffect* card = nullptr; // children
    LoadEffect* upgradeHint = nullptr;
    bool selected = false;
};

// What something adds: "+3", "-2", "+1.5"
std::string gainText(float value);

// Takes the price from the player, on the server, as part of a batch.
void pay(int price, Price currency, const std::string& reason);
bool canPay(const UserInfo& player, int price, Price currency);
// Opens the way to more coins or diamonds.
void offerMissing(int price, Price currency);
