#include "Classes/Scenes/Events/SpecialActivity_abstractMailLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Scenes/Events/SpecialActivityManager_abstract.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {
constexpr int collectText = 104;
constexpr float flight = 0.95f, small = 0.05f;
} // namespace

bool SpecialActivity_abstractMailLayer::init(
    const NameSpace_SpecialActivity::SpecialActivityMail& letter, std::function<void()> closed)
{
    if (!Layer::init())
        return false;
    mail = letter;
    onClose = std::move(closed);
    SoundUtils::playSfx_popUp();
    // The key takes the present like the button, and leaves once that was refused.
    backKey.push(Global::In().m_keyBackControl.get(), "SpecialActivity_abstractMailLayer_close",
                 [this] { refused ? leave() : getRewardBtnCallBack(); });
    initRootNode(mail.mailCsbFile.c_str(), true);
    playTimeline(getRootNode(), mail.mailCsbFile, "On");
    const std::string& currency = mail.rewardCurrency.rewardCurrencyType;
    nodeNamed<Sprite>(getRootNode(), "TopIcon")
        ->setPicture(currency == "Coins"      ? "Icon-Golds.png"
                     : currency == "Diamonds" ? "diamondCOIN.png"
                                              : "Ticket Icon.png");
    nodeNamed<Text>(getRootNode(), "TopText")
        ->setString("+" + std::to_string(mail.rewardCurrency.count));
    setTextWithLanguage(nodeNamed<Text>(getRootNode(), "DescText"), collectText);
    onTap("ContainerButton", [this] { getRewardBtnCallBack(); });
    return true;
}

void SpecialActivity_abstractMailLayer::getRewardBtnCallBack()
{
    if (std::exchange(busy, true))
        return;
    SpecialActivityManager_abstract::takeMail_network(keepThenShow(
        this,
        [amount = mail.rewardCurrency](bool success) {
            if (!success)
                return;
            CommonUtils::notifyMenuLayerChangedCoreData();
            if (amount.rewardCurrencyType == "Coins")
                CommonUtils::playGetGoldCoinsAnim(amount.count, {});
            else if (amount.rewardCurrencyType == "Diamonds")
                CommonUtils::playGetDiamondsAnim(amount.count, {});
            else
                CommonUtils::playGetTicketsAnim(amount.count, {});
        },
        [](SpecialActivity_abstractMailLayer& letter, bool success) {
            letter.busy = success;
            letter.refused = !success;
            if (success)
                letter.flyAway();
        }));
}

void SpecialActivity_abstractMailLayer::flyAway()
{
    Node* target = mail.targetNodeName.empty()
                       ? nullptr
                       : findByName(Director::get().getRunningScene(), mail.targetNodeName.c_str());
    if (!target) {
        leave();
        return;
    }
    const Size size = target->getContentSize();
    Node* body = nodeNamed(getRootNode(), "ContainerPanel");
    const Vec2 place = body->getParent()->convertToNodeSpace(
        target->convertToWorldSpace({size.width / 2, size.height / 2}));
    nodeNamed(getRootNode(), "bgBlack")->runAction(fadeOut(0.25f));
    body->runAction(
        together({easeBackIn(moveTo(flight, place)), easeBackIn(scaleTo(flight, small))}));
    runAction(sequence({delay(flight), call([this] { leave(); })}));
}

void SpecialActivity_abstractMailLayer::leave()
{
    const Ptr<SpecialActivity_abstractMailLayer> alive(this);
    backKey.remove();
    removeFromParent();
    answer(std::exchange(onClose, nullptr));
}
