#include "Classes/Scenes/Goals/TipsPlace.h"

#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <array>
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
        return from.x < other.to.x + gap && other.from.x < to.x + gap &&
               from.y < other.to.y + gap && other.from.y < to.y + gap;
    }
};

Area areaOf(Node* node)
{
    const Size size = node->getContentSize();
    const Vec2 a = node->convertToWorldSpace({0, 0});
    const Vec2 b = node->convertToWorldSpace({size.width, size.height});
    return {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}};
}

// What the player may want to tap or to read
void collectTaken(Node* node, std::vector<Area>& areas)
{
    if (!node->isVisible())
        return;
    const auto* button = dynamic_cast<Button*>(node);
    const auto* text = dynamic_cast<Text*>(node);
    if ((button && button->isTouchEnabled()) || (text && !text->getString().empty()))
        areas.push_back(areaOf(node));
    for (Node* child : node->getChildren())
        collectTaken(child, areas);
}

// By the screen and by other notices
std::vector<Area> getTaken(Scene* scene, const Node* self)
{
    std::vector<Area> taken;
    for (Node* child : scene->getChildren())
        if (child->getLocalZOrder() != progressTipsZ)
            collectTaken(child, taken);
        else if (child != self)
            taken.push_back(areaOf(child));
    return taken;
}

bool isFree(const Area& area, const std::vector<Area>& taken)
{
    return std::ranges::none_of(taken, [&](const Area& each) { return each.meets(area); });
}

// Pop-ups keep the touches of the whole window from what is below them. What only waits for the
// server does so, too, but has nothing to read.
bool hasPopUp(const Node* node, Size window)
{
    if (!node->isVisible())
        return false;
    const auto* panel = dynamic_cast<const Panel*>(node);
    const Size size = node->getContentSize();
    if (panel && panel->isTouchEnabled() && panel->getOpacity() > 0 &&
        size.width >= window.width - 1 && size.height >= window.height - 1)
        return true;
    return std::ranges::any_of(node->getChildren(),
                               [window](const Node* child) { return hasPopUp(child, window); });
}

// A result has its words in the hall and in the summary before it, which hides the hall's.
bool isShowing(const Node* node, const std::string& name)
{
    return node->isVisible() &&
           (node->getName() == name ||
            std::ranges::any_of(node->getChildren(),
                                [&name](const Node* child) { return isShowing(child, name); }));
}

// He plays a rally, reads its result, opens a chest, lifts his cup, or has a pop-up open.
bool isPlayerBusy(Scene* scene)
{
    return std::ranges::any_of(
               std::array{"hitShort", "ScoreTxt", "resultText", "RewardText", "limelight"},
               [scene](const char* name) { return isShowing(scene, name); }) ||
           std::ranges::any_of(scene->getChildren(), [](const Node* child) {
               return child->getLocalZOrder() != progressTipsZ && // notices are as wide
                      hasPopUp(child, Director::get().getWindowSize());
           });
}

std::optional<Vec2> findPlace(Scene* scene, Size size, const Node* self)
{
    if (!scene || isPlayerBusy(scene))
        return {};
    const std::vector<Area> taken = getTaken(scene, self);

    const Size window = Director::get().getWindowSize();
    const float middle = window.width / 2, mostAside = (window.width - size.width) / 2;
    for (float top = window.height; top - size.height >= lowest * window.height; top -= step)
        for (float aside = 0; aside <= mostAside; aside += step)
            for (const float x : {middle - aside, middle + aside}) {
                const Area area = {{x - size.width / 2, top - size.height},
                                   {x + size.width / 2, top}};
                if (isFree(area, taken))
                    return Vec2{x, top};
            }
    return {};
}

void giveWay(Node* tip, Size size)
{
    Scene* scene = Director::get().getRunningScene();
    if (!scene)
        return;
    if (!isPlayerBusy(scene) && isFree(areaOf(tip), getTaken(scene, tip))) {
        tip->setVisible(true);
        return;
    }
    const std::optional<Vec2> place = findPlace(scene, size, tip);
    tip->setVisible(place.has_value());
    if (place)
        tip->setPosition(place->x - size.width / 2, place->y - size.height);
}

} // namespace

std::optional<Vec2> findPlaceForTip(Scene* scene, Size size)
{
    return findPlace(scene, size, nullptr);
}

void keepTipClear(Node* tip, Size size)
{
    tip->runAction(
        repeatForever(sequence({delay(0.1f), call([tip, size] { giveWay(tip, size); })})));
}
