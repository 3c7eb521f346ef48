#include "host/desktop/RandomPlayer.h"

#include "engine/base/Clock.h"
#include "engine/host/Application.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

// The window's own fingers come first, then those of the script.
constexpr int firstFinger = 100;
constexpr int second = 60;
// So long may a screen offer the same before it is searched for a way on.
constexpr int patience = 240 * second;
// For stretches of up to this long he stays where he is, so that matches come to their end.
constexpr std::size_t longestStay = 300 * second;
// A thread that works for the game needs real time, whatever the frames say.
constexpr double realPatience = 10;

const char* const typed[] = {"a", "Zoë", "羽毛球", "12", "%s%n", "'; --", "\"{", " "};

void collect(Node* node, std::vector<Widget*>& found)
{
    if (!node->isVisible())
        return;
    auto* widget = dynamic_cast<Widget*>(node);
    if (widget && widget->isTouchEnabled() && widget->isEnabled())
        found.push_back(widget);
    for (Node* child : node->getChildren())
        collect(child, found);
}

std::vector<Widget*> widgets()
{
    std::vector<Widget*> found;
    if (Scene* scene = Director::get().getRunningScene())
        collect(scene, found);
    return found;
}

// What the player could touch now.
std::string describeScreen()
{
    Scene* scene = Director::get().getRunningScene();
    std::string result = std::to_string(scene ? scene->getSerial() : 0);
    for (const Widget* widget : widgets())
        result += " " + widget->getName();
    return result;
}

Vec2 middleOf(const Node& node)
{
    const Size size = node.getContentSize();
    return node.convertToWorldSpace({size.width / 2, size.height / 2});
}

} // namespace

RandomPlayer::RandomPlayer(Application& game, unsigned seed, std::function<std::string()> turn,
                           std::function<bool()> left)
    : game(game), luck(seed + 1), turn(std::move(turn)), left(std::move(left))
{
}

std::string RandomPlayer::play(int frames)
{
    int unchanged = 0;
    while (frames > 0 && error.empty()) {
        act();
        const int pause = 1 + int(any(any(4) ? 20 : 2 * second));
        frames -= pause;
        stretch -= pause;
        if (stretch < 0) {
            stays = !stays;
            stretch = int(any(longestStay));
        }
        const bool other = waitForOther(pause);
        if (other && !touched.empty())
            doors.insert(touched);
        touched.clear();
        unchanged = other ? 0 : unchanged + pause;
        if (unchanged > patience && error.empty()) {
            error = findWayOn();
            unchanged = 0;
        }
    }
    Director::get().input().cancelTouches();
    return error;
}

void RandomPlayer::act()
{
    Input& input = Director::get().input();
    const Size window = Director::get().getWindowSize();
    const Vec2 place{float(any(std::size_t(window.width))), float(any(std::size_t(window.height)))};
    const std::size_t finger = any(2);
    const int id = firstFinger + int(finger);
    // A finger that is down moves or lifts; the other may touch meanwhile.
    if (fingersDown[finger]) {
        const bool moves = any(3) == 0;
        input.touch(id, moves ? TouchPhase::moved : TouchPhase::ended, place);
        fingersDown[finger] = moves;
        return;
    }
    const std::size_t kind = any(100);
    if (kind < 70) {
        auto found = widgets();
        if (stays && !onlyDoors(found))
            std::erase_if(found, [this](Widget* widget) { return isDoor(*widget); });
        if (found.empty())
            return;
        Widget& widget = *found[any(found.size())];
        touched = widget.getName();
        if (kind < 50)
            return tap(widget);
        input.touch(id, TouchPhase::began, middleOf(widget));
        fingersDown[finger] = true;
    } else if (kind < 85) {
        input.touch(id, TouchPhase::began, place);
        fingersDown[finger] = true;
    } else if (kind < 90) {
        if (!stays || onlyDoors(widgets()))
            goBack();
    } else if (kind < 99) {
        if (input.getTextTarget())
            input.text(typed[any(std::size(typed))]);
    } else if (!stays) {
        game.enteredBackground();
        turn();
        game.enteringForeground();
    }
}

bool RandomPlayer::isDoor(const Node& widget) const
{
    return doors.contains(widget.getName());
}

bool RandomPlayer::onlyDoors(const std::vector<Widget*>& widgets) const
{
    return std::all_of(widgets.begin(), widgets.end(),
                       [this](const Widget* widget) { return isDoor(*widget); });
}

void RandomPlayer::tap(Node& node)
{
    Input& input = Director::get().input();
    const Vec2 place = middleOf(node);
    input.touch(firstFinger + 2, TouchPhase::began, place);
    input.touch(firstFinger + 2, TouchPhase::ended, place);
}

void RandomPlayer::goBack()
{
    Director::get().input().key(Key::back, true);
    Director::get().input().key(Key::back, false);
}

bool RandomPlayer::waitForOther(int frames)
{
    bool other = false;
    for (int i = 0; i < frames && error.empty(); ++i)
        error = turn();
    if (std::string now = describeScreen(); now != screen) {
        screen = std::move(now);
        other = true;
    }
    return left() || other;
}

std::string RandomPlayer::findWayOn()
{
    Director::get().input().cancelTouches();
    fingersDown[0] = fingersDown[1] = false;
    for (std::size_t i = 0; i < widgets().size() && error.empty(); ++i) {
        tap(*widgets()[i]);
        if (waitForOther(second))
            return error;
    }
    goBack();
    const double end = monotonicSeconds() + realPatience;
    while (error.empty() && monotonicSeconds() < end)
        if (waitForOther(second))
            return error;
    if (!error.empty())
        return error;
    const std::size_t names = screen.find(' ');
    return "no way on from a screen with" +
           (names == std::string::npos ? " nothing to touch" : screen.substr(names));
}
