#pragma once

#include "Classes/Character/Skill.h"
#include "Classes/Scenes/DressingRoom/GearCell.h"

// A special skill. The points that make it better are won in matches, with the skill in use.
class SkillView5 : public GearCell {
public:
    static SkillView5* create(const Skill& skill) { return engine::make<SkillView5>(skill); }
    bool init(const Skill& shown);
    const Skill& getSkill() const { return skill; }

    GearLooks getLooks() const override;
    GearUpgrade getUpgrade() const override;
    std::string getDescription() const override;
    void see() override { skill.setActiveState(1); }
    void use(const Done& done) override;
    void buy(const Done& done) override;
    void upgrade(const Done& done) override;
    void refreshUI() override;

private:
    // Part of its message
    virtual void countUpgrade() const;

    Skill skill;
};
