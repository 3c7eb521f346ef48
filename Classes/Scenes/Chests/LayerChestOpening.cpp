#include "Classes/Scenes/Chests/LayerChestOpening.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Common/RewardedVideo.h"
#include "Classes/Scenes/MainMenu/FlyToCounter.h"
#include "engine/base/Events.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace {

const char* const sceneFile = "TransitionChestOpening.csb";
const char* const diamondPicture = "diamondCOIN.png";
const RewardedVideo doubleDiamonds = {"extra_reward", "chestopen", "chestDiamondsToken",
                                      "chestDiamondsOfferToken"};

constexpr std::size_t rowPlaces = 6;
constexpr float placeWidth = 124;
constexpr Vec2 rewardPlace = {0, 222}; // above the chest
constexpr float chestSize = 1.12f, blocksSize = 1.4f;
constexpr float untilOpen = 0.2f, untilNext = 0.5f, untilClosed = 0.25f;
constexpr int popUpAbove = 99, diamondsPopUp = 28;

// What a thing is worth shows in its light and its ribbon.
struct Worth {
    Color light;
    const char* ribbon;
};
constexpr std::array<Worth, 6> worths = {{
    {{255, 216, 74}, "Kit/Ribbon-Sun.png"}, // money
    {{215, 230, 251}, "Kit/Ribbon-Slate.png"},
    {{90, 230, 96}, "Kit/Ribbon-Green.png"},
    {{70, 190, 255}, "Kit/Ribbon-Blue.png"},
    {{190, 110, 255}, "Kit/Ribbon-Violet.png"},
    {{255, 170, 30}, "Kit/Ribbon-Sun.png"},
}};
constexpr int rare = 3;

const Worth& worthOf(const ChestRewardData& reward)
{
    return worths[std::size_t(std::clamp(reward.quality, 0, int(worths.size()) - 1))];
}

// In the end he has this.
const std::string& lastPicture(const ChestRewardData& reward)
{
    return reward.turnedToBlocks ? reward.blocksImageName : reward.imageName;
}
int lastCount(const ChestRewardData& reward)
{
    return reward.turnedToBlocks ? reward.blocksCount : reward.count;
}
bool isMoney(const ChestRewardData& reward)
{
    return lastPicture(reward) == "Icon-Golds.png" || lastPicture(reward) == "Ticket Icon.png";
}

std::string times(int count)
{
    return "x" + std::to_string(count);
}

// As large as there is room.
void fit(Sprite* sprite, const std::string& picture, float room)
{
    sprite->setPicture(picture);
    const Size size = sprite->getContentSize();
    sprite->setScale(room / std::max({size.width, size.height, 1.0f}));
}

} // namespace

bool LayerChestOpening::init(const std::vector<ChestRewardData>& held,
                             const std::string& chestScene)
{
    if (!Layer::init())
        return false;
    TaskCommonUtils::updateNormalDailyTaskProgress_openChest();
    rewards = held;
    initRootNode(sceneFile, true);
    Timeline* timeline = playTimeline(m_rootNode, sceneFile, "start");
    timeline->setLastFrameCallback([timeline] { timeline->play("loop", true); });
    initChest(chestScene);
    initRow();
    nodeNamed<Widget>(m_rootNode, "Panel_touch")->addClickListener([this](Ref*) { tapped(); });
    backKey.push(Global::In().m_keyBackControl.get(), "closeChestOpening", [this] { close(); });
    onTap("CloseBtn", [this] { close(); });
    return true;
}

LayerChestOpening::~LayerChestOpening()
{
    NotificationCentre::get().removeObserver(this);
}

void LayerChestOpening::initChest(const std::string& chestScene)
{
    Node* place = nodeNamed(m_rootNode, "chestNode");
    SoundControl::sharedCenter().myPlayEffect("stamp2");
    if ((chest = LoadEffect::create(chestScene))) {
        chest->setScale(chestSize);
        chest->playThenLoop("Chest_Win", "Ready_Loop");
        place->addChild(chest);
    }
    if ((panel = LoadEffect::create("ChestPanel.csb"))) {
        panel->setVisible(false);
        place->addChild(panel);
    }
    showCount();
}

