#include "Classes/Match/GameUI.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/KeyBoardControl.h"
#include "Classes/Match/PauseLayer.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "engine/base/Events.h"
#include "engine/base/Random.h"
#include "engine/files/Preferences.h"
#include "engine/render/View.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int pauseTag = 543;
constexpr int serveHint = 1606, outText = 1600, shortText = 1605, pointsHint = 493, tiredText = 97;
constexpr int secondSetText = 320, thirdSetText = 321;
constexpr const char* helpSwitchFile = "TutorialANM/HelpLineNode.csb";
constexpr const char* titleFont = "ResourcesV300/font/built titling rg.ttf";

// Above the score and the buttons.
enum { boardsZ = 20, tipsZ = 99, pauseZ = 100 };

void playSound(const char* name)
{
    SoundControl::sharedCenter().myPlayEffect(name);
}

std::string pair(int left, int right)
{
    return std::to_string(left) + ":" + std::to_string(right);
}

int wordsOf(RallyWin kind)
{
    switch (kind) {
    case RallyWin::smash:
        return 1604;
    case RallyWin::set:
        return 1607;
    case RallyWin::match:
        return 1608;
    default:
        return 1603;
    }
}

int wordsOf(LessonTip tip)
{
    switch (tip) {
    case LessonTip::middleHit:
        return 553;
    case LessonTip::perfectHit:
        return 554;
    default:
        return 559;
    }
}

Vec2 middleOfScreen()
{
    return {m_screenSize.width / 2, m_screenSize.height / 2};
}

} // namespace

bool GameUI::init(GameLayer* owner)
{
    if (!Layer::init())
        return false;
    game = owner;
    // A screen of this shape has more room.
    const Size frame = Director::get().getView()->getFrameSize();
    initRootNode(frame == Size{2048, 1536} ? "GameUI_Large.csb" : "GameUI.csb", true);

    btnPanel = nodeNamed(m_rootNode, "btnPanel");
    leftPad.image = nodeNamed<ImageView>(btnPanel, "leftBtn");
    rightPad.image = nodeNamed<ImageView>(btnPanel, "rightBtn");
    hitShort = nodeNamed<Button>(m_rootNode, "hitShort");
    hitLong = nodeNamed<Button>(m_rootNode, "hitLong");
    smashBtn = nodeNamed<Button>(m_rootNode, "smashBtn");
    pauseBtn = nodeNamed<Button>(m_rootNode, "pauseBtn");
    pauseBtn->setPressedZoom(0.1f);
    pauseBtn->addClickListener([this](Ref*) { pauseCallBack(true); });
    nodeNamed(m_rootNode, "wifiStateNode")->setVisible(false);

    auto* skillButton = nodeNamed<Button>(m_rootNode, "oneMoreButton");
    skillButton->setVisible(false);
    skillButton->setEnabled(false);

    helpSwitch = nodeNamed(m_rootNode, "tutorialModeBtn");
    nodeNamed<Widget>(helpSwitch, "btn")->addClickListener([this](Ref*) {
        playSound("button");
        game->setHelpLineMode(!game->isHelpLineMode());
    });
    setTouchEnabled(true);
    // The match can be paused before play begins, too.
    addKeyboardEventListener();
    return true;
}

GameUI::~GameUI()
{
    NotificationCentre::get().removeObserver(this);
}

void GameUI::bindPlayerState()
{
    const Global& global = Global::In();
    if (game->getMatch()->getControl(StandSide::left) && global.m_player)
        leftBar.initNode(nodeNamed(m_rootNode, "leftPanel"), *global.m_player);
    const bool hasOpponent = game->getMatch()->getControl(StandSide::right) && global.m_opponent;
    if (hasOpponent)
        rightBar.initNode(nodeNamed(m_rootNode, "rightPanel"), *global.m_opponent);
    else
        nodeNamed(m_rootNode, "rightPanel")->setVisible(false);
    nodeNamed(m_rootNode, "ScorePanel")->setVisible(hasOpponent);
    adjustBars();
}

