#pragma once

namespace engine {
class Application;
}

// Plays in the window until it is closed: the mouse is a finger, the keys press the match's
// buttons.
void runWindow(engine::Application& game);
// From any thread.
void closeWindow();
