#include "engine/scene/Director.h"
#include "engine/scenefile/NodeData.h"
#include "engine/ui/Scrolling.h"

namespace engine {

bool Widget::init()
{
    setAnchorPoint({0.5f, 0.5f});
    return true;
}

void Widget::setEnabled(bool enabled)
{
    if (this->enabled == enabled)
        return;
    this->enabled = enabled;
    setBright(enabled);
    if (enabled || !held)
        return;
    // A finger still holds it. Its own handler did this: then the rest of the touch is silent.
    // Somebody else did: then whoever waits for the release gets it.
    dropFinger();
    if (!handling)
        tell(TouchPhase::cancelled);
}

void Widget::setTouchEnabled(bool enabled)
{
    if (touchEnabled == enabled)
        return;
    touchEnabled = enabled;
    if (enabled) {
        listen();
        return;
    }
    Director::get().input().remove(touchListener.get());
    touchListener.reset();
    dropFinger();
}

void Widget::listen()
{
    touchListener = std::make_shared<TouchListener>();
    touchListener->swallow = swallow;
    touchListener->began = [this](const Touch& touch) {
        if (!this->enabled)
            return false;
        if (hit(touch.location))
            return onTouchBegan(touch);
        onTouchedElsewhere();
        return false;
    };
    touchListener->moved = [this](const Touch& touch) { onTouchMoved(touch); };
    touchListener->ended = [this](const Touch& touch) { onTouchEnded(touch); };
    touchListener->cancelled = [this](const Touch& touch) { onTouchCancelled(touch); };
    Director::get().input().add(this, touchListener);
}

void Widget::setSwallowTouches(bool swallow)
{
    this->swallow = swallow;
    if (touchListener)
        touchListener->swallow = swallow;
}

void Widget::tell(TouchPhase phase)
{
    const Ptr<Widget> alive(this);
    ++handling;
    // A copy: the handler may set another one.
    if (const auto touched = onTouch)
        touched(this, phase);
    --handling;
}

// The rest of that finger's touch is nothing to this widget, nor to the view dragged from it.
void Widget::dropFinger()
{
    held = false;
    if (highlighted)
        setHighlighted(false);
    if (const Ptr<ScrollView> view = dragged.get()) {
        dragged = nullptr;
        Touch gone;
        gone.id = finger;
        view->followFinger(gone, TouchPhase::cancelled);
    }
}

void Widget::sendEvent(int event)
{
    const Ptr<Widget> alive(this);
    if (const auto happened = onEvent)
        happened(this, event);
}

bool Widget::onTouchBegan(const Touch& touch)
{
    dropFinger();
    held = true;
    finger = touch.id;
    setHighlighted(true);
    // The list behind would never see a finger that this widget keeps for itself.
    if (swallow)
        for (Node* node = getParent(); node; node = node->getParent())
            if (auto* view = dynamic_cast<ScrollView*>(node)) {
                if (view->isEnabled() && view->isTouchEnabled()) {
                    dragged = view;
                    view->followFinger(touch, TouchPhase::began);
                }
                break;
            }
    tell(TouchPhase::began);
    return true;
}

void Widget::onTouchMoved(const Touch& touch)
{
    if (!held || touch.id != finger)
        return;
    const Ptr<Widget> alive(this);
    ScrollView* view = dragged.get();
    if (view)
        view->followFinger(touch, TouchPhase::moved);
    if (!held)
        return;
    setHighlighted(hit(touch.location) && !(view && view->isDragging()));
    tell(TouchPhase::moved);
}

void Widget::finishTouch(const Touch& touch, bool cancelled)
{
    if (!held || touch.id != finger)
        return;
    const Ptr<Widget> alive(this);
    const bool wasRunning = isRunning();
    bool inside = !cancelled && hit(touch.location);
    held = false;
    if (ScrollView* view = dragged.get()) {
        inside = inside && !view->isDragging();
        view->followFinger(touch, inside ? TouchPhase::ended : TouchPhase::cancelled);
    }
    dragged = nullptr;
    setHighlighted(false);
    const bool wasEnabled = enabled;
    tell(inside ? TouchPhase::ended : TouchPhase::cancelled);
    if (!inside || (wasEnabled && !enabled) || (wasRunning && !isRunning()))
        return;
    ++handling;
    if (const auto clicked = onClick)
        clicked(this);
    --handling;
}

void Widget::onTouchEnded(const Touch& touch)
{
    finishTouch(touch, false);
}

void Widget::onTouchCancelled(const Touch& touch)
{
    finishTouch(touch, true);
}

void Widget::onEnter()
{
    // It was taken off the screen for good, and came back.
    if (touchEnabled && !touchListener)
        listen();
    Node::onEnter();
}

void Widget::onExit()
{
    Node::onExit();
    dropFinger();
}

void Widget::cleanup()
{
    Node::cleanup();
    touchListener.reset();
}

namespace {
void copyProperties(const Node& from, Node& to)
{
    to.setName(from.getName());
    to.setTag(from.getTag());
    to.setExtensionText(from.getExtensionText());
    to.setAnchorPoint(from.getAnchorPoint());
    to.setPosition(from.getPosition());
    to.setScale(from.getScaleX(), from.getScaleY());
    to.setRotation(from.getRotation());
    to.setVisible(from.isVisible());
    to.setColor(from.getColor());
    to.setOpacity(from.getOpacity());
    to.setCascadeOpacity(from.isCascadeOpacity());
    to.setLocalZOrder(from.getLocalZOrder());
    to.setGlobalZOrder(from.getGlobalZOrder());
    to.layoutRules = from.layoutRules;
    to.nestedFile = from.nestedFile;
}

} // namespace

Node* cloneNode(const Node& node)
{
    if (const auto* widget = dynamic_cast<const Widget*>(&node))
        return widget->clone();
    const auto* sprite = dynamic_cast<const Sprite*>(&node);
    Node* copy = sprite ? Sprite::create(sprite->getFrame()) : Node::create();
    if (!sprite)
        copy->setContentSize(node.getContentSize());
    else if (sprite->getContentSize() != copy->getContentSize())
        static_cast<Sprite*>(copy)->setForcedSize(sprite->getContentSize());
    copyProperties(node, *copy);
    for (const Node* child : node.getChildren())
        copy->addChild(cloneNode(*child), child->getLocalZOrder());
    return copy;
}

Widget* Widget::clone() const
{
    Widget* copy = createClone();
    copyTo(*copy);
    copyChildrenTo(*copy);
    return copy;
}

void Widget::copyTo(Widget& copy) const
{
    copy.Node::setContentSize(getContentSize());
    copyProperties(*this, copy);
    copy.setTouchEnabled(touchEnabled);
    copy.setSwallowTouches(swallow);
    copy.setEnabled(enabled);
    copy.setBright(bright);
}

void Widget::copyChildrenTo(Widget& copy) const
{
    for (const Node* child : getChildren())
        copy.addChild(cloneNode(*child), child->getLocalZOrder());
}

} // namespace engine
