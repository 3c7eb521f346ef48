#include "Classes/Versus/Court/NetVersusGameUI.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/scene/Actions.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr const char *sceneFile = "Csb/NetVersusGameUI.csb", *infoFile = "Csb/GameInfoLayer.csb",
                     *boardsFile = "Csb/NetVersusGameInfo.csb", *commonBoardsFile = "GameInfo.csb";
constexpr const char* titleFont = "ResourcesV300/font/built titling rg.ttf";
constexpr int boardsZ = 20;

constexpr int startText = 96, outText = 98, outsideText = 150, secondSetText = 320,
              thirdSetText = 321, matchPointText = 436, gamePointText = 437, fivePointsText = 600,
              lengthText = 602, pointText = 1603, smashPointText = 1604, setWonText = 1607,
              matchWonText = 1608;
constexpr int smashAct = 2;

// By tiredness
constexpr Color enduranceColors[] = {{30, 144, 255, 255}, {251, 155, 33, 255}, {255, 0, 0, 255}};
constexpr Color goodLine{138, 207, 58, 255}, slowLine{251, 155, 33, 255}, badLine{255, 0, 0, 255};

// Of full endurance, which is 100
float toPercent(std::int64_t endurance)
{
    return static_cast<float>(endurance) / 65536;
}

void playSound(const char* name)
{
    SoundControl::sharedCenter().myPlayEffect(name);
}

// How the player of this phone likes to see the court, until the game ends.
bool isFlipped = false;

} // namespace

bool NetVersusGameUI::init(Side side, std::function<void(bool flipped)> flipped)
{
    if (!Layer::init())
        return false;
    mine = side;
    flip = std::move(flipped);
    initRootNode(sceneFile, true);
    timeline = playTimeline(getRootNode(), sceneFile, "DefaultUI");
    // The bars reach from the screen's corners to the score.
    for (const char* panel : {"leftPanel", "rightPanel"})
        for (const char* name : {"skillBg", "enduranceBg"}) {
            Node* ground = nodeNamed(nodeNamed(getRootNode(), panel), name);
            ground->setContentSize(
                {m_screenSize.width / 2 - 167.5f + 30, ground->getContentSize().height});
        }
    onTap("GameSceneSettingBtn", [this] {
        isFlipped = !isFlipped;
        changeDirectionOfUIAndConsole();
    });

    info = loadScene(infoFile, this);
    if (!info)
        info = Node::create();
    info->setContentSize(m_screenSize);
    doLayout(info);
    addChild(info);
    nodeNamed<Button>(info, "Button_ShowHideWifiNode")->addClickListener([this](Ref*) {
        showsUnstable = !showsUnstable;
        nodeNamed(info, "WifiNotStable")->setVisible(showsUnstable);
    });
    updatePingText(-1);

    if (mine == Side::right)
        isFlipped = true;
    changeDirectionOfUIAndConsole();
    return true;
}

void NetVersusGameUI::changeDirectionOfUIAndConsole()
{
    timeline->play(isFlipped ? "FlippedUI" : "DefaultUI", false);
    const auto place = [this](const char* name, bool onRight) {
        Node* panel = nodeNamed(getRootNode(), name);
        panel->setPosition(onRight ? m_screenSize.width : 0, m_screenSize.height);
        panel->setScaleX(onRight ? -1 : 1);
        // The picture for the right is drawn the way it is seen.
        auto* ground = nodeNamed<ImageView>(panel, "enduranceBg");
        ground->loadTexture(onRight ? "GameUI/Bars-Right.png" : "GameUI/Bars-Left.png");
        ground->setAnchorPoint({onRight ? 1.0f : 0.0f, 0.5f});
        ground->setScaleX(onRight ? -1 : 1);
    };
    place("leftPanel", isFlipped);
    place("rightPanel", !isFlipped);
    flip(isFlipped);
}

