#pragma once

#include "engine/ui/Widgets.h"

class CharacterData;
class PlayerControl;

// A participant's endurance and skill energy at the top of the screen. Endurance that is lost
// drains away slowly behind the bar, so that a costly stroke is seen.
class PlayerStateBar {
public:
    // Takes a panel of the screen's file.
    void initNode(engine::Node* panel, const CharacterData& who);
    // Every frame
    void ajustEnduranceBar(const PlayerControl& control);
    void turnONSkill(bool on);

private:
    engine::LoadingBar* skill = nullptr; // of the panel, as all of these
    engine::LoadingBar* endurance = nullptr;
    engine::LoadingBar* enduranceSlow = nullptr;
    engine::Button* skillButton = nullptr;
    engine::Text* skillName = nullptr;
    engine::Node* lightning = nullptr;
};
