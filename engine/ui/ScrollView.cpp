#include "engine/render/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"

namespace engine {

namespace {
// A finger that moves less than this still presses.
constexpr float dragStart = 8;
// How long the container would go on at the speed it was let go with.
constexpr float glideSeconds = 0.3f;

// What lies inside a view. Children that are far from it cost nothing; each may reach beyond its
// edges by its own size.
class Container : public Node {
public:
    static Container* create() { return make<Container>(); }
    void visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity) override
    {
        if (!isVisible())
            return;
        const Transform world = parentToWorld * toParent();
        const float passed = parentOpacity * float(getOpacity()) / 255;
        for (Node* child : getChildren()) {
            const Rect box = child->getBoundingBox();
            const bool sized = box.width > 0 && box.height > 0;
            if (!sized || renderer.isInClip(world.cover({box.x - box.width, box.y - box.height,
                                                         3 * box.width, 3 * box.height})))
                child->visit(renderer, world, passed);
        }
    }
};
} // namespace

bool ScrollView::init()
{
    clipping = true;
    Node* container = Container::create();
    container->setCascadeOpacity(true);
    container->setName("innerContainer");
    addChild(container);
    inner = container;
    setTouchEnabled(true);
    return Panel::init();
}

void ScrollView::setContentSize(Size size)
{
    Node::setContentSize(size);
    setInnerContainerSize(inner->getContentSize());
}

void ScrollView::setInnerContainerSize(Size size)
{
    const Size view = getContentSize(), old = inner->getContentSize();
    size = {std::max(size.width, view.width), std::max(size.height, view.height)};
    inner->setContentSize(size);
    const Vec2 place = inner->getPosition();
    moveContainer(clamped({place.x, place.y + old.height - size.height}));
}

void ScrollView::setInnerContainerPosition(Vec2 place)
{
    stopScrolling();
    moveContainer(place);
}

void ScrollView::setScrollBar(bool shown, bool autoHide)
{
    barShown = shown;
    barHides = autoHide;
}

Vec2 ScrollView::clamped(Vec2 place) const
{
    const Size view = getContentSize(), all = inner->getContentSize();
    return {std::clamp(place.x, std::min(0.0f, view.width - all.width), 0.0f),
            std::clamp(place.y, std::min(0.0f, view.height - all.height), 0.0f)};
}

void ScrollView::sendScroll(int event)
{
    const Ptr<ScrollView> alive(this);
    if (const auto scrolled = onScroll)
        scrolled(this, event);
}

void ScrollView::moveContainer(Vec2 place)
{
    if (place == inner->getPosition())
        return;
    const Ptr<ScrollView> alive(this);
    inner->setPosition(place);
    onMoved();
    sendScroll(containerMoved);
}

Vec2 ScrollView::placeFromPercent(Vec2 percent) const
{
    const Size view = getContentSize(), all = inner->getContentSize();
    const Vec2 now = inner->getPosition();
    const bool across = int(direction) & int(Direction::horizontal);
    const bool along = int(direction) & int(Direction::vertical);
    return clamped({across ? (view.width - all.width) * percent.x / 100 : now.x,
                    along ? (view.height - all.height) * (1 - percent.y / 100) : now.y});
}

void ScrollView::jumpToPercent(Vec2 percent)
{
    setInnerContainerPosition(placeFromPercent(percent));
}

void ScrollView::scrollToPercent(Vec2 percent, float seconds, bool attenuated)
{
    scrollTo(placeFromPercent(percent), seconds, attenuated);
}

void ScrollView::jumpToTop()
{
    setInnerContainerPosition(
        {inner->getPosition().x, getContentSize().height - inner->getContentSize().height});
}

void ScrollView::jumpToLeft()
{
    setInnerContainerPosition({0, inner->getPosition().y});
}

void ScrollView::jumpToRight()
{
    setInnerContainerPosition(
        {getContentSize().width - inner->getContentSize().width, inner->getPosition().y});
}

void ScrollView::scrollTo(Vec2 place, float seconds, bool attenuated)
{
    stopScrolling();
    if (seconds <= 0 || place == inner->getPosition()) {
        const Ptr<ScrollView> alive(this);
        moveContainer(place);
        onArrived();
        sendScroll(autoscrollEnded);
        return;
    }
    scrollFrom = inner->getPosition();
    scrollGoal = place;
    scrollSeconds = seconds;
    scrollDone = 0;
    scrollAttenuated = attenuated;
    scheduleUpdate();
}

void ScrollView::stopScrolling()
{
    scrollSeconds = 0;
}

void ScrollView::update(float seconds)
{
    const Ptr<ScrollView> alive(this);
    const Vec2 now = inner->getPosition();
    if (fingerDown) {
        if (seconds > 0)
            velocity = velocity * 0.5f + (now - before) * (0.5f / seconds);
        before = now;
        return;
    }
    if (scrollSeconds <= 0) {
        unscheduleUpdate();
        return;
    }
    scrollDone += seconds;
    const float share = std::min(1.0f, scrollDone / scrollSeconds);
    const float left = 1 - share;
    const float eased = scrollAttenuated ? 1 - left * left * left : share;
    const bool over = share >= 1;
    if (over)
        scrollSeconds = 0;
    moveContainer(over ? scrollGoal : scrollFrom + (scrollGoal - scrollFrom) * eased);
    sendScroll(scrolling);
    // A handler may have sent it elsewhere.
    if (!over || scrollSeconds > 0)
        return;
    onArrived();
    sendScroll(autoscrollEnded);
}

