#pragma once

#include <string>

class CharacterData;
class PlayerAnimate;
namespace engine {
class Node;
} // namespace engine

// What the screens before and after a match share: both show the two players side by side, from the
// same scene file.

// The player as others see him.
std::string getShownPlayerName();
// A longer name is drawn smaller, so that it stays on its ribbon.
void showName(engine::Node* panel, const std::string& name);
void showRankPoints(engine::Node* panel, int points);
// No skill without one.
void showSkill(engine::Node* panel, const CharacterData* who);

// A dressed figure with its shadow, both at the place's origin. The right one looks to the left.
struct VersusFigure {
    PlayerAnimate* figure = nullptr;
    engine::Node* shadow = nullptr;
};
VersusFigure addFigure(engine::Node* place, CharacterData& who, bool onRight);
