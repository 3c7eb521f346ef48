#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

#include <map>
#include <optional>
#include <string>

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

protected:
    enum Mode {
        training = 0,
        match = 1,
        localNetwork = 2,
        tournament = 3,
        worldCup = 5,
        levelActivity = 6
    };
    // Why a mode is closed, as its card says it, and what to do about it.
    struct Lock {
        std::string words, advice;
    };

    bool init(const char* file);
    // Nothing for an open one.
    virtual std::optional<Lock> getLock(Mode mode) const;
    // What greets who comes in: a mode that just opened, or the season's card.
    virtual void checkPopUp();
    // The card of an open mode was tapped.
    virtual void btnCallBack(Mode mode);
    virtual void showWorldCup();
    void bindCard(const char* button, Mode mode);
    engine::ListView* getList() const { return list; }
    // What a win would bring.
    static int getNewRank();

    // First a page that explains the stroke
    static void startLesson(int page);

private:
    // The modes that open one after the other, in the files that show them.
    struct LockedCard {
        Mode mode;
        const char *panel, *button, *text;
    };
    static const LockedCard lockedCards[];

    void bindUI();
    void showLock(const LockedCard& card);
    void showRunningTournament();
    void bindActivity();
    void updateTimer();

    bool UnloceGuide();
    void showActivityCard();

    void tapped(Mode mode);
    void explainLock(Mode mode, const Lock& lock);
    void openTournament();
    void openWorldCup();
    void openActivity();

    engine::ListView* list = nullptr;
    std::map<Mode, Tips*> tips; // children of their cards
    bool activityShown = false;
};
