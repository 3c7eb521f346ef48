#include "Classes/Scenes/Shop/MenuShop.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/TallScreen.h"
#include "Classes/Scenes/Shop/BuyChestShopItem.h"
#include "Classes/Scenes/Shop/SellPopUpManager.h"
#include "engine/base/Events.h"
#include "engine/scene/Director.h"

#include <algorithm>
#include <array>
#include <string_view>

using namespace engine;

namespace {

const char* const sceneFile = "ResourcesV300/MenuShop.csb";
constexpr int anyPurchaseRemovesAds = 701, adsAreRemoved = 563;
constexpr int abovePanels = 99;
constexpr int moreDiamondsText = 408, moreCoinsText = 159;
constexpr float gap = 14, rowHeight = 384;

struct Section {
    const char* button;
    int textId;
    const char* firstCard;
};
// By EN_SCROLL_POSITION_WHEN_ENTER_SHOP. The last one is the end of the row.
constexpr std::array<Section, 4> sections = {{{"specialButtonNode", 432, "coins"},
                                              {"coinsButtonNode", 297, "coins"},
                                              {"diamondButtonNode", 430, "diamonds"},
                                              {"othersButtonNode", 53, "chest"}}};

struct Card {
    const char* name;
    const char* file;
    int type;
    bool forMoney = false; // or for a video
};
const Card cards[] = {
    {"coins0", "ANM_ShopBtn_2", BuyCoinsShopItem::free, true},
    {"coins3", "ANM_ShopBtn_2", BuyCoinsShopItem::coins55000},
    {"coins1", "ANM_ShopBtn_2", BuyCoinsShopItem::coins3000},
    {"coins2", "ANM_ShopBtn_2", BuyCoinsShopItem::coins21000},
    {"diamonds5", "ANM_ShopBtn_1", diamonds4600, true},
    {"diamonds0", "ANM_ShopBtn_1", diamonds60, true},
    {"diamonds1", "ANM_ShopBtn_1", diamonds130, true},
    {"diamonds2", "ANM_ShopBtn_1", diamonds360, true},
    {"diamonds3", "ANM_ShopBtn_1", diamonds850, true},
    {"diamonds4", "ANM_ShopBtn_1", diamonds1600, true},
    {"chest0", "ANM_ShopBtn_3", BuyChestShopItem::freeVideo, true},
    {"chest2", "ANM_ShopBtn_3", BuyChestShopItem::tickets},
    {"chest4", "ANM_ShopBtn_3", BuyChestShopItem::fineGear},
};

Widget* makeCard(const Card& card, ShopProtocol* shop)
{
    const std::string file = std::string("ANIMATIONS/T/") + card.file + ".csb";
    Node* item = loadScene(file);
    Panel* place = Panel::create();
    place->setName(card.name);
    if (!item)
        return place;
    handelWithFile(item);
    if (auto* coins = dynamic_cast<BuyCoinsShopItem*>(item))
        coins->initAfterLoadFromCsb(BuyCoinsShopItem::EN_BUY_COINS_TYPE(card.type), shop);
    else if (auto* diamonds = dynamic_cast<BuyDiamondsShopItem*>(item))
        diamonds->initAfterLoadFromCsb(EN_BUY_DIAMONDS_TYPE(card.type));
    else if (auto* chest = dynamic_cast<BuyChestShopItem*>(item))
        chest->initAfterLoadFromCsb(BuyChestShopItem::EN_BUY_CHEST_TYPE(card.type), shop);
    playTimeline(item, file, "On");
    place->setContentSize(item->getContentSize());
    place->addChild(item);
    return place;
}

} // namespace

void MenuShopButton::initAfterLoadFromCsb(int captionId, std::function<void()> clicked)
{
    setTextWithLanguage(nodeNamed<Text>(this, "PriceTxt02"), captionId);
    auto* button = nodeNamed<Button>(this, "button_0");
    enableButtonScaleAct(button, 0.1f);
    button->addClickListener([clicked = std::move(clicked)](Ref*) {
        SoundUtils::playSfx_whoosh();
        clicked();
    });
}

void MenuShopButton::setIsHighLighted(bool lit)
{
    nodeNamed<Button>(this, "button_0")
        ->loadTextureNormal(lit ? "Back-Button_ON.png" : "Buy-Button_OFF.png");
}

