#include "Classes/Character/TalentDataManager.h"

#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_talentSystem.h"

#include <algorithm>

namespace {

std::unique_ptr<TalentDataManager> instance;

TalentModel readTalent(const engine::CppSQLite3Query& row)
{
    TalentModel talent;
    TalentBaseModel& base = talent.base;
    base.ID = row.getIntField("ID");
    base.Name = row.getStringField("Name");
    base.Desc = row.getStringField("Desc");
    base.Type = row.getIntField("Type");
    base.Value = static_cast<float>(row.getFloatField("Value"));
    base.UnlockType = row.getIntField("UnlockType");
    base.UnlockValue = row.getIntField("UnlockValue");
    base.BuyType = row.getIntField("BuyType");
    base.BuyValue = row.getIntField("BuyValue");
    base.ShowSwitch = row.getIntField("ShowSwitch");
    return talent;
}

std::vector<TalentModel> readTalents(const std::string& condition)
{
    std::vector<TalentModel> talents;
    auto query =
        GameDataBaseManager::getInstance().getQuery("SELECT * FROM TalentInfo" + condition + ";");
    for (; !query.eof(); query.nextRow())
        talents.push_back(readTalent(query));
    return talents;
}

std::string list(const std::vector<std::string>& values)
{
    std::string text = "[";
    for (const std::string& value : values)
        text += (text.size() > 1 ? "," : "") + value;
    return text + "]";
}

} // namespace

TalentModel TalentModel::group(int type)
{
    TalentModel model;
    model.base.ID = -1;
    model.base.Type = type;
    model.ownState = true;
    return model;
}

float TalentModel::getTalentVaule() const
{
    if (!isGroup())
        return base.Value;
    float sum = 0;
    for (const TalentModel& talent : children)
        sum += talent.base.Value;
    return sum;
}

bool TalentModel::getActiveState() const
{
    return isGroup() ? std::all_of(children.begin(), children.end(),
                                   [](const TalentModel& talent) { return talent.activeState; })
                     : activeState;
}

void TalentModel::setActiveState(bool seen)
{
    if (!isGroup()) {
        activeState = seen;
        ++changedCount;
        return;
    }
    for (TalentModel& talent : children) {
        if (talent.activeState == seen)
            continue;
        talent.setActiveState(seen);
        TalentDataManager::updateModelIntoDatabase(talent);
    }
}

void TalentModel::addTalentModel(const TalentModel& talent)
{
    if (talent.getTalentType() != getTalentType())
        return;
    children.push_back(talent);
    base = talent.base;
    base.ID = -1;
}

TalentDataManager& TalentDataManager::getInstance()
{
    if (!instance)
        instance = std::make_unique<TalentDataManager>();
    return *instance;
}

void TalentDataManager::releaseInstance()
{
    instance.reset();
}

void TalentDataManager::initFromDataBase_network()
{
    SocketSendMsgUtils_talentSystem::sendMsg_getAllTalentModelsArray(
        "TalentDataManager_initFromDataBase_network",
        [](bool success, const std::vector<NetModelSpace::UserTalentInfo>& states) {
            if (!success)
                return;
            std::vector<TalentModel> talents =
                readTalents(" WHERE ID >= 0 AND ID < " + std::to_string(states.size()));
            for (TalentModel& talent : talents) {
                const NetModelSpace::UserTalentInfo& state = states[talent.base.ID];
                talent.ownState = state.OwnState;
                talent.setActiveState(state.ActiveState);
            }
            getInstance().handleGroup(talents);
        });
}

void TalentDataManager::initFromDataBase_local()
{
    std::vector<TalentModel> talents = readTalents("");
    auto query = GameDataBaseManager::getInstance().getQuery("SELECT * FROM UserTalentInfo;");
    for (; !query.eof(); query.nextRow()) {
        const int ID = query.getIntField("ID", -1);
        if (ID < 0 || ID >= static_cast<int>(talents.size()))
            continue;
        talents[ID].ownState = query.getIntField("OwnState") != 0;
        talents[ID].setActiveState(query.getIntField("ActiveState") != 0);
    }
    handleGroup(talents);
}

void TalentDataManager::handleGroup(const std::vector<TalentModel>& talents)
{
    learnedGroups.clear();
    unlearnedTalents.clear();
    for (const TalentModel& talent : talents) {
        if (talent.ownState)
            addTalentModelToLearnedVector(talent);
        else
            unlearnedTalents.push_back(talent);
    }
    setTalentDataType(unlearned);
}

void TalentDataManager::addTalentModelToLearnedVector(const TalentModel& talent)
{
    const int type = talent.getTalentType();
    auto group = std::find_if(learnedGroups.begin(), learnedGroups.end(),
                              [&](const TalentModel& it) { return it.getTalentType() == type; });
    if (group == learnedGroups.end())
        group = learnedGroups.insert(group, TalentModel::group(type));
    group->addTalentModel(talent);
}

void TalentDataManager::setTalentDataType(EN_TANLENT_DATA_TYPE type)
{
    if (type == shown)
        return;
    shown = type;
    if (delegate)
        delegate->switchTalentDataTypeSucceed();
}

