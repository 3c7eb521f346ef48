/*
 * Looks for a free spot for a tip on the scene. It first gathers the areas that mustn't be
 * covered, the enabled buttons and the tips already there, then tries places from the top down and
 * from the middle outwards. The first free one wins; during a rally there is none.
 */
#include "Classes/Goals/TipsPlace.h"

#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <cmath>
#include <vector>

using namespace engine;

namespace {

constexpr float step = 12, gap = 6;
// The player looks at the lower part.
constexpr float lowest = 0.45f;

struct Area {
    Vec2 from, to;
    bool meets(const Area& other) const
    {
        // Areas less than 6 apart meet as well, so a tip keeps that distance.
        return from.x < other.to.x + gap && other.from.x < to.x + gap &&
               from.y < other.to.y + gap && other.from.y < to.y + gap;
    }
};

Area areaOf(Node* node)
{
    const Size size = node->getContentSize();
    const Vec2 a = node->convertToWorldSpace({0, 0});
    const Vec2 b = node->convertToWorldSpace({size.width, size.height});
    // A turned or mirrored node can swap its corners, so they are sorted here.
    return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
}

void collectButtons(Node* node, std::vector<Area>& areas)
{
    // A hidden parent hides its children, so the whole branch is left out.
    if (!node->isVisible())
        return;
    const auto* button = dynamic_cast<Button*>(node);
    if (button && button->isTouchEnabled())
        areas.push_back(areaOf(node));
    for (Node* child : node->getChildren())
        collectButtons(child, areas);
}

bool isRallyOn(Scene* scene)
{
    const Node* strokeButton = findByName(scene, "hitShort");
    return strokeButton && strokeButton->isShown();
}

} // namespace

std::optional<Vec2> findPlaceForTip(Scene* scene, Size size)
{
    if (!scene || isRallyOn(scene))
        return {};
    std::vector<Area> taken;
    collectButtons(scene, taken);
    for (Node* child : scene->getChildren())
        if (child->getLocalZOrder() == progressTipsZ)
            taken.push_back(areaOf(child));

    const Size window = Director::get().getWindowSize();
    // In a window 1000 wide, a tip of 400 tries x = 500, then 488 and 512, up to 300 aside, which
    // keeps it inside the window. A tip wider than the window finds no place.
    const float middle = window.width / 2, mostAside = (window.width - size.width) / 2;
    for (float top = window.height; top - size.height >= lowest * window.height; top -= step)
        for (float aside = 0; aside <= mostAside; aside += step)
            for (const float x : {middle - aside, middle + aside}) {
                const Area area = {{x - size.width / 2, top - size.height},
                                   {x + size.width / 2, top}};
                if (std::ranges::none_of(taken, [&](const Area& each) { return each.meets(area); }))
                    return Vec2{x, top};
            }
    return {};
}
