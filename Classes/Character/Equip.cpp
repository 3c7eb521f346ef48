#include "Classes/Character/Equip.h"

#include "Classes/Character/Dress.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Match/Simulation/LongTask.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "engine/files/Preferences.h"

#include <array>

namespace {

using Operation = EN_EQUIP_AND_SKILL_OPERATION_TYPE;

// What getting an item counts for, by EquipType.
struct Goals {
    int task, trophy;
};
constexpr auto goalsOfKinds = std::to_array<Goals>({{racketsTask, 21},
                                                    {headsAndOutfitsTask, 26},
                                                    {shirtsAndPantsTask, 22},
                                                    {shirtsAndPantsTask, 23},
                                                    {socksAndShoesTask, 25},
                                                    {socksAndShoesTask, 24},
                                                    {headsAndOutfitsTask, 20}});
static_assert(goalsOfKinds.size() == itemKindCount);
constexpr int teamOutfitsTrophy = 11, firstTeamOutfit = 3, lastTeamOutfit = 17;

bool isTeamOutfit(int skin)
{
    return skin >= firstTeamOutfit && skin <= lastTeamOutfit;
}

const Goals& goalsOf(EquipType kind)
{
    return goalsOfKinds.at(static_cast<std::size_t>(kind));
}

// What the names of its pictures begin with
std::string picturesOf(EquipType kind)
{
    return itemKindWords[static_cast<int>(kind)].pictures;
}

GameDataBaseManager& data()
{
    return GameDataBaseManager::getInstance();
}

} // namespace

void Equip::init(EquipType newKind, int newID)
{
    kind = newKind;
    ID = newID;
    if (isItem() && !isUnlocked() && getUnlockType() == 0 &&
        data().getUserLevel() >= getUnlockValue())
        data().unlockByLevel();
}

void Equip::init(const std::string& table, int newID)
{
    EquipType named = table == "-1" ? EquipType::none : EquipType::Racket;
    for (int type = 0; type <= skillKind; ++type)
        if (table == std::string(itemKindWords[type].table) + "Info")
            named = static_cast<EquipType>(type);
    init(named, newID);
}

std::string Equip::getPictureName() const
{
    if (!isItem())
        return "";
    std::string name = picturesOf(kind) + "-" + getName();
    // The one outfit with a picture for each sex.
    if (kind == EquipType::Skin && ID == outfit::blueVitality)
        name += Global::In().isPlayerMale() ? "M" : "F";
    return name + ".png";
}

std::string Equip::getMutiLanguageName() const
{
    // A team's outfit is called after its nation.
    constexpr int firstNationText = 512, lastNationText = 569;
    if (kind == EquipType::Skin && isTeamOutfit(ID))
        return getStringWithId(ID == lastTeamOutfit ? lastNationText
                                                    : firstNationText + ID - firstTeamOutfit);
    return isItem() ? getEquipName(picturesOf(kind) + getName()) : "";
}

int Equip::getQuality() const
{
    return isItem() ? design().Quality : 1;
}

int Equip::getUnlockType() const
{
    return isItem() ? design().UnlockType : 6;
}

int Equip::getBuyType() const
{
    return isItem() ? design().BuyType : 3;
}

int Equip::getBlockNum() const
{
    constexpr std::array<int, 6> blocks = {0, 0, 1, 3, 5, 10};
    const int quality = getQuality();
    return quality >= 0 && quality < static_cast<int>(blocks.size()) ? blocks[quality] : 0;
}

int Equip::getTalentType() const
{
    return isItem() && kind != EquipType::Skin ? level().TalentType : -1;
}

int Equip::geUpgradeCurrencyType() const
{
    return isItem() && kind != EquipType::Skin ? level().UpgradeCurrency : 3;
}

bool Equip::canUpgrade() const
{
    if (kind == EquipType::Skin)
        return false;
    if (!isItem())
        return true;
    const UserInfo player = data().getUserInfo();
    const ItemLevelBaseInfo next = level();
    return getEquipLevel() < getMaxLevel() && player.Level >= next.UpgradeLevel &&
           player.BlocksNum >= next.UpgradeBlock &&
           player.canPay(next.UpgradePrice, next.UpgradeCurrency);
}

