#pragma once

// What is being played. The numbers are stored and sent.
enum class GameMode : int {
    training, // the tutorial, too
    ranked,   // the promotion match, too
    localNet,
    tournament,
    worldCup,
    levelActivity,
    offline
};
