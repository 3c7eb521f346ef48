#include "Classes/Scenes/Tutorial/TutorialSystem.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/GameUI.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Loading.h"
#include "engine/render/Texture.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

using Tip = TutorialBaseLayer::Tip;

constexpr int opponent = 114;
constexpr const char* finishedKey = "tutorial2019Finished";
constexpr const char* reminder = "enableTutorialTimeLimit";
constexpr int overlayZ = 999;
constexpr int half = 127;

// Texts
enum {
    shortLearned = 434,
    toTheRight = 723,
    wellRight,
    toTheLeft,
    wellLeft,
    hitShort = 728,
    hitLong,
    longLearned,
    smashNow = 732,
    smashLearned,
    playTheRally,
    allLearned,
};

struct StrokeLesson {
    const char* button;
    Tip tip;
    int praise, task, shownEvent, parameter;
    // Until the tip comes, and which earlier button rests from then on
    float seconds;
    const char* resting;
};
// From the short stroke to the smash
constexpr StrokeLesson strokes[] = {
    {"hitShort", Tip::shortStroke, wellLeft, hitShort, 70, 101, 2, nullptr},
    {"hitLong", Tip::longStroke, shortLearned, hitLong, 0, 0, 3, "hitShort"},
    {"smashBtn", Tip::smash, longLearned, smashNow, 71, 102, 3, "hitLong"},
};

// Where the hand points at a button, by the lesson
struct HandPlace {
    const char* button;
    float aside, rotation;
};
constexpr HandPlace handPlaces[] = {{"rightBtn", -40, 90}, {"leftBtn", 45, 90},
                                    {"hitShort", -15, 0},  {"hitLong", 15, 90},
                                    {"smashBtn", 0, 90},   {"smashBtn", 0, 90}};

void report(int event, int parameter)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParamWithUmeng(
        event, {{parameter, "1"}}, 0);
}

} // namespace

TutorialSystem& TutorialSystem::In()
{
    static TutorialSystem instance;
    return instance;
}

void TutorialSystem::destroyInstance()
{
    // The match may still be on the screen, and asks on.
    In() = {};
    TutorialProgress = done;
}

// The way in

void TutorialSystem::init()
{
    const auto stored = [](const char* key) {
        return UserDefaultNetDataCenter::getDataForKey(key);
    };
    const bool knowsAll = stored("tutorialProgress").asInt() == TutorialTools::allDone ||
                          stored(finishedKey).asBool();
    TutorialProgress = knowsAll ? done : 0;
    saving = false;
}

void TutorialSystem::switchInGamelayer()
{
    Global& global = Global::In();
    // Its step marks it; to everybody else it is a ranked match.
    global.m_gameMode = GameMode::ranked;
    global.m_isPlayOff = false;
    global.m_opponent = std::make_shared<CharacterData>();
    global.m_opponent->initAIData(opponent, drawOpponentRank());
    global.checkHitAreaConfig();
    Pictures::get().findInBackground("VFX/IMAGES/ATLAS/VFX_Atlas.png", nullptr);
    Director::get().replaceScene(createScene(GameLayer::create()), 0.3f);
}

void TutorialSystem::setGameLayer(GameLayer* match)
{
    game = match;
    TutorialBaseLayer* layer = TutorialBaseLayer::create();
    layer->addInfoTextPanel([this] { skip(); });
    match->addChild(layer, 3);
    overlay = layer;
}

// The lessons

void TutorialSystem::later(float seconds, std::function<void()> act) const
{
    if (GameLayer* match = game.get())
        match->runAction(sequence({delay(seconds), call(whileItLasts(std::move(act)))}));
}

std::function<void()> TutorialSystem::whileItLasts(std::function<void()> act) const
{
    return [this, act = std::move(act)] {
        if (game && overlay && isRunning())
            act();
    };
}

Button* TutorialSystem::strokeButton() const
{
    const int index = std::min(TutorialProgress, int(smash)) - shortStroke;
    return nodeNamed<Button>(game.get()->getUI()->getRootNode(), strokes[index].button);
}

ImageView* TutorialSystem::pad(const char* name) const
{
    return nodeNamed<ImageView>(game.get()->getUI()->getRootNode(), name);
}

void TutorialSystem::nextStep()
{
    ++TutorialProgress;
    if (TutorialProgress > over || !game || !overlay)
        return;
    switch (TutorialProgress) {
    case runForward:
        teachRunning();
        break;
    case runBack:
        runBackNext();
        break;
    case shortStroke:
    case longStroke:
    case smash:
        teachStroke();
        break;
    case rally:
        playRally();
        break;
    case over:
        showEnd();
        break;
    default:
        welcome();
    }
}

void TutorialSystem::praise(int textId)
{
    SoundControl::sharedCenter().myPlayEffect("Crowd-Cheering");
    enableTutorialTimeLimit(false, 0);
    overlay.get()->setInfoText(textId);
    overlay.get()->setInfoVisible(true);
    overlay.get()->setInfoState(true);
}

void TutorialSystem::welcome()
{
    report(66, 97);
    overlay.get()->showTutorialWelcome(whileItLasts([this] {
        report(67, 98);
        nextStep();
    }));
}

void TutorialSystem::teachRunning()
{
    GameUI* ui = game.get()->getUI();
    ui->setMoveBtnDisplay(true);
    overlay.get()->showTip(Tip::runForward, {pad("rightBtn"), pad("leftBtn")},
                           whileItLasts([this, ui] {
                               TutorialBaseLayer* layer = overlay.get();
                               layer->setInfoText(toTheRight);
                               layer->setInfoState(false);
                               layer->setInfoVisible(true);
                               ui->setLeftBtnEnable(false);
                               ui->setRightBtnEnable(true);
                               game.get()->startMoveRTutorial();
                               layer->passTouchesTo(ui);
                               pointAtButton();
                               report(69, 100);
                           }));
}

