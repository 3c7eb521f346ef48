#pragma once

#include <array>
#include <string>
#include <vector>

// What a player's figure can be asked to show. The numbers are those of the design table
// "animation", which says what the skeleton plays for each.
enum class GameAnimationType : int {
    idle = 0,
    bored = 1,
    bored2 = 2,
    bored3 = 3,
    reward = 4,
    cheer = 5,
    setWon = 6,
    matchLost = 7,
    matchWon = 8,
    moveLeft = 9, // to smaller x
    moveLeftTired = 10,
    moveRight = 11,
    moveRightTired = 12,
    ready = 13,
    high = 14,
    low = 15,
    smash = 16,
    highFront = 17,
    highBack = 18,
    lowFront = 19,
    lowBack = 20,
    pointWon = 21,
    pointLost = 22,
    middle = 24,
    middleFront = 25,
    middleBack = 26,
    serveLong = 27,
    serveShort = 28,
    serveReadyShort = 29,
    serveReadyLong = 30,
    serveMoveRight = 31,
    serveMoveLeft = 32,
    readyTired = 38,
    none = 39,
};

struct AnimationDetail {
    std::string spineName;
    GameAnimationType typeID = GameAnimationType::none;
    bool locked = false;
};

// The rows of each type, in the table's order.
using AnimationTable = std::array<std::vector<AnimationDetail>, 40>;

// A row of that table as it is stored.
struct AnimationRow {
    int typeID = -1;
    std::string spineName;
    bool locked = false;
};
// Leaves out rows of unknown types.
AnimationTable makeAnimationTable(const std::vector<AnimationRow>& rows);
