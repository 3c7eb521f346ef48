#include "Classes/Scenes/DressingRoom/MenuSkill5.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserSkillInfo.h"
#include "Classes/Scenes/DressingRoom/SkillView5.h"
#include "engine/ui/Scrolling.h"

namespace {
constexpr int chooseText = 421;
}

bool MenuSkill5::init(std::function<void()> used)
{
    if (!Layer::init())
        return false;
    whenUsed = std::move(used);
    initRootNode("MenuTrain/MenuSkill5.csb", true);
    bindGear("skillDescText");
    initAllSkills();
    return true;
}

void MenuSkill5::initAllSkills()
{
    GearCell* inUse = nullptr;
    for (const auto& [ID, row] : GameDataBaseManager::getInstance().getSkillInfo().base) {
        Skill skill;
        skill.init(ID);
        auto* cell = createCell(skill);
        addCell(cell);
        if (skill.isUesState())
            inUse = cell;
    }
    setCurrentSelectedEquip(inUse);
    getList()->jumpToItem(getList()->getIndex(inUse), {0.5f, 0.5f}, {0.5f, 0.5f});
}

SkillView5* MenuSkill5::createCell(const Skill& skill) const
{
    return SkillView5::create(skill);
}

std::string MenuSkill5::getDescriptionOfAll() const
{
    return getStringWithId(chooseText);
}

void MenuSkill5::onSeen(GearCell& cell)
{
    seen.push_back(static_cast<SkillView5&>(cell).getSkill().getID());
}

void MenuSkill5::onExit()
{
    GearMenu::onExit();
    if (seen.empty())
        return;
    SocketSendMsgUtils_UserSkillInfo::sendMsg_UserSkillInfo_setToServerForActiveStates("acts", seen,
                                                                                       {});
    seen.clear();
}