void ScrollView::followFinger(const Touch& touch, TouchPhase phase)
{
    if (phase == TouchPhase::began && !fingerDown)
        pressedItself = false;
    follow(touch, phase);
}

void ScrollView::follow(const Touch& touch, TouchPhase phase)
{
    const Ptr<ScrollView> alive(this);
    if (phase == TouchPhase::began) {
        if (fingerDown)
            return;
        fingerDown = true;
        fingerId = touch.id;
        dragging = false;
        velocity = {};
        before = inner->getPosition();
        stopScrolling();
        scheduleUpdate();
        onPressed(touch);
        return;
    }
    if (!fingerDown || touch.id != fingerId)
        return;
    if (phase != TouchPhase::moved) {
        fingerDown = false;
        if (phase == TouchPhase::ended && !dragging)
            onTapped(touch);
        letGo();
        dragging = false;
        return;
    }
    const bool across = int(direction) & int(Direction::horizontal);
    const bool along = int(direction) & int(Direction::vertical);
    const Vec2 from = convertToNodeSpace(touch.start), last = convertToNodeSpace(touch.previous),
               now = convertToNodeSpace(touch.location);
    if (!dragging) {
        const Vec2 way = now - from;
        if (!(across && std::abs(way.x) > dragStart) && !(along && std::abs(way.y) > dragStart))
            return;
        dragging = true;
        onDragStarted();
    }
    const Vec2 place = inner->getPosition();
    Vec2 wanted = place + Vec2{across ? now.x - last.x : 0, along ? now.y - last.y : 0};
    const Vec2 inside = clamped(wanted);
    // Beyond the end the container follows with half the finger's way.
    if (bounce)
        wanted = {wanted.x == inside.x ? wanted.x : (wanted.x + place.x) / 2,
                  wanted.y == inside.y ? wanted.y : (wanted.y + place.y) / 2};
    else
        wanted = inside;
    moveContainer(wanted);
    sendScroll(scrolling);
}

void ScrollView::letGo()
{
    const Vec2 now = inner->getPosition();
    const Vec2 goal = restingPlace(dragging ? now + velocity * glideSeconds : now);
    const float way = (goal - now).length();
    if (way < 0.5f) {
        if (!dragging)
            return;
        scrollTo(goal, 0);
    } else if (Director::get().isPaused()) {
        // No time passes that could bring it there.
        scrollTo(goal, 0);
    } else {
        scrollTo(goal, std::clamp(way / 900, 0.2f, 0.9f));
    }
}

bool ScrollView::onTouchBegan(const Touch& touch)
{
    const Ptr<ScrollView> alive(this);
    if (!fingerDown)
        pressedItself = true;
    follow(touch, TouchPhase::began);
    return Widget::onTouchBegan(touch);
}

void ScrollView::onTouchMoved(const Touch& touch)
{
    const Ptr<ScrollView> alive(this);
    follow(touch, TouchPhase::moved);
    Widget::onTouchMoved(touch);
}

void ScrollView::onTouchEnded(const Touch& touch)
{
    const Ptr<ScrollView> alive(this);
    follow(touch, TouchPhase::ended);
    Widget::onTouchEnded(touch);
}

void ScrollView::onTouchCancelled(const Touch& touch)
{
    const Ptr<ScrollView> alive(this);
    follow(touch, TouchPhase::cancelled);
    Widget::onTouchCancelled(touch);
}

void ScrollView::onExit()
{
    Panel::onExit();
    fingerDown = dragging = false;
}

void ScrollView::visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity)
{
    Panel::visit(renderer, parentToWorld, parentOpacity);
    if (!barShown || !isVisible())
        return;
    const bool moving = dragging || scrollSeconds > 0;
    barOpacity += ((moving || !barHides ? 1.0f : 0.0f) - barOpacity) * 0.15f;
    const Size view = getContentSize(), all = inner->getContentSize();
    const Vec2 place = inner->getPosition();
    const Transform world = parentToWorld * toParent();
    const Color color{255, 255, 255, 110};
    if (int(direction) & int(Direction::vertical) && all.height > view.height)
        renderer.fill({view.width - 7, 3 - place.y * view.height / all.height, 4,
                       view.height * view.height / all.height - 6},
                      world, color, parentOpacity * barOpacity);
    if (int(direction) & int(Direction::horizontal) && all.width > view.width)
        renderer.fill(
            {3 - place.x * view.width / all.width, 3, view.width * view.width / all.width - 6, 4},
            world, color, parentOpacity * barOpacity);
}

void ScrollView::copyTo(Widget& copy) const
{
    Panel::copyTo(copy);
    auto& view = static_cast<ScrollView&>(copy);
    view.direction = direction;
    view.bounce = bounce;
    view.barShown = barShown;
    view.barHides = barHides;
    view.setContentSize(getContentSize());
}

void ScrollView::copyChildrenTo(Widget& copy) const
{
    auto& view = static_cast<ScrollView&>(copy);
    for (const Node* child : inner->getChildren())
        view.addChild(cloneNode(*child), child->getLocalZOrder());
    view.inner->setContentSize(inner->getContentSize());
    view.inner->setPosition(inner->getPosition());
}

} // namespace engine
