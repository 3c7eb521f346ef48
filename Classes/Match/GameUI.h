#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Match/PlayerStateBar.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <vector>

class GameLayer;
class LoadEffect;
class Tips;
enum class ActType : int;
enum class LessonTip;
enum class StandSide : int;

// How a point was made, and whether it was the last of a set or of the match.
enum class RallyWin { rally, smash, set, match };

// What the player holds and reads during a match: the pads and buttons under his thumbs, the bars,
// the score, and the boards and tips between the rallies.
class GameUI : public BaseLayer {
public:
    static GameUI* create(GameLayer* game) { return engine::make<GameUI>(game); }
    ~GameUI() override;
    bool init(GameLayer* game);

    // Once the participants are there
    void bindPlayerState();
    // Play begins: from here on the buttons strike.
    void gameStart();

    // What is to be seen, for the tutorial
    void setAllUIDisplay(bool on);
    void setMoveBtnDisplay(bool on);
    void setHitBtnsDisplay(bool on);
    void setTopUIDisplay(bool on);
    void hideTopUI();
    void hideTutorialModeNode();
    void setLeftBtnEnable(bool on);
    void setRightBtnEnable(bool on);
    void tutorialHandler();
    void finishMiddleOrQualityHitTutorial();

    // Bars and score
    void adjustBars();
    // Once a frame: a newcomer who doesn't serve is told how.
    void helpToServe();
    void turnSkill(StandSide side, bool on);
    void setTutorialModeBtnState(bool on);
    void setScore(int left, int right, bool out);
    void setSetsScore();
    // From the last point of a set until the next set's board, the match can't be paused.
    void setDecided(bool decided) { this->decided = decided; }

    // Boards and words
    void setsAnimation(int set);
    void outAnimation();
    // A stroke that never crossed the net
    void shortAnimation();
    // Whose the rally is, in his own words
    void pointAnimation(StandSide winner, RallyWin kind);
    void warning();
    void showLessonTip(LessonTip tip);
    void clearTipsTrain();
    void showEnduranceTips();
    void showSkillTips();

    // From the button and the back key, or because the game was left for a while.
    void pauseCallBack(bool fromButton);
    void resumed();

    // The match's end takes the whole screen: nothing here may be touched or paused below it.
    void makeRoomForEnd();
    bool wasSkillTipShown() const { return skillTipShown; }

    bool onTouchBegan(const engine::Touch& touch) override;
    void onTouchMoved(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;
    void onTouchCancelled(const engine::Touch& touch) override { onTouchEnded(touch); }
    void onKeyReleased(engine::Key key, engine::KeyEvent& event) override;

private:
    using BaseLayer::init;
    bool steer(const engine::Touch& touch);
    bool waitsForOwnServe() const;
    // The guided step that the match was made for
    int getGuidedStep() const;
    void showDirection();
    void showPad(int direction, bool pressed);
    LoadEffect* addBoard(const char* animation);
    void pointsAnimation(int left, int right, bool matchPoint);
    void fault(int textId);
    void showTipsOnHit(int textId);
    void showNumber(const char* name, const std::string& number);
    Tips* showTip(int arrow, int textId, engine::Vec2 place, float seconds);
    engine::Vec2 belowOwnBars() const;
    void showTipsForHelpLine();

    struct Pad {
        engine::ImageView* image = nullptr;
        const char* picture;
        const char* pressedPicture;
        bool enabled = true;
    };
    void enablePad(int direction, bool on);
    Pad& pad(int direction) { return direction < 0 ? leftPad : rightPad; }

    GameLayer* game = nullptr;
    engine::Node* btnPanel = nullptr; // of the scene file
    Pad leftPad{nullptr, "GameUI/IG-LeftBtn.png", "GameUI/IG-LeftBtn-OFF.png"};
    Pad rightPad{nullptr, "GameUI/IG-RightBtn.png", "GameUI/IG-RightBtn-OFF.png"};
    engine::Button* hitShort = nullptr;
    engine::Button* hitLong = nullptr;
    engine::Button* smashBtn = nullptr;
    engine::Button* pauseBtn = nullptr;
    engine::Node* helpSwitch = nullptr;
    BackKeyEntry backKey;
    PlayerStateBar leftBar, rightBar;

    // Thumbs on the pads, and where each goes. The last one decides.
    struct Thumb {
        int id, direction;
    };
    std::vector<Thumb> thumbs;

    std::vector<engine::Weak<Tips>> hitTips;
    engine::Node* scoreHint = nullptr;
    bool pauseOpen = false, decided = false, warningArmed = true;
    bool skillTipShown = false;
    int framesBeforeServe = 0;
};
