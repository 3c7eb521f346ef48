#include "Classes/Developer/OlderMenu/MenuSkill.h"

#include "Classes/Core/RandomCenter.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

bool SkillView::init(const Skill& skill)
{
    constexpr Size size{136, 210};
    if (!SkillView5::init(skill))
        return false;
    setContentSize(size);
    getCard()->setPosition(size.width / 2, size.height / 2);
    getCard()->setScale(size.height / GearCell::size.height);
    return true;
}

bool MenuSkill::init(std::function<void()> upgraded)
{
    whenUpgraded = std::move(upgraded);
    if (!MenuSkill5::init([] {}))
        return false;
    checkDefaultShow();
    return true;
}

// The skill in use, unless another one has more to gain.
void MenuSkill::checkDefaultShow()
{
    std::vector<SkillView*> better;
    for (Widget* item : getList()->getItems()) {
        auto* cell = static_cast<SkillView*>(item);
        const GearLooks looks = cell->getLooks();
        if (looks.used && looks.level < looks.maxLevel)
            return;
        if (looks.unlocked && looks.level < looks.maxLevel)
            better.push_back(cell);
    }
    if (better.empty())
        return;
    SkillView* chosen =
        better[std::size_t(RandomCenter::In().getRandOfEvent(0, true)) % better.size()];
    setCurrentSelectedEquip(chosen);
    getList()->jumpToItem(getList()->getIndex(chosen), {0.5f, 0.5f}, {0.5f, 0.5f});
}
