#pragma once

#include "Classes/Core/BaseLayer.h"

class Tips;

namespace engine {
class ListView;
}

// The game lobby: a card for each way to play besides the ranked match, which starts here, too.
class MenuGameMode5 : public BaseLayer {
public:
    static MenuGameMode5* create() { return engine::make<MenuGameMode5>(); }
    bool init() override;

    // The ranked match, or first the one for promotion when a win would bring it.
    static void startMatch();
    // What leaving the coming match costs.
    static void setLoseRank();

private:
    enum Mode { training = 0, tournament = 3, worldCup = 5, levelActivity = 6 };

    void bindUI();
    void bindCard(const char* button, Mode mode);
    // How it opens, on a card that this level is too low for.
    void showLock(const char* card, const char* text, int level);
    void showRunningTournament();
    void bindActivity();
    void updateTimer();

    // What greets who comes in: a mode that just opened, or the season's card.
    void checkPopUp();
    bool UnloceGuide();
    void showActivityCard();

    void btnCallBack(Mode mode);
    void openTournament();
    void openWorldCup();
    void openActivity();
    void explainLock(const char* card, Tips*& tip, int level);

    // First a page that explains the stroke
    static void startLesson(int page);
    static int getNewRank();

    engine::ListView* list = nullptr;
    // Children of their cards; null before the first need.
    Tips* tournamentTip = nullptr;
    Tips* worldCupTip = nullptr;
    bool activityShown = false;
};