void GameUI::gameStart()
{
    const std::pair<Button*, ActType> strokes[] = {
        {hitShort, ActType::hitShort}, {hitLong, ActType::hitLong}, {smashBtn, ActType::smash}};
    for (const auto& [button, act] : strokes)
        button->addTouchListener([this, act = act](Ref*, TouchPhase phase) {
            if (phase != TouchPhase::began)
                return;
            game->pushAct(act);
            if (act == ActType::smash && waitsForOwnServe() && hitTips.empty())
                showTipsOnHit(serveHint);
        });

    const auto pause = [this](Ref*) {
        if (!pauseOpen)
            pauseCallBack(false);
    };
    NotificationCentre::get().addObserver(this, "AdShowed", pause);
    KeyBackControl* keys = Global::In().m_keyBackControl.get();
    if (keys)
        keys->clear();
    if (!TutorialSystem::In().isRunning()) {
        NotificationCentre::get().addObserver(this, "pause", pause);
        backKey.push(keys, "pauseCallBack", [this] { pauseCallBack(true); });
        for (const bool letters : {true, false}) {
            auto* keyboard = KeyBoardControl::create(*game->getMatch());
            keyboard->setPlayerSide(StandSide::left, letters);
            addChild(keyboard);
        }
    }
    if (getGuidedStep() == 3)
        game->getMatch()->getControl(StandSide::left)->costSkill(-95);
    runAction(sequence({delay(1), call([this] { showTipsForHelpLine(); })}));
    // A thumb may wait on its pad already.
    showDirection();
}

void GameUI::onKeyReleased(Key key, KeyEvent& event)
{
    if (key != Key::back)
        return;
    event.stop();
    backKeyPressed();
}

void GameUI::resumed()
{
    pauseOpen = false;
    // Thumbs that came down during the pause
    Director::get().input().offerHeldTouches(this);
}

void GameUI::pauseCallBack(bool fromButton)
{
    // The scripted match has no pause: it waits for the player anyway.
    if (decided || pauseOpen || game->getMatch()->getSetup().isScripted)
        return;
    pauseOpen = true;
    playSound("button");
    addChild(PauseLayer::create(fromButton), pauseZ, pauseTag);
}

void GameUI::makeRoomForEnd()
{
    setDecided(true);
    stopAllActions();
    setVisible(false);
}

// Running

bool GameUI::steer(const Touch& touch)
{
    const Vec2 place = btnPanel->convertToNodeSpace(touch.location);
    for (const int direction : {-1, 1}) {
        const Pad& under = pad(direction);
        if (!under.enabled || !under.image->isShown() ||
            !under.image->getBoundingBox().contains(place))
            continue;
        const auto thumb = std::ranges::find(thumbs, touch.id, &Thumb::id);
        if (thumb != thumbs.end() && thumb->direction == direction)
            return true;
        if (thumb != thumbs.end())
            thumbs.erase(thumb);
        thumbs.push_back({touch.id, direction});
        showDirection();
        return true;
    }
    return false;
}

void GameUI::showDirection()
{
    const int direction = thumbs.empty() ? 0 : thumbs.back().direction;
    showPad(-1, direction == -1);
    showPad(1, direction == 1);
    game->pushAct(static_cast<ActType>(direction));
}

void GameUI::showPad(int direction, bool pressed)
{
    const Pad& shown = pad(direction);
    if (shown.enabled)
        shown.image->loadTexture(pressed ? shown.pressedPicture : shown.picture);
}

bool GameUI::onTouchBegan(const Touch& touch)
{
    steer(touch);
    return true;
}

void GameUI::onTouchMoved(const Touch& touch)
{
    steer(touch);
}

void GameUI::onTouchEnded(const Touch& touch)
{
    if (std::erase_if(thumbs, [&](const Thumb& thumb) { return thumb.id == touch.id; }))
        showDirection();
}

