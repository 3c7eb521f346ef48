#include "Classes/Scenes/Tournament/TournamentChampion.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/VersusScreen.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Confetti.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "engine/base/TextPattern.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <cmath>

using namespace engine;

namespace {

constexpr const char* sceneFile = "TournamentChampion.csb";
constexpr const char* music = "Champion";
constexpr int wonText = 3021, firstName = 537;
constexpr float cupArrives = 1.4f, confettiSeconds = 30;
constexpr int coins = 36, aboveAll = 50;

} // namespace

bool TournamentChampion::init(int difficulty, std::function<void()> closed)
{
    if (!Layer::init())
        return false;
    onClose = std::move(closed);
    initRootNode(sceneFile, true);
    Timeline* timeline = playTimeline(m_rootNode, sceneFile, "play");
    timeline->setLastFrameCallback([timeline] { timeline->play("loop", true); });
    buildHall();
    nodeNamed<Sprite>(m_rootNode, "cup")
        ->setPicture("Tournament/Cup-" + std::to_string(difficulty) + ".png");
    localizeText(nodeNamed<Text>(m_rootNode, "cupText"),
                 fillText(getStringWithId(wonText), getStringWithId(firstName + difficulty)));
    onTap("continueBtn", [this] { close(); });
    backKey.push(Global::In().m_keyBackControl.get(), "TournamentChampion", [this] { close(); });
    SoundControl::sharedCenter().myPlayBackgroundMusic(music, true);
    runAction(sequence({delay(cupArrives), call([this] { celebrate(); })}));
    return true;
}

void TournamentChampion::buildHall()
{
    // A high window brings everybody closer.
    const float size = m_screenSize.height / 640;
    for (const char* part : {"hall", "moment"})
        nodeNamed(m_rootNode, part)->setScale(size);
    Node* place = nodeNamed(m_rootNode, "hall");
    if (LoadEffect* hall = LoadEffect::create("GameBg/GameBgNodeTournament.csb")) {
        hall->setPosition(0, -120);
        place->addChild(hall);
        PlayGroundMgr::dress(hall);
        if (LoadEffect* crowd = LoadEffect::createAnimate("BG_Crowds.csb")) {
            nodeNamed(hall, "crowd")->addChild(crowd);
            crowd->playLoop("Cheers_Loop");
        }
    }
    if (const auto& player = Global::In().m_player)
        addFigure(nodeNamed(m_rootNode, "player"), *player, false)
            .figure->displayAnimation(GameAnimationType::matchWon, true);
}

void TournamentChampion::celebrate()
{
    SoundControl::sharedCenter().myPlayEffect("Crowd-Cheering");
    SoundControl::sharedCenter().myPlayEffect("coin");
    addChild(Confetti::create(confettiSeconds), aboveAll);
    rainCoins(nodeNamed(m_rootNode, "cup"));
}

// Out of the cup, in a high bow
void TournamentChampion::rainCoins(Node* from)
{
    constexpr float gravity = 1100;
    Node* place = from->getParent();
    for (int i = 0; i < coins; ++i) {
        Sprite* coin = Sprite::create("Icon-Coin-small.png");
        coin->setPosition(-1000, 0);
        place->addChild(coin);
        const auto across = float(CommonUtils::getRandomInt(-420, 420));
        const auto up = float(CommonUtils::getRandomInt(250, 620));
        const float size = float(CommonUtils::getRandomInt(9, 16)) / 10, seconds = 1.9f;
        coin->runAction(sequence({delay(float(i) * 0.03f),
                                  tween(seconds, 0, seconds,
                                        [=](float time) {
                                            coin->setPosition(across * time,
                                                              490 + up * time -
                                                                  gravity * time * time / 2);
                                            // It turns as it flies.
                                            coin->setScale(size * std::cos(time * 9), size);
                                        }),
                                  removeSelf()}));
    }
}

void TournamentChampion::close()
{
    const auto closed = std::exchange(onClose, nullptr);
    backKey.remove();
    removeFromParent();
    SoundControl::sharedCenter().myStopBackMusic();
    SoundControl::sharedCenter().myPlayBackgroundMusic(musicTrack, true);
    answer(closed);
}
