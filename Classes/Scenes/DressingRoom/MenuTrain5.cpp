#include "Classes/Scenes/DressingRoom/MenuTrain5.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_Equip_Common.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/DressingRoom/ItemView5.h"
#include "Classes/Scenes/DressingRoom/MenuSkill5.h"
#include "Classes/Scenes/DressingRoom/MenuTalent.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Scrolling.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace {

const char* const sceneFile = "MenuTrain/MenuTrain.csb";
constexpr int newItemText = 154, upgradeNowText = 411;
constexpr int hiddenUntilOwned = 7;
constexpr int noNewItem = 8;

struct PageLooks {
    const char* icon;
    int title;
};
constexpr auto pages = std::to_array<PageLooks>({{"Equipement-icon-Racket.png", 400},
                                                 {"Equipement-icon-Bady.png", 401},
                                                 {"Equipement-icon-clothes.png", 402},
                                                 {"Equipement-icon-short.png", 403},
                                                 {"Equipement-icon-socks.png", 398},
                                                 {"Equipement-icon-shoes.png", 399},
                                                 {"Equipement-icon-skin.png", 404},
                                                 {"Equipement-icon-skill.png", 443}});
static_assert(pages.size() == itemKindCount + 1, "each kind of items has a page, and the skills");

struct QualityColors {
    Color front, back;
};
constexpr QualityColors plain = {{23, 46, 58}, {14, 28, 35}};
constexpr std::array<QualityColors, 5> qualities = {{{{78, 76, 65}, {156, 156, 154}},
                                                     {{0, 63, 50}, {1, 139, 100}},
                                                     {{23, 46, 58}, {8, 159, 209}},
                                                     {{69, 54, 89}, {123, 92, 198}},
                                                     {{75, 58, 2}, {247, 192, 7}}}};

std::string holderName(int holder)
{
    return "itemHolder" + std::to_string(holder);
}

CharacterData& player()
{
    return *Global::In().m_player;
}

// What is shown of a kind, in the table's order.
std::vector<Equip> itemsOf(EquipType kind)
{
    std::vector<Equip> items;
    for (const auto& [ID, row] : GameDataBaseManager::getInstance().getItems(kind).base) {
        Equip item;
        item.init(kind, ID);
        if (row.UnlockType != hiddenUntilOwned || item.isOwned())
            items.push_back(item);
    }
    return items;
}

bool isAffordable(const Equip& item)
{
    const auto currency = static_cast<Price>(item.getBuyType());
    return !item.isOwned() && item.isUnlocked() && currency != Price::store &&
           canPay(GameDataBaseManager::getInstance().getUserInfo(),
                  static_cast<int>(item.getBuyValue()), currency);
}

} // namespace

bool MenuTrain5::init(Protocol_UserTreasureUI* shownAbove)
{
    if (!Layer::init())
        return false;
    treasure = shownAbove;
    initRootNode(sceneFile, true);
    bindGear("equipDescText");
    bindUI();
    return true;
}

void MenuTrain5::bindUI()
{
    Node* root = getRootNode();
    skillPanel = nodeNamed(root, "skillPanel");
    onTap("leftButton", [this] { onArrowBtnClicked(-1); });
    onTap("rightButton", [this] { onArrowBtnClicked(1); });
    onTap("talentBtn", [this] { onTalentClicked(); });
    nodeNamed<Widget>(root, "clickPanel")->addClickListener([this](Ref*) {
        onBackgroundClicked();
    });
    for (int i = 0; i <= skillPage; ++i) {
        Node* holder = nodeNamed(root, holderName(i));
        nodeNamed<Sprite>(holder, "typeIcon")->setPicture(pages[i].icon);
        nodeNamed<Widget>(holder, "panelHolder")->addClickListener([this, i](Ref*) {
            onEquipHolderClicked(i);
        });
    }
    refreshHolders();
}