std::string NetVersusGameUI::pair(int left, int right) const
{
    if (isFlipped)
        std::swap(left, right);
    return std::to_string(left) + ":" + std::to_string(right);
}

// Bars and scores

void NetVersusGameUI::show(const CourtState& court, const std::vector<CourtEvent>& events)
{
    showBars(court);
    const auto& [left, right] = court.players;
    showNumber("leftScoreNumTxt", left.score);
    showNumber("rightScoreNumTxt", right.score);
    showNumber("leftRoundScore", left.rounds);
    showNumber("rightRoundScore", right.rounds);
    shown = court;
    bool isOut = false;
    for (const CourtEvent& event : events) {
        isOut = isOut || event.kind == CourtEvent::out;
        happened(event, isOut);
    }
}

void NetVersusGameUI::showBars(const CourtState& court)
{
    const std::pair<const char*, const CourtState::Player*> sides[] = {
        {"leftPanel", &court.players[0]}, {"rightPanel", &court.players[1]}};
    for (const auto& [name, player] : sides) {
        Node* panel = nodeNamed(getRootNode(), name);
        auto* bar = nodeNamed<LoadingBar>(panel, "enduranceBar");
        bar->setPercent(toPercent(player->endurance));
        bar->setColor(enduranceColors[std::clamp(player->tiredness, 0, 2)]);
        nodeNamed<LoadingBar>(panel, "enduranceBarSlow")
            ->setPercent(toPercent(player->slowEndurance));
    }
}

// A number that changed jumps at the eye.
void NetVersusGameUI::showNumber(const char* name, int number)
{
    auto* text = nodeNamed<Text>(getRootNode(), name);
    const std::string words = std::to_string(number);
    if (text->getString() == words)
        return;
    text->setString(words);
    text->stopAllActions();
    text->setScale(1.7f);
    text->runAction(sequence({delay(0.15f), easeBackOut(scaleTo(0.35f, 1))}));
}

// Boards

void NetVersusGameUI::happened(const CourtEvent& event, bool isOut)
{
    switch (event.kind) {
    case CourtEvent::setStarts:
        setStarts(event.value);
        break;
    case CourtEvent::stroke:
        // Whoever is served to wants to see the shuttle.
        if (const Ptr<Node> words = opening.get())
            words->runAction(sequence({fadeOut(0.2f), removeSelf()}));
        opening = {};
        break;
    case CourtEvent::out:
        playSound("Out");
        if (LoadEffect* board = addBoard(boardsFile, "Out")) {
            setTextWithLanguage(nodeNamed<Text>(board, "TitleTxt_Out"), outText);
            setTextWithLanguage(nodeNamed<Text>(board, "popupText_Out"), outsideText);
        }
        break;
    case CourtEvent::point:
        pointWon(event);
        break;
    case CourtEvent::specialPoint: {
        constexpr int matchPoint = 2;
        // The boards about this rally come first.
        runAction(sequence({delay(isOut ? 1.8f : 0.8f), call([this, kind = event.value] {
                                specialPoint(kind == matchPoint);
                            })}));
        break;
    }
    case CourtEvent::tired:
        if (event.side == mine)
            showNotEnoughEnduranceTips();
        break;
    default: // the court's
        break;
    }
}

LoadEffect* NetVersusGameUI::addBoard(const char* file, const char* animation)
{
    LoadEffect* board = LoadEffect::create(file);
    if (!board)
        return nullptr;
    board->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    addChild(board, boardsZ);
    board->playThenDelete(animation);
    return board;
}

void NetVersusGameUI::setStarts(int played)
{
    playSound("Set");
    LoadEffect* board = addBoard(boardsFile, played == 0 ? "Start" : "Set1");
    if (!board)
        return;
    if (played == 0) {
        board->setCascadeOpacity(true);
        opening = Weak<Node>(board);
        setTextWithLanguage(nodeNamed<Text>(board, "TitleTxt"), startText);
        setTextWithLanguage(nodeNamed<Text>(board, "popupText1"), fivePointsText);
        setTextWithLanguage(nodeNamed<Text>(board, "popupText2"), lengthText);
        return;
    }
    setTextWithLanguage(nodeNamed<Text>(board, "setTitleTxt"),
                        played == 1 ? secondSetText : thirdSetText);
    nodeNamed<Text>(board, "setInfoTxt")
        ->setString(pair(shown.players[0].rounds, shown.players[1].rounds));
}