void GameUI::enablePad(int direction, bool on)
{
    Pad& changed = pad(direction);
    changed.enabled = on;
    changed.image->loadTexture(on ? changed.picture : changed.pressedPicture);
    changed.image->setOpacity(on ? 255 : 127);
    // A thumb that rests on it runs no further.
    if (!on && std::erase_if(thumbs, [=](const Thumb& t) { return t.direction == direction; }))
        showDirection();
}

void GameUI::setLeftBtnEnable(bool on)
{
    enablePad(-1, on);
}

void GameUI::setRightBtnEnable(bool on)
{
    enablePad(1, on);
}

// What is to be seen

int GameUI::getGuidedStep() const
{
    return game->getMatch()->getSetup().tutorialStep;
}

void GameUI::setAllUIDisplay(bool on)
{
    setMoveBtnDisplay(on);
    setHitBtnsDisplay(on);
    setTopUIDisplay(on);
    pauseBtn->setVisible(on);
}

void GameUI::setMoveBtnDisplay(bool on)
{
    leftPad.image->setVisible(on);
    rightPad.image->setVisible(on);
    nodeNamed(m_rootNode, "Buttons-BG2")->setVisible(on);
}

void GameUI::setHitBtnsDisplay(bool on)
{
    for (Button* button : {hitShort, hitLong, smashBtn})
        button->setVisible(on);
}

void GameUI::setTopUIDisplay(bool on)
{
    for (const char* name : {"leftPanel", "rightPanel", "ScorePanel"})
        nodeNamed(m_rootNode, name)->setVisible(on);
}

void GameUI::hideTopUI()
{
    nodeNamed(m_rootNode, "leftPanel")->setVisible(false);
    nodeNamed(m_rootNode, "rightPanel")->setVisible(false);
}

void GameUI::hideTutorialModeNode()
{
    helpSwitch->setVisible(false);
}

void GameUI::setTutorialModeBtnState(bool on)
{
    helpSwitch->stopAllActions();
    playTimeline(helpSwitch, helpSwitchFile, on ? "on" : "off");
}

void GameUI::tutorialHandler()
{
    const int guided = getGuidedStep();
    if (guided == 1 || guided == 2) {
        hideTopUI();
        pauseBtn->setVisible(false);
        if (guided == 1)
            setHitBtnsDisplay(false);
    } else if (game->getMatch()->getLesson() != Lesson::none) {
        for (Button* button : {hitShort, hitLong, smashBtn})
            button->setEnabled(false);
    }
}

void GameUI::finishMiddleOrQualityHitTutorial()
{
    smashBtn->setEnabled(true);
}

// Bars and score

void GameUI::adjustBars()
{
    const MatchSimulation& match = *game->getMatch();
    if (const PlayerControl* player = match.getControl(StandSide::left))
        leftBar.ajustEnduranceBar(*player);
    if (const PlayerControl* opponent = match.getControl(StandSide::right))
        rightBar.ajustEnduranceBar(*opponent);
}

bool GameUI::waitsForOwnServe() const
{
    const MatchSimulation& match = *game->getMatch();
    const PlayerControl* server = match.getNextHitter();
    return match.getRallyState() == RallyState::waiting && !match.isTraining() && server &&
           server->getSide() == StandSide::left;
}

void GameUI::helpToServe()
{
    constexpr int patience = 150;
    if (!waitsForOwnServe()) {
        if (framesBeforeServe > 0)
            clearTipsTrain();
        framesBeforeServe = 0;
        return;
    }
    if (++framesBeforeServe == patience && preferences().getInt("roundsTotal") == 0 &&
        hitTips.empty())
        showTipsOnHit(serveHint);
}

void GameUI::turnSkill(StandSide side, bool on)
{
    (side == StandSide::left ? leftBar : rightBar).turnONSkill(on);
}

