#include "Classes/Scenes/DressingRoom/GearCell.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/Tools.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "engine/scene/Actions.h"

#include <array>
#include <cmath>

using namespace engine;

namespace {

constexpr int inUseText = 34, ownedText = 318, boxText = 2414, prizeText = 2415;
constexpr std::array<const char*, 5> qualityPanels = {
    "itemWhitePanel", "itemGreenPanel", "itemBluePanel", "itemPurplePanel", "itemYellowPanel"};
constexpr float starWidth = 21;
constexpr Color white{255, 255, 255}, tooDear{255, 120, 104};
const char* const numberFont = "ResourcesV300/font/built titling rg.ttf";

const char* starPicture(int star, int level)
{
    if (level >= 2 * star + 2)
        return "equipmentsSTAR1.png";
    return level == 2 * star + 1 ? "equipmentsSTAR2.png" : "equipmentsSTAR0.png";
}

} // namespace

bool GearCell::init(const char* file)
{
    if (!Widget::init())
        return false;
    setContentSize(size);
    card = LoadEffect::createAnimate(file);
    if (!card)
        return false;
    card->setPosition(size.width / 2, size.height / 2);
    addChild(card);
    card->play("play");

    const GearLooks looks = getLooks();
    setName(looks.picture.substr(0, looks.picture.rfind('.'))); // "Racket-Basic", for scripts
    nodeNamed<Sprite>(card, "itemIconSprite")->setPicture(looks.picture);
    if (looks.quality >= 1 && looks.quality <= int(qualityPanels.size()))
        nodeNamed(card, qualityPanels[looks.quality - 1])->setVisible(true);
    addUnlockBadge(looks);
    enableButtonScaleAct(nodeNamed<Button>(card, "itemBuyButton"), 0.1f);
    refreshUI();
    return true;
}

// Where it comes from, unless it is simply for sale.
void GearCell::addUnlockBadge(const GearLooks& looks)
{
    if (looks.unlockType == 3)
        Tools::createSprite("newyearbox.png", {45, 80}, card)->setScale(0.18f);
    if (looks.unlockType == 1)
        Tools::createSprite("shop_chest_4.png", {45, 87}, card)->setScale(0.22f);
    if (looks.unlockType != 0 || looks.unlockValue < 2)
        return;
    Sprite* badge = Tools::createSprite("smallICON_lv-middle.png", {45, 80}, card);
    badge->setScale(0.8f);
    Text* level = Text::create(getNumString(looks.unlockValue), numberFont, 20);
    level->setPosition(badge->getContentSize().width / 2, badge->getContentSize().height / 2);
    badge->addChild(level);
}

void GearCell::refreshUI()
{
    const GearLooks looks = getLooks();
    nodeNamed(card, "itemLockPanel")->setVisible(!looks.unlocked);
    setStateSign(looks);
    setLevelStar(looks);
    setNameText(looks);
    setButtonUI(looks);
    setUpgradeState(looks);
}

void GearCell::refreshPrice()
{
    setButtonUI(getLooks());
}

void GearCell::setStateSign(const GearLooks& looks)
{
    Node* place = nodeNamed(card, "stateNode");
    place->removeAllChildren();
    const char* sign = !looks.unlocked ? "EquipHint_locked.png"
                       : looks.used    ? "EquipHint_equipped.png"
                       : !looks.seen   ? "EquipHint_new.png"
                                       : nullptr;
    if (sign)
        Tools::createSprite(sign, {}, place);
}

// Each stands for two levels.
void GearCell::setLevelStar(const GearLooks& looks)
{
    Node* stars = nodeNamed(card, "itemStarPanel");
    stars->setVisible(looks.maxLevel > 0);
    nodeNamed(card, "maxText")->setVisible(looks.maxLevel > 0 && looks.level == looks.maxLevel);
    stars->removeAllChildren();
    const float first = (stars->getContentSize().width - float(looks.quality - 1) * starWidth) / 2;
    for (int star = 0; star < looks.quality; ++star)
        Tools::createSprite(starPicture(star, looks.level), {first + starWidth * float(star), 14},
                            stars);
}

void GearCell::setNameText(const GearLooks& looks)
{
    localizeText(nodeNamed<Text>(card, "itemNameText"), looks.name, 20);
}

