#include "Classes/Versus/Court/GameLayerNetVersus.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Settings.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Versus/BadmintonCodeMergeUtils.h"
#include "Classes/Versus/Court/CourtView.h"
#include "Classes/Versus/Court/GameButtonControllerLayer.h"
#include "Classes/Versus/Court/NetVersusGameUI.h"
#include "Classes/Versus/Link/UDP_badminton.h"
#include "Classes/Versus/NetVersusLoadingSpinner.h"
#include "Classes/Versus/VersusData.h"
#include "engine/render/Texture.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <cstdlib>
#include <utility>

using namespace engine;

namespace {

constexpr int uiZ = 1, buttonsZ = 2, spinnerZ = 10, questionZ = 999;
constexpr float frame = 1 / 60.0f;
constexpr int lostText = 684, unservedText = 3531, waitText = 685, leaveText = 115;

// Both phones use the same, unless somebody says otherwise.
unsigned short getPort(const char* setting)
{
    const int port = std::atoi(getSetting(setting).c_str());
    return port > 0 && port <= 0xffff ? static_cast<unsigned short>(port) : matchPort;
}

std::shared_ptr<NetVersusMatch> startMatch(std::shared_ptr<const VersusRules> rules)
{
    const RoomKeeper::Joined& met = BadmintonCodeMergeUtils::getSimpleProcedureJoinRoom();
    const auto& [result, owner, guest] = met.both;
    return NetVersusMatch::start(
        std::move(rules), met.isOwner ? Side::left : Side::right,
        {(met.isOwner ? owner : guest).ip.c_str(), getPort("matchPort")},
        {(met.isOwner ? guest : owner).ip.c_str(), getPort("opponentsMatchPort")});
}

} // namespace

bool GameLayerNetVersus::init()
{
    if (!Layer::init())
        return false;
    const bool isOwner = BadmintonCodeMergeUtils::getSimpleProcedureJoinRoom().isOwner;
    mine = isOwner ? Side::left : Side::right;
    // Nobody pauses or leaves a match that somebody else plays, too.
    if (KeyBackControl* keys = Global::In().m_keyBackControl.get())
        keys->clear();
    backKey.push(Global::In().m_keyBackControl.get(), "netVersus", [] {});

    view = CourtView::create(mine);
    addChild(view);
    // The court fades in before the match runs.
    rules = loadVersusRules();
    if (rules) {
        NetVersusMatch::News start;
        start.before = start.court = NetVersusSimulation(*rules).getCourt();
        view->show(start);
    }
    buttons = GameButtonControllerLayer::create([this](const InputCmd_Raw& keys) {
        if (match)
            match->press(keys);
    });
    addChild(buttons, buttonsZ);
    ui = NetVersusGameUI::create(mine, [this](bool flipped) {
        view->setMirrored(flipped);
        buttons->changeDirectionOfConsole(flipped);
    });
    addChild(ui, uiZ);
    addKeyboardEventListener();
    return true;
}

// For the questions that open here
void GameLayerNetVersus::keyBackCallBack()
{
    backKeyPressed();
}

void GameLayerNetVersus::onEnterTransitionDidFinish()
{
    BaseLayer::onEnterTransitionDidFinish();
    Pictures::get().removeUnused();
    if (rules)
        match = startMatch(rules);
    if (!match) {
        BadmintonCodeMergeUtils::goToSummaryScene(0, 0, true);
        return;
    }
    Director::get().setInterval(frame * float(NetVersusMatch::framesATurn));
    scheduleUpdate();
}

void GameLayerNetVersus::onExit()
{
    if (match)
        match->end(NetVersusMatch::End::left);
    match.reset();
    Director::get().setInterval(frame);
    BaseLayer::onExit();
}

void GameLayerNetVersus::update(float)
{
    const NetVersusMatch::News news = match->takeNews();
    view->show(news);
    ui->show(news.court, news.events);
    ui->updatePingText(news.ping);
    ui->setIsWifiNotStable(news.stalled);
    answer(watcher, *this, news);
    askWhenAlone(news);
    if (news.ending)
        showEnding();
    if (news.end != NetVersusMatch::End::none)
        wholeGameOver(news);
}

// A lost line comes first: nobody can serve over it.
void GameLayerNetVersus::askWhenAlone(const NetVersusMatch::News& news)
{
    const int unserved = NetVersusMatch::countUnserved(news.court, mine);
    const int text = news.ending ? 0 : news.lost ? lostText : unserved ? unservedText : 0;
    const int times = news.lost ? news.lost : unserved;
    const bool isOther = std::exchange(askedText, text) != text;
    const bool isLonger = std::exchange(askedTimes, times) < times;
    const Ptr<Node> open = question.get();
    const bool isOpen = open && open->getParent();
    if (isOther && isOpen)
        open->removeFromParent();
    if (!text || (!isOther && (!isLonger || isOpen)))
        return;
    auto* popUp = PopUpLayerNew::create("", getStringWithId(text));
    popUp->showYesAndNoBtnsWithInfos(getStringWithId(waitText), EN_POP_UP_BUTTON_STYLE::plain,
                                     getStringWithId(leaveText), EN_POP_UP_BUTTON_STYLE::redBuy);
    popUp->setButtonClickCallBackFunc(whileAlive(this, [](auto& layer, PopUpLayerNew::Tag tag) {
        if (tag == PopUpLayerNew::no && layer.match)
            layer.match->end(NetVersusMatch::End::left);
    }));
    addChild(popUp, questionZ);
    question = Weak<Node>(popUp);
}

void GameLayerNetVersus::showEnding()
{
    if (spinner)
        return;
    buttons->setVisible(false);
    // On a good line the phones part before it shows, and the last point is seen.
    spinner = NetVersusLoadingSpinner::create();
    spinner->setVisible(false);
    spinner->runAction(sequence({delay(1), show()}));
    addChild(spinner, spinnerZ);
}

void GameLayerNetVersus::wholeGameOver(const NetVersusMatch::News& news)
{
    constexpr float pause = 0.3f;
    unscheduleUpdate();
    match.reset();
    const int left = news.court.players[0].rounds, right = news.court.players[1].rounds;
    const bool aborted = news.end == NetVersusMatch::End::left;
    runAction(sequence({delay(pause), call([this, left, right, aborted] {
                            if (spinner)
                                spinner->removeFromParent();
                            ui->setVisible(false);
                            const bool isLeft = mine == Side::left;
                            BadmintonCodeMergeUtils::goToSummaryScene(
                                isLeft ? left : right, isLeft ? right : left, aborted);
                        })}));
}