void GameUI::setScore(int left, int right, bool out)
{
    if (left >= 2 && getGuidedStep() <= 2 && !scoreHint) {
        auto* hint = Text::create();
        setTextWithLanguage(hint, pointsHint, 30);
        hint->setPosition(m_screenSize.width / 2, m_screenSize.height - 70);
        hint->setScale(0);
        hint->runAction(scaleTo(0.3f, 1));
        addChild(hint);
        scoreHint = hint;
    }
    showNumber("scoreNumTxt", pair(left, right));

    const MatchScore& score = game->getMatch()->getScore();
    const PointKind kind = score.whatComes();
    if (kind == PointKind::common)
        return;
    const bool matchPoint = kind == PointKind::matchPoint;
    const char* sound = matchPoint ? "score/match point2" : "score/game point2";
    // The boards about this rally come first.
    runAction(sequence({delay(out ? 1.8f : 0.8f), call([this, sound, left, right, matchPoint] {
                            playSound(sound);
                            pointsAnimation(left, right, matchPoint);
                        })}));
}

void GameUI::setSetsScore()
{
    const MatchScore& score = game->getMatch()->getScore();
    showNumber("roundScore1", std::to_string(score.getSets(StandSide::left)));
    showNumber("roundScore2", std::to_string(score.getSets(StandSide::right)));
}

// A number that changed jumps at the eye.
void GameUI::showNumber(const char* name, const std::string& number)
{
    auto* shown = nodeNamed<Text>(m_rootNode, name);
    if (shown->getString() == number)
        return;
    shown->setString(number);
    shown->stopAllActions();
    shown->setScale(1.7f);
    shown->runAction(sequence({delay(0.15f), easeBackOut(scaleTo(0.35f, 1))}));
}

// Boards

LoadEffect* GameUI::addBoard(const char* animation)
{
    auto* board = LoadEffect::create("GameInfo.csb");
    if (!board)
        return nullptr;
    board->setPosition(middleOfScreen());
    addChild(board, boardsZ);
    board->play(animation);
    return board;
}

void GameUI::pointsAnimation(int left, int right, bool matchPoint)
{
    LoadEffect* board = addBoard("Set1");
    if (!board)
        return;
    board->deleteInEnd(true);
    setTextWithLanguage(nodeNamed<Text>(board, "setTitleTxt"), matchPoint ? 436 : 437);
    nodeNamed<Text>(board, "setInfoTxt")->setString(pair(left, right));
}

void GameUI::setsAnimation(int set)
{
    playSound("Set");
    const MatchScore& score = game->getMatch()->getScore();
    const MatchFormat format = score.getFormat();
    setSetsScore();
    setDecided(false);
    LoadEffect* board = addBoard(set == 1 ? "Start" : "Set1");
    if (!board)
        return;
    if (set == 1) {
        setTextWithLanguage(nodeNamed<Text>(board, "popupText1"), format.points == 5 ? 600 : 601);
        setTextWithLanguage(nodeNamed<Text>(board, "popupText2"), format.sets == 1 ? 602 : 603);
        board->runAction(sequence({delay(1.5f), call([board] {
                                       board->deleteInEnd(true);
                                       board->play("StartOver");
                                   })}));
        return;
    }
    board->deleteInEnd(true);
    if (set <= 3)
        setTextWithLanguage(nodeNamed<Text>(board, "setTitleTxt"),
                            set == 2 ? secondSetText : thirdSetText);
    nodeNamed<Text>(board, "setInfoTxt")
        ->setString(pair(score.getSets(StandSide::left), score.getSets(StandSide::right)));
}

void GameUI::outAnimation()
{
    playSound("Out");
    fault(outText);
}

void GameUI::shortAnimation()
{
    fault(shortText);
}

void GameUI::fault(int textId)
{
    LoadEffect* board = addBoard("Out");
    if (!board)
        return;
    board->deleteInEnd(true);
    setTextWithLanguage(nodeNamed<Text>(board, "outTxt"), textId);
}

