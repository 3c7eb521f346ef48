#include "Classes/Match/Robot.h"

Robot* Robot::create(std::function<void()> shot)
{
    auto* robot = engine::make<Robot>("ANIMATIONS/ANIMATION/ANM_MachineBirdie.csb");
    if (!robot)
        return nullptr;
    robot->playLoop("Loop");
    robot->getTimeline()->setFrameEventCallback(
        [shot = std::move(shot)](const std::string&) { shot(); });
    return robot;
}

void Robot::shoot(bool isShort)
{
    play(isShort ? "Transition0" : "Transition1");
    pushFrames(isShort ? "Short" : "Long", false);
    pushFrames("Loop", true);
}
