#pragma once

#include "Classes/Character/Equip.h"
#include "Classes/Scenes/DressingRoom/GearCell.h"

// Something to wear.
class ItemView5 : public GearCell {
public:
    static ItemView5* create(const Equip& item) { return engine::make<ItemView5>(item); }
    bool init(const Equip& shown);
    const Equip& getItem() const { return item; }

    GearLooks getLooks() const override;
    GearUpgrade getUpgrade() const override;
    std::string getDescription() const override;
    void see() override { item.setActiveState(1); }
    void use(const Done& done) override;
    void buy(const Done& done) override;
    void upgrade(const Done& done) override;

private:
    void buyFromStore(const Done& done) const;
    Equip item;
};
