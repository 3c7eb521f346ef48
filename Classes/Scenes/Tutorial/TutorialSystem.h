#pragma once

#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/TutorialControls.h"
#include "Classes/Scenes/Tutorial/TutorialBaseLayer.h"

class GameLayer;

// The scripted first match: a newcomer learns to run, to hit short and long and to smash. Each
// lesson shows what to press and goes on when it was done. After the match, the same count leads
// him to his first real one.
class TutorialSystem : public TutorialScript, public FirstMatch {
public:
    static TutorialSystem& In();
    static void destroyInstance();

    // At the login: by what the server knows of the player.
    void init();
    // Without a server nobody has to learn anything first.
    void initOffLine() { TutorialProgress = done; }

    // Leads into the match, whose scene says when it is there.
    static void switchInGamelayer();
    void setGameLayer(GameLayer* game);

    // One step on, and what it shows.
    void nextStep() override;
    void enableTutorialTimeLimit(bool on, float seconds) override;
    void finishTutorial();

    // Leads the player from the menu to his first real match.
    void checkFirstMatch(engine::Button* button, const std::function<void()>& start);

    int getStep() const override { return TutorialProgress; }
    std::optional<float> getTargetX() const override;
    void showHitPause() override;
    void endHitPause() override;

private:
    void welcome();
    void teachRunning();
    void runBackNext();
    void teachStroke();
    void playRally();
    void showEnd();
    void save();
    void skip();

    void praise(int textId);
    void pointAtButton();
    void later(float seconds, std::function<void()> act) const;
    // Does nothing once the lesson was left.
    std::function<void()> whileItLasts(std::function<void()> act) const;
    engine::Button* strokeButton() const;
    engine::ImageView* pad(const char* name) const;

    // Both go with their scene.
    engine::Weak<GameLayer> game;
    engine::Weak<TutorialBaseLayer> overlay;
    bool saving = false;
};
