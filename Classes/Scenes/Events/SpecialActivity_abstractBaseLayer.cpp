#include "Classes/Scenes/Events/SpecialActivity_abstractBaseLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Events/SpecialActivityManager_abstract.h"
#include "Classes/Scenes/Shop/SellPopUps.h"
#include "engine/scene/Actions.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;
using namespace NameSpace_SpecialActivity;

namespace {

constexpr float inChest = 0.02f, flight = 0.6f, before = 1 / 6.0f;
constexpr int wasText = 204, nowText = 207;
constexpr float slotSize = 84;

struct Good {
    const char* picture;
    float scale;
};
// By IAPItem::Kind
constexpr Good currencies[] = {
    {"Icon-Golds.png", 0.6f}, {"diamondCOIN.png", 1}, {"Ticket Icon.png", 0.7f}};

} // namespace

bool SpecialActivity_abstractBaseLayer::init(const SpecialActiviyModel& offered, Closed closed,
                                             std::optional<Vec2> place)
{
    if (!Layer::init())
        return false;
    activity = offered;
    onClose = std::move(closed);
    from = place;
    const SpeicalActiviyLayer& looks = activity.speicalActiviyLayer;
    SoundUtils::playSfx_popUp();
    report("show");
    backKey.push(Global::In().m_keyBackControl.get(), "SpecialActivity_abstractBaseLayer_close",
                 [this] { close(); });
    initRootNode(looks.csbFile.c_str(), true);
    Node* root = getRootNode();
    nodeNamed(root, "LeftPanelWithTimer")->setVisible(looks.showTimer);
    nodeNamed(root, "LeftCenterTitleText")->setVisible(!looks.showTimer);
    for (const char* title : {"LeftTitleText", "LeftCenterTitleText"})
        setTextWithLanguage(nodeNamed<Text>(root, title), looks.speicalActiviyUI.packageTitle);
    setTextWithLanguage(nodeNamed<Text>(root, "LeftDescriptionText"),
                        looks.speicalActiviyUI.packageDesc);
    nodeNamed<Text>(root, "DiscountText")->setString(looks.speicalActiviyUI.discountPercentage);
    onTap("CloseBtn", [this] { close(); });
    onTap("BuyBtn", [this] { buyBtnCallBack(); });
    showPrice();
    showGoods();
    if (looks.showTimer) {
        showTimeLeft();
        schedule("timeLeft", 1, [this](float) { showTimeLeft(); });
    }
    if (from)
        flyOut();
    else
        playTimeline(root, looks.csbFile, "On");
    return true;
}

void SpecialActivity_abstractBaseLayer::showPrice()
{
    const SpeicalActiviyUI& offer = activity.speicalActiviyLayer.speicalActiviyUI;
    const bool forMoney = offer.buyType == "Iap";
    Node* root = getRootNode();
    nodeNamed(root, "BuyWithIapPanel")->setVisible(forMoney);
    nodeNamed(root, "BuyWithOtherPanel")->setVisible(!forMoney);
    if (forMoney) {
        nodeNamed<Text>(root, "OriginalPriceText")
            ->setString(Global::getPrice(offer.originalPrice_android));
        nodeNamed<Text>(root, "CurrentPriceText")
            ->setString(Global::getPrice(offer.currentPrice_android));
        return;
    }
    setTextWithLanguage(nodeNamed<Text>(root, "OtherOriginalText"), wasText);
    setTextWithLanguage(nodeNamed<Text>(root, "OtherCurrentText"), nowText);
    nodeNamed<Text>(root, "OtherOriginalValueText")->setString(offer.originalPrice_android);
    nodeNamed<Text>(root, "OtherCurrentValueText")->setString(offer.currentPrice_android);
    for (const char* sign : {"OtherOriginalSprite", "OtherCurrentSprite"})
        nodeNamed<Sprite>(root, sign)
            ->setPicture(offer.buyType == "Coins" ? "Icon-Coin.png" : "diamondCOIN.png");
}