void LayerChestOpening::initRow()
{
    const std::size_t used = std::min(rewards.size(), rowPlaces);
    const float middle = nodeNamed(m_rootNode, "stage")->getContentSize().width / 2;
    for (std::size_t i = 0; i < rowPlaces; ++i) {
        Node* place = nodeNamed(m_rootNode, "Reward" + std::to_string(i + 1));
        place->setVisible(false);
        if (i >= used)
            continue;
        place->setPositionX(middle + (float(i) - float(used - 1) / 2) * placeWidth);
        fit(nodeNamed<Sprite>(place, "Icon"), lastPicture(rewards[i]), 62);
        nodeNamed<Text>(place, "Txt")->setString(times(lastCount(rewards[i])));
        if (!isMoney(rewards[i]))
            nodeNamed<ImageView>(place, "slot")->loadTexture("Shop-Button-Special.png");
    }
}

void LayerChestOpening::tapped()
{
    if (busy)
        return;
    if (shown < rewards.size())
        payOut(rewards[shown]);
    else if (!offerDoubleDiamonds())
        closeSoon();
}

void LayerChestOpening::payOut(const ChestRewardData& reward)
{
    busy = true;
    if (panel)
        panel->setVisible(false);
    // Something rare makes itself felt before the lid goes up.
    const bool event = reward.quality >= rare && !reward.turnedToBlocks;
    const float suspense = event ? 0.7f : 0;
    if (event) {
        SoundControl::sharedCenter().myPlayEffect("luckydraw_sound");
        if (chest)
            chest->runAction(
                sequence({repeat(sequence({rotateTo(0.04f, -4), rotateTo(0.04f, 4)}), 8),
                          rotateTo(0.03f, 0)}));
    }
    runAction(sequence({delay(suspense), call([this] {
                            if (chest)
                                chest->playThenLoop("Open", "OpenLoop");
                        }),
                        delay(untilOpen), call([this, reward, event] {
                            showReward(reward);
                            if (event)
                                celebrate();
                        }),
                        delay(event ? 2 * untilNext : untilNext), call([this] { keepInRow(); })}));
}

void LayerChestOpening::showReward(const ChestRewardData& reward)
{
    SoundControl::sharedCenter().myPlayEffect(isMoney(reward) ? "ChestReward"
                                                              : "ChestReward-Special");
    if (!panel)
        return;
    const Worth& worth = worthOf(reward);
    fit(nodeNamed<Sprite>(panel, "RewardSp"), reward.imageName, 104);
    nodeNamed(panel, "ChestBg")->setColor(worth.light);
    nodeNamed(panel, "burst")->setColor(worth.light);
    const bool isItem = !reward.itemName.empty();
    nodeNamed(panel, "nameRibbon")->setVisible(isItem);
    nodeNamed<ImageView>(panel, "nameRibbon")->loadTexture(worth.ribbon);
    nodeNamed(panel, "rewardTxt")->setVisible(isItem);
    nodeNamed<Text>(panel, "rewardTxt")->setString(reward.itemName);
    nodeNamed<Text>(panel, "rewardNum")->setString(isItem ? "" : times(reward.count));
    panel->setVisible(true);
    panel->playThenLoop("Open", "Collect");
    panel->stopAllActions();
    panel->setPosition(0, 40);
    panel->setScale(0);
    panel->runAction(
        together({easeBackOut(moveTo(0.3f, rewardPlace)), easeBackOut(scaleTo(0.3f, 1))}));
    if (reward.turnedToBlocks)
        turnToBlocks(reward);
}

void LayerChestOpening::celebrate()
{
    Node* flash = nodeNamed(m_rootNode, "flash");
    flash->setOpacity(220);
    flash->runAction(fadeOut(0.6f));
    SoundControl::sharedCenter().myPlayEffect("luckydraw_win");
    panel->runAction(sequence(
        {delay(0.3f), easeSineOut(scaleTo(0.15f, 1.25f)), easeSineInOut(scaleTo(0.25f, 1.1f))}));
    Node* stage = nodeNamed(m_rootNode, "stage");
    const Vec2 home = stage->getPosition();
    stage->runAction(sequence({repeat(sequence({moveTo(0.03f, {home.x, home.y - 7}),
                                                moveTo(0.03f, {home.x, home.y + 5})}),
                                      5),
                               moveTo(0.03f, home)}));
}

