#pragma once

#include "Classes/Scenes/DressingRoom/MenuSkill5.h"
#include "Classes/Scenes/DressingRoom/SkillView5.h"

// A skill in the older menu: smaller, and no trophy counts what is done to it.
class SkillView : public SkillView5 {
public:
    static SkillView* create(const Skill& skill) { return engine::make<SkillView>(skill); }
    bool init(const Skill& skill);

private:
    void countUpgrade() const override {}
};

// The older menu's skills, behind its game modes. It opens with one that can still become better.
class MenuSkill : public MenuSkill5 {
public:
    static MenuSkill* create(std::function<void()> upgraded)
    {
        return engine::make<MenuSkill>(std::move(upgraded));
    }
    bool init(std::function<void()> upgraded);

private:
    void checkDefaultShow();
    SkillView5* createCell(const Skill& skill) const override { return SkillView::create(skill); }
    void onUpgraded() override { whenUpgraded(); }

    std::function<void()> whenUpgraded;
};