void GearCell::setButtonUI(const GearLooks& looks)
{
    const bool usable = looks.unlocked && !looks.used;
    nodeNamed(card, "itemBuyButton")->setVisible(selected && usable);

    // What comes in boxes or has to be won has no price.
    const bool forSale = looks.unlocked || looks.unlockType == 0;
    const bool priced = !looks.owned && looks.currency != Price::store && forSale;
    auto* coin = nodeNamed<Sprite>(card, "itemCoinIconSprite");
    auto* price = nodeNamed<Text>(card, "itemPriceText");
    auto* words = nodeNamed<Text>(card, "middleText");
    coin->setVisible(priced);
    price->setVisible(priced);
    words->setVisible(!priced);
    if (priced) {
        const UserInfo player = GameDataBaseManager::getInstance().getUserInfo();
        coin->setPicture(looks.currency == Price::diamonds ? "diamondCOIN.png"
                                                           : "Icon-Coin-small.png");
        price->setString(getNumString(looks.price));
        price->setTextColor(canPay(player, looks.price, looks.currency) ? white : tooDear);
    } else if (looks.owned) {
        const int state = looks.used ? inUseText : selected && usable ? looks.useText : ownedText;
        localizeText(words, getStringWithId(state), 30);
    } else if (looks.currency != Price::store) {
        localizeText(words, getStringWithId(looks.unlockType == 3 ? boxText : prizeText), 26);
    } else {
        words->setString(looks.storePrice);
    }
}

void GearCell::setUpgradeState(const GearLooks& looks)
{
    const bool better = looks.owned && looks.canUpgrade;
    if (better && !upgradeHint) {
        upgradeHint = LoadEffect::createAnimate("ANM_Dot_LevelUp.csb");
        if (!upgradeHint)
            return;
        upgradeHint->setPosition(-43.51f, -36.52f);
        upgradeHint->setScale(0.8f);
        card->addChild(upgradeHint);
        upgradeHint->playLoop("Ready_Loop");
    }
    if (upgradeHint)
        upgradeHint->setVisible(better);
}

void GearCell::setSelected(bool now)
{
    selected = now;
    nodeNamed(card, "itemSelectPanel")->setVisible(selected);
    refreshPrice();
}

void GearCell::onTapped(std::function<void(GearCell&)> tapped)
{
    nodeNamed<Button>(card, "itemSelectButton")
        ->addClickListener([this, tapped = std::move(tapped)](Ref*) {
            const Ptr<GearCell> alive(this);
            tapped(*this);
        });
}

void GearCell::onButton(std::function<void(GearCell&)> pressed)
{
    nodeNamed<Button>(card, "itemBuyButton")
        ->addClickListener([this, pressed = std::move(pressed)](Ref*) {
            const Ptr<GearCell> alive(this);
            pressed(*this);
        });
}

void GearCell::playBought()
{
    const Node* button = nodeNamed(card, "itemBuyButton");
    LoadEffect* coins = LoadEffect::createAnimate("ANM_Bet.csb");
    if (!coins)
        return;
    coins->setPosition(button->getPosition() + Vec2{0, 32});
    button->getParent()->addChild(coins);
    coins->playThenDelete("IN");
}

void GearCell::playUpgraded()
{
    for (const char* name : {"itemIconSprite", "itemStarPanel"}) {
        Node* node = nodeNamed(card, name);
        if (node->countActions())
            continue;
        const float scale = node->getScale();
        node->runAction(sequence(
            {easeSineOut(scaleTo(0.1f, scale * 1.25f)), easeBackOut(scaleTo(0.3f, scale))}));
    }
}

std::string gainText(float value)
{
    char text[32];
    const bool whole = std::abs(value - std::round(value)) < 0.05f;
    std::snprintf(text, sizeof text, whole ? "%+.0f" : "%+.1f", double(value));
    return text;
}

void pay(int price, Price currency, const std::string& reason)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    if (currency == Price::diamonds)
        data.addDaimond_network(-price, reason, {});
    else
        data.addCoin_network(-price, reason, {});
}

bool canPay(const UserInfo& player, int price, Price currency)
{
    return player.canPay(price, static_cast<int>(currency));
}

void offerMissing(int price, Price currency)
{
    const UserInfo player = GameDataBaseManager::getInstance().getUserInfo();
    if (canPay(player, price, currency))
        return;
    if (currency == Price::diamonds)
        IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(price,
                                                                                      nullptr);
    else
        IapNewSystemUtil::popUpTipsWhenNotEnoughCoins_withCountOfCoinsToConsume(price, nullptr);
}