void NetVersusGameUI::specialPoint(bool isMatchPoint)
{
    playSound(isMatchPoint ? "match point2" : "game point2");
    LoadEffect* board = addBoard(boardsFile, "Set1");
    if (!board)
        return;
    setTextWithLanguage(nodeNamed<Text>(board, "setTitleTxt"),
                        isMatchPoint ? matchPointText : gamePointText);
    nodeNamed<Text>(board, "setInfoTxt")
        ->setString(pair(shown.players[0].score, shown.players[1].score));
}

// As after every rally: a ribbon over the winner's half, and his own victory fills the hall.
void NetVersusGameUI::pointWon(const CourtEvent& event)
{
    constexpr int setWon = 1, matchWon = 2;
    const bool isVictory = event.value == matchWon && event.side == mine;
    LoadEffect* board = addBoard(commonBoardsFile, isVictory ? "Victory" : "Point");
    if (!board)
        return;
    if (isVictory) {
        setTextWithLanguage(nodeNamed<Text>(board, "victoryTxt"), matchWonText);
        return;
    }
    const bool onLeft = (event.side == Side::left) != isFlipped;
    auto* stripe = nodeNamed<ImageView>(board, "pointStripe");
    auto* words = nodeNamed<Text>(board, "pointTxt");
    stripe->loadTexture(onLeft ? "GameUI/Ribbon-Blue.png" : "GameUI/Ribbon-Red.png");
    for (Node* part : {static_cast<Node*>(stripe), static_cast<Node*>(words)})
        part->setPositionX(onLeft ? 256 : 892);
    setTextWithLanguage(words, event.value == matchWon ? matchWonText
                               : event.value == setWon ? setWonText
                               : event.act == smashAct ? smashPointText
                                                       : pointText);
}

void NetVersusGameUI::showNotEnoughEnduranceTips()
{
    constexpr int tipKey = 1;
    constexpr float pause = 0.25f;
    if (!tipAllowed)
        return;
    tipAllowed = false;
    runAction(sequence({delay(pause), call([this] { tipAllowed = true; })}), tipKey);

    const bool onRight = (mine == Side::right) != isFlipped;
    auto* tip = Text::create("no endurance", titleFont, 30);
    tip->enableOutline({10, 26, 60, 255}, 2);
    tip->setAnchorPoint({onRight ? 1.0f : 0.0f, 0.5f});
    tip->setPosition(onRight ? m_screenSize.width - 30 : 30, m_screenSize.height - 200);
    tip->runAction(moveBy(1, {0, 100}));
    tip->runAction(sequence({delay(0.2f), fadeOut(0.8f), removeSelf()}));
    addChild(tip);
}

// The line

void NetVersusGameUI::updatePingText(int ping)
{
    constexpr int most = 999, slow = 100, bad = 200;
    for (const char* name : {"PingTxt", "Icon-Wifi"})
        nodeNamed(info, name)->setVisible(ping >= 0);
    if (ping < 0)
        return;
    const Color color = ping < slow ? goodLine : ping < bad ? slowLine : badLine;
    auto* text = nodeNamed<Text>(info, "PingTxt");
    text->setString(std::to_string(std::min(ping, most)));
    text->setTextColor(color);
    nodeNamed(info, "Icon-Wifi")->setColor(color);
}

void NetVersusGameUI::setIsWifiNotStable(bool unstable)
{
    if (std::exchange(isUnstable, unstable) != unstable)
        nodeNamed(info, "WifiNotStable")->setVisible(unstable && showsUnstable);
}
