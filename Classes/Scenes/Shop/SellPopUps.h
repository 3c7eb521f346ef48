#pragma once

#include "Classes/Character/Equip.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/Goals/OstrelTaskUtils.h"

#include <optional>
#include <vector>

// The player's figure as it would look in these clothes.
void showPlayerIn(engine::Node* place, const std::vector<Equip>& clothes);

// An offer of one product that fills the screen. It closes by itself when the product was bought,
// and stays when the player turned back.
class SellPopUp : public BaseLayer {
public:
    void setCloseCallback(std::function<void(bool bought)> closed) { onClosed = std::move(closed); }

protected:
    // The name is that of the statistics.
    bool open(const char* sceneFile, const char* name);
    virtual std::string getProduct() const = 0;
    virtual void purchaseSucceeded() {}
    // What the statistics hear of it: "click" when it opens, "close" when it closes.
    enum class Moment { opened, buyPressed, bought, closed };
    virtual void reportAt(Moment moment) const;
    void report(const char* action) const;
    void setText(const char* name, const std::string& words);

    // Whose tip may come when the player closes the offer.
    std::optional<EN_OSTREL_TASK_ENTRY_POINT> partnersEntry;

private:
    void buyCallBack();
    void closeCallBack();

    std::string name;
    std::function<void(bool bought)> onClosed;
    BackKeyEntry backKey;
    bool bought = false, asking = false;
};

// The starter pack: on its first day with more in it.
class SellPopUpLimit : public SellPopUp {
public:
    static SellPopUpLimit* create() { return engine::make<SellPopUpLimit>(); }
    bool init() override;

protected:
    std::string getProduct() const override;
    void purchaseSucceeded() override;
    void reportAt(Moment moment) const override;

private:
    // Below 0 the day is over.
    static int getSecondsLeft();
    void update();
};

class SellPopUpNoAds : public SellPopUp {
public:
    static SellPopUpNoAds* create() { return engine::make<SellPopUpNoAds>(); }
    bool init() override;

protected:
    std::string getProduct() const override;
};

// The five parts of the champion's suit. For those that the player has he gets diamonds.
class ChampionPackageLayerV5 : public SellPopUp {
public:
    static ChampionPackageLayerV5* create() { return engine::make<ChampionPackageLayerV5>(); }
    bool init() override;

    // Not once it was bought, or when he has all of it.
    static bool shouldShowChampionPackage_localLogic();
    static int caculateDiamondsCnt();

protected:
    std::string getProduct() const override;
    void purchaseSucceeded() override;
    // "click" for the buy button, "close" once it is bought.
    void reportAt(Moment moment) const override;

private:
    void showFigure();
    int compensation = 0;
};
