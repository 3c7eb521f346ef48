#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

#include <functional>
#include <string>
#include <vector>

class LoadEffect;
class PlayerAnimate;
namespace engine {
class Node;
class ScrollView;
class Sprite;
} // namespace engine

// The map of a region: its hosts in the order of their cups, the way from one to the next, and the
// player on it. Larger than the window; it follows him, and a finger moves it.
class WorldCupMap {
public:
    // Lives in this view. `tapped` hears of a host, as its place in the region.
    WorldCupMap(engine::ScrollView* view, std::function<void(int cup)> tapped);

    // `current` may lie behind the last cup: then all are won. Who has just won a cup travels on
    // from there.
    void show(int region, int current, bool travels);

    // In the order in which nations are shown; the hosts come first, as their cups do.
    static std::string getCountryName(int country);

private:
    void addPin(int cup, int current, bool slowly);
    void drawWay(int current);
    void placePlayer(int current, bool travels);
    void walk(int from);
    engine::Vec2 placeOf(int cup) const;
    engine::Vec2 besideThePin(int cup) const;
    // Along the way from a cup to the next, 0 to 1.
    engine::Vec2 onTheWay(int from, float share) const;
    void lookAt(engine::Vec2 place);
    void lookAtStart(int current);

    engine::ScrollView* view;
    std::function<void(int)> tapped;
    engine::Node* map = nullptr;     // in the view
    PlayerAnimate* player = nullptr; // on the map
    std::vector<engine::Vec2> places;
    int region = 0;
    bool allShow = true; // in the window, at once
};