void MenuTrain5::onBackgroundClicked()
{
    onPanelClicked();
    for (Node* page : skillPanel->getChildren()) {
        if (auto* skills = dynamic_cast<MenuSkill5*>(page))
            skills->onPanelClicked();
        if (auto* talents = dynamic_cast<MenuTalent*>(page))
            talents->clickBackgroundPanel();
    }
}

void MenuTrain5::refreshHolders()
{
    for (int i = 0; i <= skillPage; ++i) {
        const bool isItem = i < skillPage;
        const Equip& item = player().worn(static_cast<EquipType>(isItem ? i : 0));
        nodeNamed<Sprite>(nodeNamed(getRootNode(), holderName(i)), "equipSp")
            ->setPicture(isItem ? item.getPictureName() : player().skill.getPictureName());
        setHolderQulity(i, isItem ? item.getQuality() : 0);
    }
}

void MenuTrain5::setHolderQulity(int holder, int quality)
{
    const bool ranked = holder < static_cast<int>(EquipType::Skin) && quality >= 1 &&
                        quality <= static_cast<int>(qualities.size());
    const QualityColors& colors = ranked ? qualities[quality - 1] : plain;
    Node* node = nodeNamed(getRootNode(), holderName(holder));
    nodeNamed(node, "bg_front")->setColor(colors.front);
    nodeNamed(node, "bg_back")->setColor(colors.back);
}

void MenuTrain5::setHolderSelectedState(int page)
{
    for (int i = 0; i <= skillPage; ++i)
        nodeNamed(nodeNamed(getRootNode(), holderName(i)), "bg_selected")->setVisible(i == page);
}

void MenuTrain5::onEnterTransitionDidFinish()
{
    GearMenu::onEnterTransitionDidFinish();
    checkDefaultDisplayEquip();
}

// What is new comes first; otherwise any kind may, of which the player can buy something.
void MenuTrain5::checkDefaultDisplayEquip()
{
    Preferences& kept = preferences();
    const int kind = kept.getInt("newEquipType", noNewItem);
    if (kind >= 0 && kind < itemKindCount) {
        kept.setInt("newEquipType", noNewItem);
        showStuffCategory(kind, true, kept.getInt("newEquipID", -1));
        return;
    }
    std::vector<int> choice;
    for (int page = 0; page < itemKindCount; ++page)
        if (std::ranges::any_of(itemsOf(static_cast<EquipType>(page)), isAffordable))
            choice.push_back(page);
    const int random = RandomCenter::In().getRandOfEvent(0, true);
    const int page = choice.empty() ? random % itemKindCount
                                    : choice[static_cast<std::size_t>(random) % choice.size()];
    showStuffCategory(page, false, getWornID(page));
}

int MenuTrain5::getWornID(int page) const
{
    return page < skillPage ? player().worn(static_cast<EquipType>(page)).getEquipID() : -1;
}

void MenuTrain5::onArrowBtnClicked(int direction)
{
    clearSelected();
    int page = currentPage + direction;
    if (page < 0)
        page = itemKindCount - 1;
    if (page >= itemKindCount)
        page = 0;
    showStuffCategory(page, false, getWornID(page));
}

void MenuTrain5::onEquipHolderClicked(int page)
{
    clearSelected();
    showStuffCategory(page, false, getWornID(page));
}

void MenuTrain5::showPanels(bool title, bool items)
{
    nodeNamed(getRootNode(), "equipTypePanel")->setVisible(title);
    nodeNamed(getRootNode(), "equipInfoHolder")->setVisible(items);
    if (Node* before = upgradeTips.get())
        before->removeFromParent();
}

void MenuTrain5::showStuffCategory(int page, bool isNew, int selectID)
{
    if (page == currentPage)
        return;
    currentPage = page;
    skillPanel->removeAllChildren();
    if (treasure)
        treasure->ProtocolUserTreasureUI_showNode(Protocol_UserTreasureUI::blocks);
    showPanels(true, page != skillPage);
    if (page != skillPage)
        showItems(static_cast<EquipType>(page), isNew, selectID);
    else
        skillPanel->addChild(
            MenuSkill5::create(whileAlive(this, [](MenuTrain5& room) { room.refreshHolders(); })));
    localizeText(nodeNamed<Text>(getRootNode(), "equipTypeText"),
                 getStringWithId(pages[page].title));
    nodeNamed<Sprite>(getRootNode(), "equipIconSprite")->setPicture(pages[page].icon);
    setHolderSelectedState(page);
}

