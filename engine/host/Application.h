#pragma once

#include <memory>

namespace engine {

// What the host tells the game of its own life. All on the main thread.
class Application {
public:
    virtual ~Application() = default;
    // Once, when the engine runs. False: the game cannot start.
    virtual bool launched() = 0;
    virtual void enteredBackground() = 0;
    virtual void enteringForeground() = 0;
};

} // namespace engine
