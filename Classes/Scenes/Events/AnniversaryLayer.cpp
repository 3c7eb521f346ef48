#include "Classes/Scenes/Events/AnniversaryLayer.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Chests/LayerChestOpening.h"
#include "Classes/Scenes/NewDay.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;
using Activity = AnniversaryActivity;

namespace {

constexpr const char *sceneFile = "Anniversary2019/Anniversary2019.csb",
                     *videoPlace = "activity_reward";
constexpr int chestAbove = 20;

struct Look {
    const char* picture;
    float scale;
};
constexpr Look looks[] = {{"Icon-Golds.png", 0.62f}, {"diamondCOIN.png", 1.3f}};

std::string itemOf(int day)
{
    return "FileNode" + std::to_string(day);
}

} // namespace

bool AnniversaryLayer::init(std::function<void()> closed)
{
    if (!Layer::init())
        return false;
    onClose = std::move(closed);
    preferences().setBool("Anniversary2019PopUped", true);
    SoundUtils::playSfx_popUp();
    backKey.push(Global::In().m_keyBackControl.get(), "AnniversaryLayer",
                 [this] { closeCallBack(); });
    initRootNode(sceneFile, true);
    playTimeline(getRootNode(), sceneFile, "On");
    for (int day = 0; day < Activity::lastDay; ++day) {
        Node* item = nodeNamed(getRootNode(), itemOf(day));
        const Activity::Prize prize = Activity::getPrize(day);
        auto* picture = nodeNamed<Sprite>(item, "prize");
        const bool isChest = prize.kind == Activity::Prize::chest;
        picture->setPicture(isChest ? OpenChestDataManager::getChestFileName(prize.value)
                                    : looks[prize.kind].picture);
        picture->setScale(isChest ? 0.42f : looks[prize.kind].scale);
        nodeNamed<Text>(item, "amount")
            ->setString(isChest ? "" : "+" + std::to_string(prize.value));
        nodeNamed<Text>(item, "day")->setString(std::to_string(day + 1));
        nodeNamed<Button>(item, "signBtn")->addClickListener([this, day](Ref*) {
            sign(day, "free");
        });
        nodeNamed<Button>(item, "videoBtn")->addClickListener([this, day](Ref*) {
            signWithVideo(day);
        });
    }
    nodeNamed<Sprite>(getRootNode(), "specialChest")
        ->setPicture(
            OpenChestDataManager::getChestFileName(Activity::getPrize(Activity::lastDay).value));
    onTap("getBtn", [this] { sign(Activity::lastDay, "free"); });
    onTap("SetCloseBtn", [this] { closeCallBack(); });
    onTap("helpBtn", [this] { toggleHelp(); });
    refresh();
    NewDay::whenBegun(this, [this] { refresh(); });
    return true;
}

void AnniversaryLayer::refresh()
{
    busy = false;
    for (int day = 0; day < Activity::lastDay; ++day)
        refreshDay(day);
    const bool isSigned = Activity::isSigned(Activity::lastDay);
    nodeNamed<Button>(getRootNode(), "getBtn")
        ->setEnabled(Activity::getToday() == Activity::lastDay && !isSigned);
    nodeNamed(getRootNode(), "lastSigned")->setVisible(isSigned);
}

// Free today, for a video afterwards, and not before.
void AnniversaryLayer::refreshDay(int day)
{
    Node* item = nodeNamed(getRootNode(), itemOf(day));
    const int today = Activity::getToday();
    const bool isSigned = Activity::isSigned(day);
    nodeNamed(item, "DotRed")->setVisible(day == today && !isSigned);
    nodeNamed(item, "today")->setVisible(day == today);
    nodeNamed(item, "dotSigned")->setVisible(isSigned);
    nodeNamed(item, "darkCover")->setVisible(isSigned);
    const bool missed = day < today && !isSigned;
    nodeNamed(item, "videoBtn")->setVisible(missed);
    nodeNamed(item, "signBtn")->setVisible(!missed && !isSigned);
    nodeNamed<Button>(item, "signBtn")->setEnabled(day == today);
}

void AnniversaryLayer::sign(int day, const char* how)
{
    if (std::exchange(busy, true))
        return;
    SoundUtils::playSfx_commonButtonClicked();
    Activity::sign(day,
                   keepThenShow(
                       this,
                       [day, how](bool success, const auto&) {
                           if (!success)
                               return;
                           CommonUtils::notifyMenuLayerChangedCoreData();
                           auto& analytics = FacebookAnalytics::SharedAnalyticsController();
                           if (day == Activity::lastDay)
                               analytics.AnalyticPushParamWithUmeng(
                                   81, {{113, std::to_string(Activity::getPrize(day).value)}}, 0);
                           else
                               analytics.AnalyticPushParamWithUmeng(
                                   80, {{111, "Day" + std::to_string(day + 1)}, {112, how}}, 0);
                       },
                       [day](AnniversaryLayer& layer, bool success, const auto& rewards) {
                           layer.refresh();
                           if (success)
                               layer.showPrize(day, rewards);
                       }));
}

void AnniversaryLayer::signWithVideo(int day)
{
    SoundUtils::playSfx_commonButtonClicked();
    if (!busy)
        ADSdk::getInstance().playVideoWithCallBack(
            whileAlive(this, [day](AnniversaryLayer& layer) { layer.sign(day, "AD"); }),
            videoPlace);
}

void AnniversaryLayer::showPrize(int day, const std::vector<ChestRewardData>& rewards)
{
    const Activity::Prize prize = Activity::getPrize(day);
    if (prize.kind == Activity::Prize::coins)
        CommonUtils::playGetGoldCoinsAnim(prize.value, {});
    else if (prize.kind == Activity::Prize::diamonds)
        CommonUtils::playGetDiamondsAnim(prize.value, {});
    else
        addChild(LayerChestOpening::create(rewards,
                                           OpenChestDataManager::getChestCsbFilePath(prize.value)),
                 chestAbove);
}

void AnniversaryLayer::toggleHelp()
{
    Node* help = nodeNamed(getRootNode(), "helpPanel");
    help->setVisible(!help->isVisible());
    nodeNamed(getRootNode(), "days")->setVisible(!help->isVisible());
}

void AnniversaryLayer::closeCallBack()
{
    const Ptr<AnniversaryLayer> alive(this);
    SoundUtils::playSfx_commonButtonClicked();
    backKey.remove();
    removeFromParent();
    answer(std::exchange(onClose, nullptr));
}
