#include "host/desktop/Window.h"

#include "engine/base/Clock.h"
#include "engine/host/Application.h"
#include "engine/render/Graphics.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "host/desktop/Hands.h"

#include <SDL2/SDL.h>

#include <vector>

using namespace engine;

namespace {

constexpr int mouseFinger = 0;

struct ButtonKey {
    int key;
    const char* button;
    // One thumb moves: only the direction pressed last counts.
    bool moves;
};

const ButtonKey buttonKeys[] = {
    {SDLK_LEFT, "leftBtn", true}, {SDLK_RIGHT, "rightBtn", true}, {SDLK_a, "leftBtn", true},
    {SDLK_d, "rightBtn", true},   {SDLK_j, "hitShort", false},    {SDLK_k, "hitLong", false},
    {SDLK_l, "smashBtn", false},
};

Key keyOf(int symbol)
{
    if (symbol >= SDLK_a && symbol <= SDLK_z)
        return Key(int(Key::a) + symbol - SDLK_a);
    if (symbol >= SDLK_0 && symbol <= SDLK_9)
        return Key(int(Key::digit0) + symbol - SDLK_0);
    switch (symbol) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return Key::back;
    case SDLK_LEFT:
        return Key::leftArrow;
    case SDLK_RIGHT:
        return Key::rightArrow;
    case SDLK_UP:
        return Key::upArrow;
    case SDLK_DOWN:
        return Key::downArrow;
    case SDLK_KP_ENTER:
        return Key::keypadEnter;
    case SDLK_SPACE:
        return Key::space;
    case SDLK_PERIOD:
        return Key::fullStop;
    default:
        return Key::none;
    }
}

class Player {
public:
    explicit Player(Application& game) : game(game) {}

    // False: the window was closed.
    bool handle(const SDL_Event& event)
    {
        Input& input = Director::get().input();
        switch (event.type) {
        case SDL_QUIT:
            return false;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
                input.touch(mouseFinger,
                            event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::began
                                                              : TouchPhase::ended,
                            place(event.button.windowID, event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if ((event.motion.state & SDL_BUTTON_LMASK) && event.motion.which != SDL_TOUCH_MOUSEID)
                input.touch(mouseFinger, TouchPhase::moved,
                            place(event.motion.windowID, event.motion.x, event.motion.y));
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            touch(event.tfinger);
            break;
        case SDL_KEYDOWN:
            if (!event.key.repeat || event.key.keysym.sym == SDLK_BACKSPACE)
                key(event.key.keysym.sym, true);
            break;
        case SDL_KEYUP:
            key(event.key.keysym.sym, false);
            break;
        case SDL_TEXTINPUT:
            if (input.getTextTarget())
                input.text(event.text.text);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED && !away) {
                away = true;
                game.enteredBackground();
            } else if (event.window.event == SDL_WINDOWEVENT_RESTORED && away) {
                away = false;
                game.enteringForeground();
            } else if (event.window.event == SDL_WINDOWEVENT_EXPOSED ||
                       event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                forgetShownFrame();
            }
            break;
        case SDL_RENDER_DEVICE_RESET:
            // A phone took all pictures away while the game was in the background. It could have
            // ended the game as well, and that is what happens now.
            return false;
        default:
            break;
        }
        return true;
    }

private:
    static Vec2 place(unsigned windowId, int x, int y)
    {
        // The mouse counts in the desktop's units, the frame in real pixels.
        int width = 0, height = 0;
        SDL_GetWindowSize(SDL_GetWindowFromID(windowId), &width, &height);
        const Size frame = Director::get().getView()->getFrameSize();
        return Director::get().fromFrame(float(x) * frame.width / float(std::max(width, 1)),
                                         float(y) * frame.height / float(std::max(height, 1)));
    }

    void touch(const SDL_TouchFingerEvent& event)
    {
        std::size_t slot = 0;
        while (slot < fingers.size() && fingers[slot] != event.fingerId)
            ++slot;
        if (slot == fingers.size()) {
            slot = 0;
            while (slot < fingers.size() && fingers[slot] != none)
                ++slot;
            if (slot == fingers.size())
                fingers.push_back(none);
        }
        fingers[slot] = event.type == SDL_FINGERUP ? none : event.fingerId;
        const Size frame = Director::get().getView()->getFrameSize();
        const TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::began
                                 : event.type == SDL_FINGERUP ? TouchPhase::ended
                                                              : TouchPhase::moved;
        Director::get().input().touch(
            mouseFinger + 1 + int(slot), phase,
            Director::get().fromFrame(event.x * frame.width, event.y * frame.height));
    }

    void key(int symbol, bool pressed)
    {
        Input& input = Director::get().input();
        if (input.getTextTarget() && keyOf(symbol) != Key::back) {
            if (pressed && symbol == SDLK_BACKSPACE)
                input.deleteBackward();
            else if (pressed && symbol == SDLK_RETURN)
                input.text("\n");
            return;
        }
        if (const Key key = keyOf(symbol); key != Key::none)
            input.key(key, pressed);
        for (const ButtonKey& known : buttonKeys) {
            if (known.key != symbol)
                continue;
            if (known.moves)
                move(known.button, pressed);
            else if (pressed)
                hands.press(known.button);
            else
                hands.release(known.button);
        }
    }

    void move(const std::string& button, bool pressed)
    {
        if (!held.empty())
            hands.release(held.back());
        std::erase(held, button);
        if (pressed)
            held.push_back(button);
        if (!held.empty())
            hands.press(held.back());
    }

    static constexpr SDL_FingerID none = -1;
    Application& game;
    Hands hands;
    std::vector<std::string> held;
    std::vector<SDL_FingerID> fingers;
    bool away = false;
};

} // namespace

void closeWindow()
{
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
}

void runWindow(Application& game)
{
    Director& director = Director::get();
    Player player(game);
    double last = monotonicSeconds(), next = last;
    while (true) {
        SDL_Event event;
        while (SDL_PollEvent(&event))
            if (!player.handle(event))
                return;
        const double now = monotonicSeconds();
        director.turn(float(std::min(now - last, 0.25)));
        last = now;

        // The match counts frames: a faster screen must not make it faster.
        next = std::max(next + double(director.getInterval()), now - 0.1);
        const double free = next - monotonicSeconds();
        if (free > 0)
            SDL_Delay(unsigned(free * 1000));
    }
}