void LayerChestOpening::turnToBlocks(const ChestRewardData& reward)
{
    auto* picture = nodeNamed<Sprite>(panel, "RewardSp");
    picture->stopAllActions();
    picture->runAction(
        sequence({delay(1), easeBackIn(scaleTo(0.2f, 0)), call([=, this] {
                      fit(picture, reward.blocksImageName, 90);
                      picture->setScale(0);
                      nodeNamed(panel, "nameRibbon")->setVisible(false);
                      nodeNamed(panel, "rewardTxt")->setVisible(false);
                      nodeNamed<Text>(panel, "rewardNum")->setString(times(reward.blocksCount));
                  }),
                  delay(0.3f), easeBackOut(scaleTo(0.2f, blocksSize))}));
}

void LayerChestOpening::keepInRow()
{
    if (shown < rowPlaces) {
        Node* place = nodeNamed(m_rootNode, "Reward" + std::to_string(shown + 1));
        place->setVisible(true);
        place->setScale(0);
        place->runAction(easeBackOut(scaleTo(0.25f, 1)));
    }
    ++shown;
    showCount();
    if (chest && shown < rewards.size())
        chest->playLoop("Ready_Loop");
    busy = false;
}

void LayerChestOpening::showCount()
{
    nodeNamed<Text>(m_rootNode, "countText")->setString(std::to_string(rewards.size() - shown));
}

bool LayerChestOpening::offerDoubleDiamonds()
{
    int diamonds = 0;
    for (const ChestRewardData& reward : rewards)
        if (lastPicture(reward) == diamondPicture)
            diamonds = lastCount(reward);
    constexpr int lessonsDone = 4;
    if (diamonds == 0 || !std::exchange(mayDoubleDiamonds, false) || m_tutorialStep < lessonsDone ||
        !ADSdk::getInstance().getSwitchCn("incentive_ad") || !doubleDiamonds.offer())
        return false;
    busy = true;
    PopUpLayer* popUp = PopUpLayer::create(diamondsPopUp);
    addChild(popUp, popUpAbove);
    const auto bind = [popUp](int option, int amount, const std::function<void()>& chosen) {
        auto* button = nodeNamed<Button>(popUp->getChildByTag(option), "Button_1");
        button->setTitleText("+" + std::to_string(amount));
        button->addClickListener([chosen](Ref*) {
            SoundControl::sharedCenter().myPlayEffect("button");
            chosen();
        });
    };
    bind(10, diamonds, [this] { closeSoon(); });
    bind(11, 2 * diamonds, [this, diamonds, popUp] { watchVideo(diamonds, popUp); });
    return true;
}

// One video at a time, and only a broken one may be followed by another.
void LayerChestOpening::watchVideo(int diamonds, Node* popUp)
{
    const auto choose = [popUp](bool may) {
        for (const int option : {10, 11})
            nodeNamed<Button>(popUp->getChildByTag(option), "Button_1")->setEnabled(may);
    };
    NotificationCentre& centre = NotificationCentre::get();
    centre.removeObserver(this);
    centre.addObserver(this, "AdClosed", [this, choose](Ref*) { choose(!*isDoubled); });
    // The diamonds are his even if the screen is gone when the video ends.
    const auto lock = whileAlive(this, [choose](LayerChestOpening&) { choose(false); });
    const auto leave = whileAlive(this, [](LayerChestOpening& layer) { layer.closeSoon(); });
    doubleDiamonds.play(lock, [diamonds, isDoubled = isDoubled, lock, leave] {
        // A host may tell of a video's reward so late that the next one was asked for.
        if (std::exchange(*isDoubled, true))
            return;
        lock();
        GameDataBaseManager::getInstance().addDaimond_network(diamonds, "OpenChest",
                                                              [leave](bool, bool) { leave(); });
    });
}

void LayerChestOpening::closeSoon()
{
    busy = true;
    runAction(sequence({delay(untilClosed), call([this] { close(); })}));
}

void LayerChestOpening::close()
{
    const Ptr<LayerChestOpening> alive(this);
    const Vec2 from = nodeNamed(m_rootNode, "chestNode")->convertToWorldSpace({0, 0});
    removeFromParent();
    bool flies = false;
    for (const ChestRewardData& reward : rewards)
        flies = flyToCounter(lastPicture(reward), from) || flies;
    if (!flies)
        DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
    answer(closeCallback);
}
