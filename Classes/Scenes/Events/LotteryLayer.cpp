#include "Classes/Scenes/Events/LotteryLayer.h"

#include "Classes/Character/Equip.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Events/LotteryRules.h"
#include "Classes/Scenes/NewDay.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

const char* const sceneFile = "lottery/LotteryLayer.csb";
constexpr float field = 36; // degrees
constexpr int quickTurns = 18;

} // namespace

bool LotteryLayer::init(std::function<void()> closed)
{
    if (!Layer::init())
        return false;
    onClose = std::move(closed);
    SoundUtils::playSfx_popUp();
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "loop", true);
    backKey.push(Global::In().m_keyBackControl.get(), "LotteryLayer", [this] { close(); });
    onTap("closeBtn", [this] { close(); });
    onTap("lotteryBtnFree", [this] { spin(); });
    onTap("lotteryBtnDiamond", [this] { spin(); });
    playTimeline(nodeNamed(getRootNode(), "timer"), "ANIMATIONS/ANIMATION/ANM_Icon_Timer.csb",
                 "Ready_Loop", true);
    for (std::size_t i = 0; i < LotteryRules::slots.size(); ++i) {
        const LotterySlot& slot = LotteryRules::slots[i];
        Node* place = nodeNamed(getRootNode(), "slot" + std::to_string(i));
        if (slot.type == LotterySlot::equip) {
            Equip item;
            item.init(slot.kind, slot.value);
            nodeNamed<Sprite>(place, "prize")->setPicture(item.getPictureName());
        } else if (slot.type != LotterySlot::chest) {
            nodeNamed<Text>(place, "numText")->setString("+" + std::to_string(slot.value));
        }
    }
    reset();
    const auto showTime = [this] {
        nodeNamed<Text>(getRootNode(), "timerTxt")->setString(Lottery::In().getLeftTimeString());
    };
    showTime();
    schedule("timeLeft", 1, [showTime](float) { showTime(); });
    NewDay::whenBegun(this, [this] {
        if (!busy)
            showDay();
    });
    return true;
}

void LotteryLayer::reset()
{
    busy = false;
    const Lottery& lottery = Lottery::In();
    nodeNamed(getRootNode(), "touchBlock")->setVisible(false);
    nodeNamed(getRootNode(), "lotteryBtnFree")->setVisible(lottery.isFree());
    nodeNamed(getRootNode(), "lotteryBtnDiamond")->setVisible(!lottery.isFree());
    for (int i = 0; i < int(LotteryRules::slots.size()); ++i) {
        Node* place = nodeNamed(getRootNode(), "slot" + std::to_string(i));
        const bool won = lottery.isWon(i);
        place->setOpacity(won ? 110 : 255);
        if (Node* tick = findByName(place, "won"))
            tick->setVisible(won);
    }
}

void LotteryLayer::showDay()
{
    reset();
    if (!Lottery::In().isActivityOn())
        close();
}

void LotteryLayer::spin()
{
    if (busy || NewDay::comesFirst())
        return;
    // Its last day ended while it turned.
    if (!Lottery::In().isActivityOn()) {
        close();
        return;
    }
    busy = true;
    Lottery::In().getReward(
        whileAlive(this, [](LotteryLayer& wheel, bool success, const Lottery::Prize& prize) {
            if (success)
                wheel.turnTo(prize);
            else
                wheel.reset();
        }));
}

// Quickly at first, then slower from field to field.
void LotteryLayer::turnTo(const Lottery::Prize& prize)
{
    nodeNamed(getRootNode(), "touchBlock")->setVisible(true);
    Node* pointer = nodeNamed(getRootNode(), "lightArrow");
    pointer->setRotation(0);
    const auto turnAfter = [pointer](float wait) {
        return sequence({delay(wait), call([pointer] {
                             pointer->setRotation(pointer->getRotation() + field);
                             SoundControl::sharedCenter().myPlayEffect("luckydraw_sound");
                         })});
    };
    std::vector<ActionPtr> steps;
    for (int i = 0; i < prize.slot + quickTurns; ++i)
        steps.push_back(turnAfter(0.05f));
    for (const float wait : {0.1f, 0.15f, 0.2f})
        steps.push_back(turnAfter(wait));
    steps.push_back(delay(0.17f));
    steps.push_back(call([pointer] { pointer->runAction(blink(0.5f, 3)); }));
    steps.push_back(delay(0.6f));
    steps.push_back(call([this, prize] {
        reset();
        Lottery::disPlayReward(prize);
    }));
    runAction(sequence(steps));
}

void LotteryLayer::close()
{
    if (busy)
        return;
    const Ptr<LotteryLayer> alive(this);
    SoundUtils::playSfx_commonButtonClicked();
    backKey.remove();
    removeFromParent();
    answer(onClose);
}
