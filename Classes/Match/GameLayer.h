#pragma once

#include "Classes/Career/MatchResult.h"
#include "Classes/Match/Simulation/MatchListener.h"
#include "Classes/Match/Simulation/MatchSimulation.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "engine/render/Texture.h"

#include <optional>

class GameUI;
enum class RallyWin;
class LoadEffect;
class MatchStage;
class Robot;

// The scene of every match on this device. It runs the match frame by frame, and passes on what
// happens to the court and to the player's controls and boards. Its end belongs to the mode.
class GameLayer : public BaseLayer, private MatchListener {
public:
    static GameLayer* create() { return engine::make<GameLayer>(); }
    // What the program adds to each match that is made; nothing for players.
    static inline std::function<void(GameLayer&)> addition;
    GameLayer();
    ~GameLayer() override;
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void update(float seconds) override;

    // Null only while the layer is being built.
    MatchSimulation* getMatch() const { return match.get(); }
    // A command of the player, for the frame that comes.
    void pushAct(ActType act);

    // For the scripted first match: the marks to run to, and the rallies of its lessons
    void startMoveRTutorial();
    void startMoveLTutorial();
    void hideTarget();
    std::optional<float> getTargetX() const;
    void startHitTutorial();
    void startLongHitTutorial();
    engine::Node* getBirdie() const;
    GameUI* getUI() const { return ui; }

    // Shows where a shuttle flies that comes to the player. Remembered.
    void setHelpLineMode(bool on);
    bool isHelpLineMode() const { return helpLine; }

    // The match is over, or the player gives it up: the mode's end follows.
    void delayShowGameOver(bool won, bool quit);
    // A lost last set goes on two points closer.
    void retryLastSet();

private:
    void createRobot();
    void showTarget(const char* file, int beforeNet);
    void step();
    void startGame();
    void later(float seconds, std::function<void()> act);
    MatchResult getResult(bool quit) const;
    void addTryAgainLayer();
    void boosterRestartRound();
    void eventUpload();
    RallyWin getRallyWin(StandSide winner) const;

    void figurePlays(StandSide side, GameAnimationType type, bool loop) override;
    void figureSpeed(StandSide side, float scale) override;
    void figureReaches(StandSide side, engine::Vec2 shuttle) override;
    void skillTurned(StandSide side, bool on) override;
    void exhausted() override;
    void tired() override;
    void skillReady() override;
    void played(const char* sound) override;
    void struck(const Stroke& stroke) override;
    void landed(const Landing& landing) override;
    void decoysFly() override;
    void birdieHeld(bool held) override;
    void crowd(bool cheers, bool matchEnds, bool force) override;
    void robotShoots() override;
    void setStarts(int number) override;
    void roundStarts() override;
    void rallyWon(StandSide winner) override;
    void scored(int left, int right, bool out) override;
    void setOver(int leftSets, int rightSets) override;
    void matchDecided(bool leftWon) override;
    void trainingDecided(bool leftWon) override;
    void taskCounts(int type) override;
    void lessonTip(LessonTip tip) override;
    void lessonSolved() override;
    void lessonServes() override;
    void guidedStroke() override;
    void flightStuck(const std::string& what) override;

    // The match reads them as long as it lives.
    std::unique_ptr<MatchSimulation::Assets> assets;
    std::unique_ptr<MatchSimulation> match;
    MatchStage* stage = nullptr; // children
    GameUI* ui = nullptr;
    Robot* robot = nullptr;
    LoadEffect* target = nullptr;
    engine::Ptr<engine::SpriteFrame> effects;
    bool helpLine = false;
    Stroke lastStroke;
    Landing lastLanding;
    std::int64_t startTime;
    // Seconds that no step has played yet.
    float pending = 0;
};
