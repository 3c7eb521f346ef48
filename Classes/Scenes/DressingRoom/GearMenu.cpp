#include "Classes/Scenes/DressingRoom/GearMenu.h"

#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/Tools.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Scenes/Common/TallScreen.h"
#include "engine/base/TextPattern.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Scrolling.h"

#include <algorithm>

using namespace engine;

namespace {
constexpr Color enough{140, 208, 55}, missing{255, 92, 80};
// Whoever taps twice means it once.
constexpr float secondTap = 0.5f;
constexpr float rowHeight = 256;

constexpr int tryText = 2405, levelText = 2406, festiveText = 2407, prizeText = 2408,
              buyText = 2409, coinsText = 2410, diamondsText = 2411, bestText = 2412;

// What the player can do about a thing that can't be made better now.
std::string hintFor(const GearLooks& looks, const UserInfo& player)
{
    if (!looks.unlocked && looks.unlockType == 0)
        return fillText(getStringWithId(levelText), looks.unlockValue);
    if (!looks.unlocked)
        return getStringWithId(looks.unlockType == 3 ? festiveText : prizeText);
    if (looks.owned)
        return getStringWithId(looks.maxLevel > 0 ? bestText : tryText);
    if (looks.currency == Price::store || canPay(player, looks.price, looks.currency))
        return getStringWithId(buyText);
    return looks.currency == Price::diamonds
               ? fillText(getStringWithId(diamondsText), looks.price - player.DiamondsNum)
               : fillText(getStringWithId(coinsText), looks.price - player.CoinsNum);
}

// Also from a menu that was closed since: it would be paid twice.
bool isPaying()
{
    constexpr const char* batches[] = {"EquipView_itemBuyCallBack", "SkillView_itemBuyCallBack",
                                       "MenuEquiponUpgradeClickedCallBack",
                                       "MenuSkillonUpgradeClickedCallBack"};
    return std::ranges::any_of(batches, WWebSocketUtils::isWaitingFor);
}

void showCost(Node* panel, const char* text, int cost, bool isEnough)
{
    auto* number = nodeNamed<Text>(panel, text);
    number->setString(getNumString(cost));
    number->setTextColor(isEnough ? enough : missing);
}
} // namespace

void GearMenu::bindGear(const char* descriptionText)
{
    list = nodeNamed<ListView>(getRootNode(), "listView");
    growCards(*list, rowHeight);
    description = nodeNamed<Text>(getRootNode(), descriptionText);
    hint = nodeNamed<Text>(getRootNode(), "hintText");
    upgradePanel = nodeNamed(getRootNode(), "equipUpgradePanel");
    upgradePanel->setVisible(false);
    auto* button = nodeNamed<Button>(upgradePanel, "upgradeButton");
    enableButtonScaleAct(button, 0.1f);
    button->addClickListener([this](Ref*) {
        const Ptr<GearMenu> alive(this);
        onUpgradeClickedCallBack();
    });
}

void GearMenu::onEnter()
{
    BaseLayer::onEnter();
    DispatchMessageManager::registListenerForMessage_MainLayer(this, [this](int message) {
        if (message != DispatchMessageManager::refresh)
            return;
        for (GearCell* cell : getCells())
            cell->refreshPrice();
        showUpgradePanel();
    });
}

void GearMenu::addCell(GearCell* cell)
{
    cell->onTapped([this](GearCell& tapped) { itemClickedCallBack(tapped); });
    cell->onButton([this](GearCell& pressed) { itemBuyCallBack(pressed); });
    list->pushBackCustomItem(cell);
}

std::vector<GearCell*> GearMenu::getCells() const
{
    std::vector<GearCell*> cells;
    for (Widget* item : list->getItems())
        if (auto* cell = dynamic_cast<GearCell*>(item))
            cells.push_back(cell);
    return cells;
}

void GearMenu::itemClickedCallBack(GearCell& cell)
{
    if (cell.isSelected()) {
        if (!waiting)
            clearSelected();
        return;
    }
    SoundControl::sharedCenter().myPlayEffect("Inject");
    setCurrentSelectedEquip(&cell);
}