std::vector<TalentModel>* TalentDataManager::getCurrentTalentData()
{
    if (shown == none)
        return nullptr;
    return shown == learned ? &learnedGroups : &unlearnedTalents;
}

int TalentDataManager::getCurrentCountOfModels()
{
    const auto* current = getCurrentTalentData();
    return current ? static_cast<int>(current->size()) : 0;
}

bool TalentDataManager::learnTalent(int ID)
{
    const auto found =
        std::find_if(unlearnedTalents.begin(), unlearnedTalents.end(),
                     [&](const TalentModel& talent) { return talent.base.ID == ID; });
    if (found == unlearnedTalents.end())
        return false;
    TalentModel talent = *found;
    talent.ownState = true;
    talent.setActiveState(false);
    // The server has done the same.
    talent.setActiveStateChangedCount(1);
    unlearnedTalents.erase(found);
    addTalentModelToLearnedVector(talent);
    updateModelIntoDatabase(talent);
    if (delegate)
        delegate->learnTalentDataRefreshedCallback(talent);
    return true;
}

void TalentDataManager::activateTalent(TalentModel& talent)
{
    if (talent.getActiveState())
        return;
    talent.setActiveState(true);
    updateModelIntoDatabase(talent);
}

const TalentModel* TalentDataManager::getLearnedTalentModelWithType(int type) const
{
    for (const TalentModel& group : learnedGroups)
        if (group.getTalentType() == type)
            return &group;
    return nullptr;
}

int TalentDataManager::getCountOfLearnedTalents() const
{
    std::size_t count = 0;
    for (const TalentModel& group : learnedGroups)
        count += group.getChildren().size();
    return static_cast<int>(count);
}

int TalentDataManager::getCountOfUnlockedTalentsByLevel(int level) const
{
    const auto unlocked = std::count_if(
        unlearnedTalents.begin(), unlearnedTalents.end(), [&](const TalentModel& talent) {
            return talent.base.UnlockType == 0 && talent.base.UnlockValue <= level;
        });
    return static_cast<int>(unlocked) + getCountOfLearnedTalents();
}

bool TalentDataManager::hasNewTalentUnlockedAfterCharacterUpgrade(int before, int now) const
{
    return getCountOfUnlockedTalentsByLevel(before) < getCountOfUnlockedTalentsByLevel(now);
}

bool TalentDataManager::isAnyLeanedTalentsHasNotBeenClicked() const
{
    return std::any_of(learnedGroups.begin(), learnedGroups.end(),
                       [](const TalentModel& group) { return !group.getActiveState(); });
}

void TalentDataManager::accumulateLearnedTalentValuesForSameType(TalentSums& sums) const
{
    for (const TalentModel& group : learnedGroups) {
        const int type = group.getTalentType();
        if (type >= 0 && type < talentTypeCount)
            sums[type] += group.getTalentVaule();
    }
}

void TalentDataManager::forEachTalent(const std::function<void(TalentModel&)>& visit)
{
    for (TalentModel& group : learnedGroups)
        for (TalentModel& talent : group.getChildren())
            visit(talent);
    for (TalentModel& talent : unlearnedTalents)
        visit(talent);
}

void TalentDataManager::uploadTalentsActiveStateToServer_network()
{
    std::vector<std::string> states, changes;
    std::vector<int> changedIDs;
    forEachTalent([&](TalentModel& talent) {
        const std::string state = talent.getActiveState() ? "1" : "0";
        states.push_back(state);
        // Set and set back since it was loaded is no change.
        const int changed = talent.getActiveStateChangedCount() - 1;
        if (changed > 0 && changed % 2 == 1) {
            changes.push_back("[" + std::to_string(talent.base.ID) + ", " + state + "]");
            changedIDs.push_back(talent.base.ID);
        }
    });
    if (changes.empty())
        return;
    const auto dataOf = [](const std::string& talents) { return "{\"talents\":" + talents + "}"; };
    const std::string all = list(states), part = list(changes);
    if (all.size() < part.size()) {
        SocketSendMsgUtils_talentSystem::sendMsg_setTalentActivateState_updateAllTalentModels(
            "all", dataOf(all), {});
        return;
    }
    SocketSendMsgUtils_talentSystem::
        sendMsg_setTalentActivateState_updateActivateStateChangedTalentModels(
            "part", dataOf(part), [changedIDs](bool success) {
                if (!success || !instance)
                    return;
                instance->forEachTalent([&](TalentModel& talent) {
                    if (std::count(changedIDs.begin(), changedIDs.end(), talent.base.ID))
                        talent.setActiveStateChangedCount(1);
                });
            });
}

void TalentDataManager::updateModelIntoDatabase(const TalentModel& talent)
{
    if (talent.isGroup())
        return;
    GameDataBaseManager::getInstance().update(
        "UPDATE UserTalentInfo SET ActiveState = " + std::to_string(talent.getActiveState()) +
        ", OwnState = " + std::to_string(talent.ownState) +
        " WHERE ID = " + std::to_string(talent.base.ID) + ";");
}