void GameUI::pointAnimation(StandSide winner, RallyWin kind)
{
    const int textId = wordsOf(kind);
    // The player's own victory fills the hall.
    const bool isVictory = kind == RallyWin::match && winner == StandSide::left;
    LoadEffect* board = addBoard(isVictory ? "Victory" : "Point");
    if (!board)
        return;
    board->deleteInEnd(true);
    if (isVictory) {
        setTextWithLanguage(nodeNamed<Text>(board, "victoryTxt"), textId);
        return;
    }
    const bool onLeft = winner == StandSide::left;
    auto* stripe = nodeNamed<ImageView>(board, "pointStripe");
    auto* words = nodeNamed<Text>(board, "pointTxt");
    stripe->loadTexture(onLeft ? "GameUI/Ribbon-Blue.png" : "GameUI/Ribbon-Red.png");
    for (Node* part : {static_cast<Node*>(stripe), static_cast<Node*>(words)})
        part->setPositionX(onLeft ? 256 : 892);
    setTextWithLanguage(words, textId);
}

void GameUI::warning()
{
    if (!warningArmed)
        return;
    warningArmed = false;
    auto* words = Text::create("no endurance", titleFont, 30);
    setTextWithLanguage(words, tiredText);
    words->enableOutline({10, 26, 60, 255}, 2);
    words->setAnchorPoint({0, 0.5f});
    words->setPosition(30, m_screenSize.height - 200);
    words->runAction(moveBy(1, {0, 100}));
    words->runAction(sequence({delay(0.2f), fadeOut(0.8f), removeSelf()}));
    addChild(words);
    runAction(sequence({delay(0.15f), call([this] { warningArmed = true; })}));
}

// Tips

Vec2 GameUI::belowOwnBars() const
{
    return nodeNamed(m_rootNode, "leftPanel")->convertToWorldSpace({220, 34});
}

Tips* GameUI::showTip(int arrow, int textId, Vec2 place, float seconds)
{
    Tips* tip = Tips::create();
    tip->setPosition(place);
    addChild(tip, tipsZ);
    tip->setTipsWithAutoClose(arrow, textId, seconds, false);
    return tip;
}

void GameUI::showEnduranceTips()
{
    showTip(1, 179, belowOwnBars(), 5);
}

void GameUI::showSkillTips()
{
    if (getGuidedStep() != 3 || skillTipShown)
        return;
    skillTipShown = true;
    showTip(1, 180, belowOwnBars(), 3.5f);
    TutorialTools::finishProgress(3);
}

void GameUI::showTipsForHelpLine()
{
    if (TutorialSystem::In().TutorialProgress != TutorialSystem::justFinished)
        return;
    TutorialSystem::In().nextStep();
    hitTips.emplace_back(showTip(2, 741, helpSwitch->getPosition() + Vec2{104, 32}, 5));
}

void GameUI::showLessonTip(LessonTip tip)
{
    showTipsOnHit(wordsOf(tip));
}

void GameUI::showTipsOnHit(int textId)
{
    const bool onLong = engine::lrand48() % 100 > 49;
    Button* button = onLong ? hitLong : hitShort;
    const float up = button->getContentSize().height / 2 - 10;
    Tips* tip = Tips::create();
    tip->setPosition(button->convertToWorldSpaceAR({onLong ? 20.0f : -20.0f, up}));
    addChild(tip, tipsZ);
    // Above both buttons, as either may be pressed
    tip->setTips(0, textId, false);
    hitTips.emplace_back(tip);
    hitShort->setEnabled(true);
    hitLong->setEnabled(true);
}

void GameUI::clearTipsTrain()
{
    for (const auto& shown : hitTips)
        if (Tips* tip = shown.get())
            tip->closeAndDelete();
    hitTips.clear();
}
