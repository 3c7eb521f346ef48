#pragma once

#include "Classes/Scenes/DressingRoom/GearMenu.h"

class Skill;
class SkillView5;

// The dressing room's page of skills, of which the player takes one along.
class MenuSkill5 : public GearMenu {
public:
    // `used` hears when he has another one.
    static MenuSkill5* create(std::function<void()> used)
    {
        return engine::make<MenuSkill5>(std::move(used));
    }
    bool init(std::function<void()> used);
    void onExit() override;

protected:
    virtual SkillView5* createCell(const Skill& skill) const;

private:
    using Layer::init;
    void initAllSkills();
    std::string getDescriptionOfAll() const override;
    void onSeen(GearCell& cell) override;
    void onUsed() override { whenUsed(); }

    std::function<void()> whenUsed;
    std::vector<int> seen; // for the first time
};