void SpecialActivity_abstractBaseLayer::showGoods()
{
    std::vector<Equip> clothes;
    Node* place = nodeNamed(getRootNode(), "RightContainerPanel");
    const std::string& file = activity.speicalActiviyLayer.specialActivityRewardNodeCsb;
    int count = 0;
    for (const IAPItem& item : activity.getPack().items) {
        Node* slot = file.empty() ? nullptr : loadScene(file);
        if (item.kind == IAPItem::equip)
            clothes.push_back(item.getEquip());
        if (!slot)
            continue;
        auto* picture = nodeNamed<Sprite>(slot, "RewardIcon");
        auto* words = nodeNamed<Text>(slot, "RewardText");
        if (item.kind == IAPItem::equip) {
            picture->setPicture(clothes.back().getPictureName());
            const Size size = picture->getContentSize();
            if (size.width > 0 && size.height > 0)
                picture->setScale(slotSize / std::max(size.width, size.height));
            localizeText(words, clothes.back().getMutiLanguageName());
        } else {
            picture->setPicture(currencies[item.kind].picture);
            picture->setScale(currencies[item.kind].scale);
            words->setString("x" + std::to_string(item.amount));
        }
        slot->setPosition(slot->getContentSize().width * float(count++), 0);
        place->addChild(slot);
    }
    showPlayerIn(nodeNamed(getRootNode(), "PkgCharacterNode"), clothes);
}

void SpecialActivity_abstractBaseLayer::showTimeLeft()
{
    const int left = activity.wTimeRange.endTime - Global::getTimeNowSecondsSince1970_COMMON();
    localizeText(nodeNamed<Text>(getRootNode(), "TimerText"),
                 CommonUtils::getLocalizedTimeString_daysOrSeconds(std::max(0, left)));
}

void SpecialActivity_abstractBaseLayer::flyOut()
{
    Node* dim = nodeNamed(getRootNode(), "bgBlack");
    const int dark = dim->getOpacity();
    dim->setOpacity(0);
    dim->runAction(sequence({delay(before), fadeTo(0.42f, dark)}));
    Node* body = nodeNamed(getRootNode(), "BackgroundSprite");
    const Vec2 place = body->getPosition();
    body->setVisible(false);
    body->setPosition(body->getParent()->convertToNodeSpace(*from));
    body->setScale(inChest);
    body->runAction(sequence(
        {delay(before), show(),
         together({easeBackOut(moveTo(flight, place)), easeBackOut(scaleTo(flight, 1))})}));
}

void SpecialActivity_abstractBaseLayer::buyBtnCallBack()
{
    report("click");
    if (bought || std::exchange(busy, true))
        return;
    SpecialActivityManager_abstract::buy_network(keepThenShow(
        this,
        [](bool success) {
            if (success)
                CommonUtils::notifyMenuLayerChangedCoreData();
        },
        [](SpecialActivity_abstractBaseLayer& offer, bool success) {
            offer.busy = false;
            if (!success)
                return;
            offer.bought = true;
            offer.celebrate();
        }));
}

void SpecialActivity_abstractBaseLayer::celebrate()
{
    SoundUtils::playSfx_getRewardsButtonClicked();
    for (const IAPItem& item : activity.getPack().items)
        if (item.kind == IAPItem::equip) {
            const Equip gained = item.getEquip();
            CommonUtils::playGetEquipsAnim(gained.getPictureName(), gained.getMutiLanguageName(), 0,
                                           {});
            break;
        }
    close();
}

void SpecialActivity_abstractBaseLayer::close()
{
    if (std::exchange(busy, true))
        return;
    SoundUtils::playSfx_commonButtonClicked();
    if (!from) {
        leave();
        return;
    }
    nodeNamed(getRootNode(), "bgBlack")->runAction(fadeOut(0.18f));
    Node* body = nodeNamed(getRootNode(), "BackgroundSprite");
    const Vec2 chest = body->getParent()->convertToNodeSpace(*from);
    body->runAction(
        together({easeBackIn(moveTo(flight, chest)), easeBackIn(scaleTo(flight, inChest))}));
    runAction(sequence({delay(flight), call([this] { leave(); })}));
}

void SpecialActivity_abstractBaseLayer::leave()
{
    const Ptr<SpecialActivity_abstractBaseLayer> alive(this);
    removeFromParent();
    answer(std::exchange(onClose, nullptr), bought);
}

void SpecialActivity_abstractBaseLayer::report(const char* action) const
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        10, aboutPlayer({{15, activity.name}, {16, action}}), 0);
}