ItemBaseInfo Equip::design() const
{
    return isItem() ? data().getItemBase(kind, ID) : ItemBaseInfo();
}

UserItemBaseInfo Equip::owned() const
{
    return isItem() ? data().getUserItem(kind, ID) : UserItemBaseInfo();
}

ItemLevelBaseInfo Equip::level() const
{
    return isItem() && kind != EquipType::Skin ? data().getItemLevel(kind, ID, getEquipLevel())
                                               : ItemLevelBaseInfo();
}

void Equip::set(const std::string& column, int value) const
{
    if (isItem())
        data().setUserItem(kind, ID, column, value);
}

void Equip::own_local() const
{
    for (const char* column : {"OwnState", "BuyState", "UnlockState", "ActiveState"})
        set(column, 1);
}

void Equip::upgrade() const
{
    set("Level", getEquipLevel() + 1);
}

void Equip::own() const
{
    const bool isNew = !isOwned();
    own_local();
    if (!isNew)
        return;
    own_taskHandle();
    own_taskHandle_network();
}

void Equip::send(const UserItemBaseInfo& row, Operation operation, const Done& done) const
{
    if (isItem())
        data().setUserItem_network(kind, row, operation, done);
    else
        answer(done, false);
}

void Equip::setUseState_network(bool used, const Done& done) const
{
    UserItemBaseInfo row = owned();
    row.UseState = used;
    send(row, Operation::setUseState, [item = *this, used, done](bool success) {
        if (success)
            item.setUseState(used);
        answer(done, success);
    });
}

void Equip::setActiveState_network(int state, const Done& done) const
{
    setActiveState(state);
    send(owned(), Operation::setActiveState, done);
}

void Equip::own_network(const Done& done) const
{
    grant("own_network", Operation::own, done);
}

void Equip::ownThenUse_network(const Done& done) const
{
    grant("ownThenUse_network", Operation::ownThenUse, done);
}

void Equip::upgrade_network(const Done& done) const
{
    UserItemBaseInfo row = owned();
    ++row.Level;
    send(row, Operation::upgrade, [item = *this, level = row.Level, done](bool success) {
        if (success)
            item.set("Level", level);
        answer(done, success);
    });
}

// A new item counts for the same tasks and trophies whichever way it came.
void Equip::grant(const std::string& batch, Operation operation, const Done& done) const
{
    const bool isNew = !isOwned();
    WWebSocketUtils::startCollect(batch);
    UserItemBaseInfo row = owned();
    row.ActiveState = row.OwnState = row.UnlockState = row.BuyState = 1;
    send(row, operation, {});
    if (isNew)
        own_taskHandle_network();
    WWebSocketUtils::endCollect([item = *this, isNew, done](bool success) {
        if (success)
            item.own_local();
        if (success && isNew)
            item.own_taskHandle();
        answer(done, success);
    });
}

void Equip::own_taskHandle() const
{
    if (!isItem())
        return;
    if (TaskCenter* tasks = Global::In().m_taskCenter.get()) {
        tasks->updateTask(goalsOf(kind).task, 1, true);
        if (getUnlockType() == 1)
            tasks->updateTask(boughtItemsTask, 1, true);
    }
    rememberAsNewest();
}

void Equip::own_taskHandle_network() const
{
    if (!isItem())
        return;
    if (kind == EquipType::Skin && isTeamOutfit(ID))
        TrophyFacadeTools::deltaAddCount_network(teamOutfitsTrophy, 1, {});
    TrophyFacadeTools::deltaAddCount_network(goalsOf(kind).trophy, 1, {});
}

void Equip::rememberAsNewest() const
{
    engine::preferences().setInt("newEquipID", ID);
    engine::preferences().setInt("newEquipType", static_cast<int>(kind));
}
