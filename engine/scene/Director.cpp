/*
 * Drives the frame loop and carries out scene switches. replaceScene() takes one reference on a
 * scene, and that reference travels from next to running and, during a fade, on to leaving, until
 * leaveOld() gives it back. turn() switches scenes before it delivers input and runs updates, so a
 * scene that a handler asks for arrives one turn later. While a fade lasts, drawFrame() lays a
 * picture of the leaving scene over the running one.
 */
#include "engine/scene/Director.h"

#include "engine/audio/Audio.h"
#include "engine/base/MainThread.h"
#include "engine/base/Scheduler.h"
#include "engine/render/Graphics.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"

#include <algorithm>

namespace engine {

Director& Director::get()
{
    // Never destroyed: destructors of late objects still ask it.
    static auto* director = new Director();
    return *director;
}

void Director::setView(std::unique_ptr<View> view)
{
    // The renderer goes while the view it drew for still exists; renderer() makes a new one at its
    // next use.
    drawing.reset();
    this->view = std::move(view);
}

View* Director::getView() const
{
    return view.get();
}

void Director::setDesignSize(Size size)
{
    designSize = size;
}

Size Director::getWindowSize() const
{
    return designSize;
}

Vec2 Director::fromFrame(float x, float y) const
{
    if (!view || designSize.width <= 0)
        return {x, y};
    const Size frame = view->getFrameSize();
    const float scale = std::min(frame.width / designSize.width, frame.height / designSize.height);
    // For a 1000 x 600 frame and a 480 x 320 design the scale is min(2.08, 1.875) = 1.875. The
    // area is then 900 pixels wide with 50 left on either side, so frame point (50, 0) becomes (0,
    // 320).
    return {(x - (frame.width - designSize.width * scale) / 2) / scale,
            (frame.height - y - (frame.height - designSize.height * scale) / 2) / scale};
}

Renderer& Director::renderer()
{
    if (!drawing)
        drawing = std::make_unique<Renderer>();
    return *drawing;
}

void Director::replaceScene(Scene* scene, float fadeSeconds)
{
    if (!scene)
        return;
    // Retaining first lets the same scene be asked for twice: the release below then can't free
    // it.
    scene->retain();
    if (next)
        next->release();
    next = scene;
    nextFade = fadeSeconds;
}

// The old tree's last steps; its destructors run before this returns, also of what it left to the
// end of the turn.
void Director::leaveOld(Scene* old)
{
    if (!old)
        return;
    // After a fade the old scene still runs and has to exit here. On the direct path and in
    // shutDown() it has exited before this call.
    if (old->isRunning())
        old->onExit();
    old->cleanup();
    old->release();
    drainAutoreleased();
}

void Director::finishFade()
{
    if (!leaving)
        return;
    Scene* old = std::exchange(leaving, nullptr);
    fadeLength = fadeDone = 0;
    kept.reset();
    fingers.setIgnoring(false);
    leaveOld(old);
    if (running)
        running->onEnterTransitionDidFinish();
}

void Director::switchScene()
{
    // A hair of tolerance: thirty frames of 1/60 s make half a second.
    if (next || fadeDone + 1e-4f >= fadeLength)
        finishFade();
    // Ending the fade may have asked for yet another scene: the last one wins.
    Scene* incoming = std::exchange(next, nullptr);
    if (!incoming || incoming == running) {
        // The running scene was asked for again: it has its own reference already, so the second
        // one goes back.
        if (incoming)
            incoming->release();
        return;
    }
    const float fade = running ? nextFade : 0;
    Scene* old = running;
    fingers.cancelTouches();
    if (old)
        old->onExitTransitionDidStart();
    if (fade > 0) {
        // From here both scenes run; finishFade() later lets the old one exit and tells the new
        // one that the transition is over.
        leaving = old;
        running = incoming;
        fadeLength = fade;
        fadeDone = 0;
        fingers.setIgnoring(true);
        running->onEnter();
        return;
    }
    if (old)
        old->onExit();
    // Set before leaveOld(), so that destructors of the old tree already find the new scene
    // running.
    running = incoming;
    leaveOld(old);
    running->onEnter();
    running->onEnterTransitionDidFinish();
}

void Director::stopLoop()
{
    loopStopped = true;
    holdAudio(true);
    fingers.cancelTouches();
}

void Director::startLoop()
{
    loopStopped = false;
    forgetShownFrame();
    holdAudio(false);
    resumed = true;
}

void Director::turn(float seconds, bool draws)
{
    if (loopStopped)
        return;
    // The stopped time does not count.
    if (std::exchange(resumed, false))
        seconds = interval;
    switchScene();
    fingers.deliver();
    mainThread().runWaiting();
    if (!paused && !loopStopped) {
        Scheduler::get().tick(seconds);
        Node::stepAllActions(seconds);
    }
    advanceAudio(seconds);
    // Counted before drawing: a fade of 0.5 s in steps of 1/60 s shows the old picture at 29/30 in
    // its first frame and at 0 in its thirtieth. The turn after that ends the fade.
    fadeDone += seconds;
    if (draws && !loopStopped)
        drawFrame();
    drainAutoreleased();
    Pictures::get().removeSurplus();
}

void Director::drawFrame()
{
    if (!view || !view->draws() || !running)
        return;
    Renderer& target = renderer();
    view->prepareFrame();
    // Taken once per fade, and before begin(), as it draws into a texture instead of the frame.
    if (leaving && !kept)
        keepPicture();
    target.begin(view->getFrameSize(), designSize);
    running->visit(target, {}, 1);
    if (leaving) {
        target.drawLate();
        drawKept(1 - std::min(fadeDone / fadeLength, 1.0f));
    }
    target.end();
    if (wasFrameDrawn())
        view->swap();
}

void Director::keepPicture()
{
    const Size frame = view->getFrameSize();
    const float scale = std::min(frame.width / designSize.width, frame.height / designSize.height);
    const int width = int(std::lround(designSize.width * scale));
    const int height = int(std::lround(designSize.height * scale));
    const std::vector<unsigned char> empty(std::size_t(width) * height * 4);
    kept = Texture::fromMultiplied(width, height, empty.data());
    renderer().beginTexture(kept.get(), designSize);
    leaving->visit(renderer(), {}, 1);
    renderer().drawLate();
    renderer().endTexture();
}

void Director::drawKept(float opacity)
{
    // What was drawn into a texture begins with its lowest row.
    const auto corner = [&](float right, float up) {
        const Color color = multiplied({255, 255, 255, 255}, opacity);
        return Vertex{designSize.width * right,
                      designSize.height * up,
                      right,
                      up,
                      color.r,
                      color.g,
                      color.b,
                      color.a};
    };
    renderer().quad(kept.get(), {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)});
}

void Director::shutDown()
{
    if (next)
        std::exchange(next, nullptr)->release();
    fingers.cancelTouches();
    finishFade();
    if (Scene* last = running) {
        last->onExitTransitionDidStart();
        last->onExit();
        // Cleared before the tree is freed, so that its destructors don't find a scene that is
        // going away.
        running = nullptr;
        leaveOld(last);
    }
    drainAutoreleased();
    // The last screens' ends may have asked for another one.
    if (next)
        std::exchange(next, nullptr)->release();
    Scheduler::get().unscheduleAll();
    mainThread().discardWaiting();
    paused = loopStopped = resumed = false;
    drawing.reset();
    view.reset();
}

} // namespace engine
