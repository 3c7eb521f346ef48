#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Versus/Rules/NetVersusSimulation.h"

#include <functional>
#include <vector>

class LoadEffect;

// What the players of a match between two phones read: scores, endurance, the boards between the
// rallies, and how good their line is. Everything stands on the side where its player is seen.
class NetVersusGameUI : public BaseLayer {
public:
    // `flip` is told at once, and whenever the player changes the side on which he sees himself.
    static NetVersusGameUI* create(Side mine, std::function<void(bool flipped)> flip)
    {
        return engine::make<NetVersusGameUI>(mine, std::move(flip));
    }
    bool init(Side mine, std::function<void(bool flipped)> flip);

    // Once a drawn frame
    void show(const CourtState& court, const std::vector<CourtEvent>& events);
    // Milliseconds; negative while unknown.
    void updatePingText(int ping);
    void setIsWifiNotStable(bool unstable);

private:
    using BaseLayer::init;

    void changeDirectionOfUIAndConsole();
    void showBars(const CourtState& court);
    void showNumber(const char* name, int number);
    void happened(const CourtEvent& event, bool isOut);
    std::string pair(int left, int right) const;

    LoadEffect* addBoard(const char* file, const char* animation);
    void setStarts(int played);
    void specialPoint(bool isMatchPoint);
    void pointWon(const CourtEvent& event);
    void showNotEnoughEnduranceTips();

    Side mine = Side::left;
    std::function<void(bool)> flip;
    CourtState shown;
    bool tipAllowed = true;
    bool showsUnstable = false, isUnstable = false;
    engine::Ptr<engine::Timeline> timeline;
    engine::Node* info = nullptr;       // a child
    engine::Weak<engine::Node> opening; // the match's first board
};
