#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/DressingRoom/GearCell.h"

#include <vector>

namespace engine {
class ListView;
}

// A page of things that the player can buy, put on and make better, one of them chosen. Its scene
// file has a "listView", a file "equipUpgradePanel" and a text that describes the chosen one. One
// purchase at a time: what is tapped meanwhile, and a moment longer, buys nothing.
class GearMenu : public BaseLayer {
public:
    // A tap on the background
    void onPanelClicked() { setCurrentSelectedEquip(nullptr); }
    void clearSelected() { setCurrentSelectedEquip(nullptr); }
    void setCurrentSelectedEquip(GearCell* cell);
    void onUpgradeClickedCallBack();

    // Money may have come from elsewhere.
    void onEnter() override;

protected:
    void bindGear(const char* description);
    void addCell(GearCell* cell);
    void showDescription();
    void showUpgradePanel();
    engine::ListView* getList() const { return list; }

    virtual std::string getDescriptionOfAll() const = 0;
    virtual void onSelected(GearCell* /*or null*/) {}
    // It was no news before.
    virtual void onSeen(GearCell&) = 0;
    // The chosen one can be made better at once.
    virtual void onUpgradeOffered(engine::Node& /*button*/) {}
    // Something was put on, or bought and put on, perhaps on a page that is gone.
    virtual void onUsed() {}
    virtual void onUpgraded() {}

private:
    void itemClickedCallBack(GearCell& cell);
    void itemBuyCallBack(GearCell& cell);
    void finish();
    std::vector<GearCell*> getCells() const;

    engine::ListView* list = nullptr; // children
    engine::Text* description = nullptr;
    engine::Text* hint = nullptr;
    engine::Node* upgradePanel = nullptr;
    engine::Weak<GearCell> selected;
    bool waiting = false;
};