void TutorialSystem::runBackNext()
{
    report(72, 103);
    game.get()->hideTarget();
    praise(wellRight);
    GameUI* ui = game.get()->getUI();
    ui->setRightBtnEnable(false);
    later(1, [this, ui] {
        ui->setLeftBtnEnable(true);
        overlay.get()->setInfoText(toTheLeft);
        overlay.get()->setInfoState(false);
        game.get()->startMoveLTutorial();
        pointAtButton();
    });
}

// What was learned is praised; then the next stroke is shown, and its rally begins.
void TutorialSystem::teachStroke()
{
    const int step = TutorialProgress;
    const StrokeLesson& lesson = strokes[step - shortStroke];
    report(69 + step, 100 + step);
    game.get()->hideTarget();
    praise(lesson.praise);
    GameUI* ui = game.get()->getUI();
    ui->setLeftBtnEnable(false);
    ui->setRightBtnEnable(false);
    later(lesson.seconds, [this, ui, step, &lesson] {
        TutorialBaseLayer* layer = overlay.get();
        layer->setInfoVisible(false);
        layer->setInfoText(lesson.task);
        layer->setInfoState(false);
        layer->showTip(lesson.tip, {strokeButton()}, whileItLasts([this, ui, step, &lesson] {
                           overlay.get()->setInfoVisible(true);
                           if (lesson.resting) {
                               auto* button = nodeNamed<Button>(ui->getRootNode(), lesson.resting);
                               button->setEnabled(false);
                               button->setOpacity(half);
                           }
                           if (lesson.shownEvent)
                               report(lesson.shownEvent, lesson.parameter);
                           later(0.5f, [this, step] {
                               if (step == shortStroke)
                                   game.get()->startHitTutorial();
                               else
                                   game.get()->startLongHitTutorial();
                           });
                       }));
    });
}

void TutorialSystem::playRally()
{
    report(76, 107);
    praise(smashLearned);
    later(0.5f, [this] {
        strokeButton()->setEnabled(false);
        game.get()->startLongHitTutorial();
    });
    later(2, [this] {
        overlay.get()->setInfoState(false);
        overlay.get()->setInfoText(playTheRally);
    });
}

void TutorialSystem::showEnd()
{
    report(77, 108);
    praise(allLearned);
    later(2.5f, [this] { overlay.get()->showTutorialOver([this] { save(); }); });
}

// The hand

void TutorialSystem::enableTutorialTimeLimit(bool on, float seconds)
{
    GameLayer* match = game.get();
    TutorialBaseLayer* layer = overlay.get();
    if (!match || !layer)
        return;
    match->unschedule(reminder);
    if (!on) {
        layer->hideHandTips();
        return;
    }
    match->scheduleOnce(reminder, seconds, [this](float) { pointAtButton(); });
}

void TutorialSystem::pointAtButton()
{
    const int index = TutorialProgress - runForward;
    if (!game || !overlay || index < 0 || index >= int(std::size(handPlaces)))
        return;
    const HandPlace& at = handPlaces[index];
    const Vec2 middle = TutorialBaseLayer::middleOf(
        nodeNamed<Widget>(game.get()->getUI()->getRootNode(), at.button));
    overlay.get()->showHandTips(middle + Vec2{at.aside, 0}, at.rotation);
}

// What the players of the match ask and tell

std::optional<float> TutorialSystem::getTargetX() const
{
    const GameLayer* match = game.get();
    return match ? match->getTargetX() : std::nullopt;
}

void TutorialSystem::showHitPause()
{
    TutorialBaseLayer* layer = overlay.get();
    if (!layer || layer->isHitPaused())
        return;
    layer->showHitPauseTips(strokeButton(), game.get()->getBirdie());
    enableTutorialTimeLimit(true, 0.1f);
}

void TutorialSystem::endHitPause()
{
    TutorialBaseLayer* layer = overlay.get();
    if (!layer || !layer->isHitPaused())
        return;
    layer->endHitPauseTips();
    enableTutorialTimeLimit(false, 0);
}

// The way out

void TutorialSystem::skip()
{
    if (saving)
        return;
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParamWithUmeng(
        68, {{99, std::to_string(TutorialProgress)}}, 0);
    save();
}

void TutorialSystem::save()
{
    if (std::exchange(saving, true))
        return;
    UserDefaultNetDataCenter::setDataForKey(finishedKey, Value(true), [](bool success) {
        TutorialSystem& system = In();
        system.saving = false;
        if (!system.isRunning())
            return;
        if (success)
            system.finishTutorial();
        else if (system.TutorialProgress == over && system.overlay)
            // The button comes back, for another try.
            system.overlay.get()->showTutorialOver([] { In().save(); });
    });
}

void TutorialSystem::finishTutorial()
{
    TutorialProgress = justFinished;
    game = {};
    Loading::fadeTo(Layers::mainMenu);
    report(78, 109);
}

void TutorialSystem::checkFirstMatch(Button* button, const std::function<void()>& start)
{
    Scene* scene = Director::get().getRunningScene();
    if (!scene)
        return;
    TutorialBaseLayer* layer = TutorialBaseLayer::create();
    scene->addChild(layer, overlayZ);
    layer->setButtonAndTextTop(button, start);
}