void MenuTrain5::showItems(EquipType kind, bool isNew, int selectID)
{
    ListView* list = getList();
    list->removeAllItems();
    showDescription();
    const std::vector<Equip> items = itemsOf(kind);
    int chosen = 0;
    for (int i = 0; i < static_cast<int>(items.size()); ++i) {
        auto* cell = ItemView5::create(items[i]);
        addCell(cell);
        if (items[i].getEquipID() != selectID)
            continue;
        chosen = i;
        setCurrentSelectedEquip(cell);
        // The bubble lies beside its card, on the side where the list has room: the first two
        // cards can't come to the middle.
        if (isNew)
            showNewEquipTips(cell, i < 2 ? 2 : 3);
    }
    list->jumpToItem(chosen, {0.5f, 0.5f}, {0.5f, 0.5f});
}

void MenuTrain5::showNewEquipTips(Node* cell, int kind)
{
    Tips* tips = Tips::create();
    tips->setTipsWithAutoClose(kind, newItemText, 4, false);
    tips->setPosition(GearCell::size.width / 2, 180);
    cell->addChild(tips);
    cell->setLocalZOrder(1); // above the card that the bubble covers
}

void MenuTrain5::onTalentClicked()
{
    if (currentPage == talentPage)
        return;
    onPanelClicked();
    skillPanel->removeAllChildren();
    showPanels(false, false);
    setHolderSelectedState(talentPage);
    currentPage = talentPage;
    skillPanel->addChild(MenuTalent::create());
    if (treasure)
        treasure->ProtocolUserTreasureUI_showNode(Protocol_UserTreasureUI::tickets);
}

// How many of them the player has.
std::string MenuTrain5::getDescriptionOfAll() const
{
    if (currentPage < 0 || currentPage >= itemKindCount)
        return "";
    const std::vector<Equip> items = itemsOf(static_cast<EquipType>(currentPage));
    const auto owned =
        std::count_if(items.begin(), items.end(), [](const Equip& item) { return item.isOwned(); });
    return std::to_string(owned) + "/" + std::to_string(items.size());
}

void MenuTrain5::onSelected(GearCell* cell)
{
    if (const auto* shown = dynamic_cast<ItemView5*>(cell))
        player().tryEquipBelowOutfit(shown->getItem());
    else
        player().takeOffTryEquip();
}

void MenuTrain5::onSeen(GearCell& cell)
{
    const Equip& item = static_cast<ItemView5&>(cell).getItem();
    seen[itemKind(item.getEquipType()).user.name].push_back(item.getEquipID());
}

// Tells it once, to whoever sees it for the first time.
void MenuTrain5::onUpgradeOffered(Node& button)
{
    if (preferences().getBool("equipUpgradeTrainShowed"))
        return;
    preferences().setBool("equipUpgradeTrainShowed", true);
    Tips* tips = Tips::create();
    // Below it, where it covers neither the player nor his clothes.
    tips->setTipsWithAutoClose(1, upgradeNowText, 3, false);
    tips->setPosition(getRootNode()->convertToNodeSpace(button.convertToWorldSpace({20, 8})));
    getRootNode()->addChild(tips);
    upgradeTips = tips;
}

void MenuTrain5::onExitTransitionDidStart()
{
    player().takeOffTryEquip();
    GearMenu::onExitTransitionDidStart();
}

void MenuTrain5::onExit()
{
    GearMenu::onExit();
    if (seen.empty())
        return;
    SocketSendMsgUtils_Equip_Common::sendMsg_EquipCommon_setToServerForActiveStates("e_acts", seen,
                                                                                    {});
    seen.clear();
}
