#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Input.h"
#include "engine/scene/Layer.h"

#include <memory>
#include <string>

namespace engine {

class Renderer;
class Texture;
class View;

// Runs the frames and holds the running scene. One turn: a pending scene switch, fingers and keys,
// functions posted to the main thread, updates, timers and actions (unless paused), drawing, and
// the release of objects nobody took.
class Director {
public:
    static Director& get();

    // The view: null before the host or the launch made one.
    void setView(std::unique_ptr<View> view);
    View* getView() const;
    // One scale, the whole design area visible, borders where the shapes differ.
    void setDesignSize(Size size);
    Size getWindowSize() const;
    // From frame pixels (origin at the top left, as hosts report fingers) to design units.
    Vec2 fromFrame(float x, float y) const;

    // The switch happens at the start of the next turn, never inside the call. The last one of a
    // turn wins. With a fade both trees run for that time and touches are ignored; the old scene's
    // last picture dissolves into the new one.
    void replaceScene(Scene* scene, float fadeSeconds = 0);
    // The incoming scene from the first turn of a fade on; null only before the first scene.
    Scene* getRunningScene() const { return running; }

    void setInterval(float seconds) { interval = seconds; }
    float getInterval() const { return interval; }
    // A stopped loop draws nothing and runs nothing, and the time does not count.
    void stopLoop();
    void startLoop();
    // Holds updates, timers, actions and timelines. Drawing, touches and posted functions go on.
    void pause() { paused = true; }
    void resume() { paused = false; }
    bool isPaused() const { return paused; }

    // One turn with the given elapsed time. Tests and drive scripts step by hand.
    void turn(float seconds, bool drawFrame = true);

    Input& input() { return fingers; }
    Renderer& renderer();

    // Ends the running scene and frees everything, so that a new start finds an empty engine.
    void shutDown();

private:
    Director() = default;
    ~Director() = default;
    void switchScene();
    void finishFade();
    void drawFrame();
    void keepPicture();
    void drawKept(float opacity);
    void leaveOld(Scene* old);

    std::unique_ptr<View> view;
    std::unique_ptr<Renderer> drawing;
    Input fingers;
    Scene* running = nullptr;
    Scene* leaving = nullptr;
    Scene* next = nullptr;
    Ptr<Texture> kept;
    float nextFade = 0, fadeLength = 0, fadeDone = 0;
    float interval = 1 / 60.0f;
    bool loopStopped = false, paused = false, resumed = false;
    Size designSize;
};

} // namespace engine