void GearMenu::setCurrentSelectedEquip(GearCell* cell)
{
    if (GearCell* before = selected.get(); before && before != cell)
        before->setSelected(false);
    selected = cell;
    if (cell) {
        if (!cell->getLooks().seen) {
            cell->see();
            onSeen(*cell);
            cell->refreshUI();
        }
        cell->setSelected(true);
    }
    showDescription();
    showUpgradePanel();
    onSelected(cell);
}

void GearMenu::showDescription()
{
    const GearCell* cell = selected.get();
    localizeText(description, cell ? cell->getDescription() : getDescriptionOfAll());
}

void GearMenu::showUpgradePanel()
{
    const GearCell* cell = selected.get();
    const GearLooks looks = cell ? cell->getLooks() : GearLooks();
    const UserInfo player = GameDataBaseManager::getInstance().getUserInfo();
    const bool canGrow = looks.owned && looks.level < looks.maxLevel;
    upgradePanel->setVisible(canGrow);
    hint->setVisible(!canGrow);
    if (!canGrow) {
        localizeText(hint, cell ? hintFor(looks, player) : getStringWithId(tryText));
        return;
    }
    const GearUpgrade next = cell->getUpgrade();
    nodeNamed<Text>(upgradePanel, "gainBeforeText")->setString(next.before);
    nodeNamed<Text>(upgradePanel, "gainAfterText")->setString(next.after);
    showCost(upgradePanel, "levelNumText", next.playerLevel, player.Level >= next.playerLevel);
    showCost(upgradePanel, "blockNumText", next.pieces, next.ownPieces >= next.pieces);
    showCost(upgradePanel, "coinNumText", next.price, canPay(player, next.price, next.currency));
    auto* pieces = nodeNamed<Sprite>(upgradePanel, "blockIconSprite");
    pieces->setPicture(next.piecesPicture);
    pieces->setVisible(next.pieces != 0);
    nodeNamed<Sprite>(upgradePanel, "currencyIconSprite")
        ->setPicture(next.currency == Price::diamonds ? "diamondCOIN.png" : "Icon-Coin-small.png");
    if (looks.canUpgrade)
        onUpgradeOffered(*nodeNamed(upgradePanel, "upgradeButton"));
}

void GearMenu::itemBuyCallBack(GearCell& cell)
{
    if (waiting || isPaying())
        return;
    const GearLooks looks = cell.getLooks();
    if (looks.owned) {
        SoundControl::sharedCenter().myPlayEffect("Inject");
    } else {
        SoundUtils::playSfx_buyButtonClicked();
        if (looks.currency != Price::store &&
            !canPay(GameDataBaseManager::getInstance().getUserInfo(), looks.price,
                    looks.currency)) {
            offerMissing(looks.price, looks.currency);
            return;
        }
    }
    waiting = true;
    const auto shown = whileAlive(
        this, [shown = Weak<GearCell>(&cell), isNew = !looks.owned](GearMenu& menu, bool success) {
            menu.finish();
            if (!success)
                return;
            menu.onUsed();
            const Ptr<GearCell> cell = shown.get();
            if (!cell || !cell->isRunning())
                return;
            for (GearCell* other : menu.getCells())
                other->refreshUI();
            if (isNew)
                cell->playBought();
            if (cell->isSelected())
                menu.setCurrentSelectedEquip(cell.get());
        });
    if (looks.owned)
        cell.use(shown);
    else
        cell.buy(shown);
}

void GearMenu::onUpgradeClickedCallBack()
{
    GearCell* cell = selected.get();
    if (waiting || !cell || isPaying())
        return;
    if (!cell->getLooks().canUpgrade) {
        SoundUtils::playSfx_commonButtonClicked();
        const GearUpgrade next = cell->getUpgrade();
        offerMissing(next.price, next.currency);
        return;
    }
    SoundUtils::playSfx_levelUp();
    waiting = true;
    cell->upgrade(whileAlive(this, [shown = Weak<GearCell>(cell)](GearMenu& menu, bool success) {
        menu.finish();
        const Ptr<GearCell> cell = shown.get();
        if (!success || !cell || !cell->isRunning())
            return;
        for (GearCell* other : menu.getCells())
            other->refreshUI();
        cell->playUpgraded();
        menu.showDescription();
        menu.showUpgradePanel();
        menu.onUpgraded();
    }));
}

void GearMenu::finish()
{
    runAction(sequence({delay(secondTap), call([this] { waiting = false; })}));
}