bool MenuShop::init(EN_SCROLL_POSITION_WHEN_ENTER_SHOP position, bool forMoney)
{
    if (!Layer::init())
        return false;
    sellsForMoney = forMoney;
    initRootNode(sceneFile, true);
    for (int i = 0; i < int(sections.size()); ++i)
        nodeNamed<MenuShopButton>(this, sections[i].button)
            ->initAfterLoadFromCsb(sections[i].textId, [this, i] { scrollTo(i, true); });
    tips = Tips::create();
    getRootNode()->addChild(tips, 1);
    onTap("helpBtn", [] {
        SellPopUpManager::createSellPopUpNoAdsAndAddToParentWithLocalZorder(
            Director::get().getRunningScene(), abovePanels, {});
    });
    fillList();
    nodeNamed(this, sections[diamonds].button)->setVisible(sellsForMoney);
    showAdsState();
    CustomEvents::get().add(
        "EVENT_anyIap", [this](const CustomEvent&) { showAdsState(); }, this);
    scrollTo(position, false);
    return true;
}

void MenuShop::onEnter()
{
    BaseLayer::onEnter();
    bool marked = false; // the player has seen it now
    CustomEvents::get().dispatch("EVENT_checkExclamtionOnShopButton", &marked);
}

void MenuShop::fillList()
{
    list = nodeNamed<ListView>(this, "ListViewMain");
    growCards(*list, rowHeight);
    list->setScrollBar(false);
    list->setPadding(gap);
    list->setItemsMargin(gap);
    int count = 0;
    for (const Card& card : cards) {
        if (card.forMoney && !sellsForMoney)
            continue;
        for (int i = 0; i < int(sections.size()); ++i)
            if (!firstCards[i] && std::string_view(card.name).starts_with(sections[i].firstCard))
                firstCards[i] = count + 1;
        list->pushBackCustomItem(makeCard(card, this));
        ++count;
    }
    for (int& first : firstCards)
        first = std::max(0, first - 1);
    list->doLayout();
    list->addScrollListener([this](Ref*, int event) { lightSectionInSight(event); });
}

void MenuShop::scrollTo(int section, bool animated)
{
    const bool toEnd = section == tickets;
    const int card = toEnd ? list->getIndex(list->getItems().back()) : firstCards[section];
    const float margin = gap / list->getContentSize().width;
    const Vec2 side{toEnd ? 1 - margin : margin, 0}, corner{toEnd ? 1.0f : 0, 0};
    movedByButton = true;
    light(section);
    if (animated)
        list->scrollToItem(card, side, corner);
    else
        list->jumpToItem(card, side, corner);
}

void MenuShop::light(int section)
{
    for (int i = 0; i < int(sections.size()); ++i)
        nodeNamed<MenuShopButton>(this, sections[i].button)->setIsHighLighted(i == section);
}

void MenuShop::lightSectionInSight(int scrollEvent)
{
    // A button's own section stays lit until a finger moves the row.
    if (list->isDragging())
        movedByButton = false;
    if (movedByButton || scrollEvent < ScrollView::scrolling)
        return;
    const int card = list->getIndex(list->getCenterItem());
    int section = tickets;
    while (section > coins && card < firstCards[section])
        --section;
    light(section);
}

void MenuShop::showAdsState()
{
    ADSdk& host = ADSdk::getInstance();
    setTextWithLanguage(nodeNamed<Text>(this, "TipsText"),
                        host.m_noAd ? adsAreRemoved : anyPurchaseRemovesAds);
    nodeNamed(this, "helpBtn")->setVisible(!host.m_noAd);
    const bool signs = !host.m_noAd && !host.getSwitchCn("removead") && host.getNoAdState();
    for (Widget* card : list->getItems())
        if (auto* item = findOfKind<BuyDiamondsShopItem>(card, "diamondsShopItem00"))
            item->setVisisbilityOfNoAdsIcon(signs);
}

void MenuShop::leadTo(int section, int textId)
{
    constexpr int tailUp = 1;
    scrollTo(section, true);
    tips->setPosition(nodeNamed(this, sections[section].button)->getPosition() + Vec2(0, -34));
    tips->setTipsWithAutoClose(tailUp, textId, 3, false);
}

void MenuShop::menuShopLayerShouldPopOutMoreDiamondsTips()
{
    leadTo(diamonds, moreDiamondsText);
}

void MenuShop::menuShopLayerShouldPopOutMoreCoinsTips()
{
    leadTo(coins, moreCoinsText);
}
