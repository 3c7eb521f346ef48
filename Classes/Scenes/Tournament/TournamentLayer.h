#pragma once

#include "Classes/Career/TournamentCareer.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/Tournament/GroupNode.h"
#include "Classes/Scenes/Tournament/KnockoutNode.h"

#include <array>
#include <deque>
#include <functional>

class LoadEffect;
namespace engine {
class ScrollView;
}

// The running tournament: the groups, the knock-out and the way to the next match. Whoever has paid
// for a new one (TournamentCareer::enter) gets its draw here. The results of the round come in one
// after the other; a tap shows them all. Once the tournament is over, the player gets his prize.
class TournamentLayer : public BaseLayer {
public:
    // `endsAtOnce` gives the tournament up.
    static TournamentLayer* create(bool endsAtOnce)
    {
        return engine::make<TournamentLayer>(endsAtOnce);
    }
    bool init(bool endsAtOnce);
    void onEnter() override;
    // After a match no menu lies below, which would hear the key.
    void keyBackCallBack() override;
    // From a match
    static void fadeTo();

private:
    using Layer::init;
    enum Tag { switchView = 0, quitMenu = 1, play = 2, quit = 3, saveAndLeave = 4 };
    void btnCallBack(Tag tag);
    void bindUI();
    void showView(bool groups);
    void toggleQuitMenu();
    void askToGiveUp();
    void startMatch();
    void backToMain();

    // The standing
    void showBefore();
    void showResults();
    void showNextResult();
    void showStanding();
    void showNextMatch();
    void showGroups(const TournamentBracket& bracket, int played);
    void showBars(const TournamentBracket& bracket);
    void showBar(const TournamentBracket& bracket, int slot);
    KnockoutNode& barAt(int slot);
    void scrollToPlayer();
    void greet();

    // The end
    void gameOverShowReward();
    void showEnd();
    void showChampion();
    void showChest();
    void openChest();

    TournamentCareer::Standing standing;
    TournamentCareer::End end;
    enum class Ending { no, asked, refused, done } ending = Ending::no;
    std::deque<std::function<void()>> results; // still to come

    bool isGroupView = true, isQuitMenuOpen = false, isStarting = false;
    bool areResultsShown = false;
    engine::Ptr<engine::Timeline> timeline;
    engine::ScrollView* knockout = nullptr; // children
    LoadEffect* quitChoices = nullptr;
    std::array<GroupNode*, 8> groups{};
    // As the bracket's slots from the last sixteen on
    std::vector<KnockoutNode> bars;
    BackKeyEntry backKey;
};
