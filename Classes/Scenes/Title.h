#pragma once

namespace engine {
class Node;
}

// The players and the mark behind the login and the start-up: the screen's node "stage" is
// Title.scene. They come in once, or stand there already, and stay in motion.
void playTitle(engine::Node* screen, bool comingIn);
