/*
 * Implements the scene tree: who holds whom, entering and leaving the screen, transforms, actions
 * and drawing. A parent holds one reference on each child, taken in attach() and given back in
 * detach() or the destructor. Children are sorted by z when they are next asked for, and a node's
 * transform is computed when it is next needed; setters just mark both as outdated. Enter, exit
 * and action callbacks may change the tree, so loops that call them work on held copies or on
 * indices and check again after the call.
 */
#include "engine/scene/Node.h"

#include "engine/base/Events.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <algorithm>

namespace engine {

namespace {
// The nodes that have actions, in the order of their first one. Those that are gone leave an empty
// place until the next step.
std::vector<Node*>& actingNodes()
{
    static auto* nodes = new std::vector<Node*>();
    return *nodes;
}
} // namespace

Node::Node() = default;

Node::~Node()
{
    forgetRegistrations();
    for (const auto& action : actions)
        if (action)
            action->stop();
    // The place is emptied and not erased, because stepAllActions() may be walking the list by
    // index and other nodes remember their places.
    if (actingPlace >= 0)
        actingNodes()[std::size_t(actingPlace)] = nullptr;
    // What their destructors set off finds them without a parent already.
    const std::vector<Node*> orphans = std::move(children);
    for (Node* child : orphans)
        child->parent = nullptr;
    for (Node* child : orphans)
        child->release();
}

// What knows this node forgets it.
void Node::forgetRegistrations()
{
    if (!registered)
        return;
    Director::get().input().removeOf(this);
    CustomEvents::get().removeOf(this);
    Scheduler::get().unscheduleAll(this);
}

void Node::attach(Node* child)
{
    // The former parent must not be the last to hold it.
    const Ptr<Node> alive(child);
    // Without cleanup, so the child keeps its actions, timers and listeners when it changes
    // parents.
    if (child->parent)
        child->removeFromParent(false);
    // What ran meanwhile may have put it elsewhere, or this node below it.
    bool fits = !child->parent;
    for (const Node* node = this; node; node = node->parent)
        fits = fits && node != child;
    if (!fits) {
        log("%s can't be put below %s", child->name.c_str(), name.c_str());
        return;
    }
    // Balanced by the release in detach() or in this node's destructor.
    child->retain();
    child->parent = this;
    // Most children come in order already.
    if (!children.empty() && children.back()->localZ > child->localZ)
        childrenSorted = false;
    children.push_back(child);
    // A child of a node off the screen enters later, with its parent's onEnter().
    if (!running)
        return;
    // The child's enter code may remove this node, whose fields are still read below.
    const Ptr<Node> self(this);
    child->onEnter();
    // While the scene itself still arrives, the child arrives with it.
    if (child->running && arrived)
        child->onEnterTransitionDidFinish();
}

void Node::addChild(Node* child, int z, int tag)
{
    if (!child)
        return;
    child->localZ = z;
    // A tag of -1 means that the child keeps the one it has.
    if (tag != -1)
        child->tag = tag;
    // childrenHolder() names the node that really takes the child; removeChild() and the searches
    // by tag and name ask the same one.
    childrenHolder()->attach(child);
}

void Node::addChild(Node* child, int z, const std::string& name)
{
    if (!child)
        return;
    child->name = name;
    addChild(child, z);
}

void Node::detach(std::size_t index, bool cleanup)
{
    Node* child = children[index];
    // A callback of the child may be running: it stays until that has returned. And exit code may
    // take this node away, too.
    const Ptr<Node> alive(child), self(this);
    if (child->running) {
        child->onExitTransitionDidStart();
        child->onExit();
    }
    // Exit code may have removed it already.
    if (child->parent != this)
        return;
    if (cleanup)
        child->cleanup();
    // Searched again: exit and cleanup code may have added or removed siblings, so index may no
    // longer be right.
    const auto place = std::find(children.begin(), children.end(), child);
    if (place == children.end())
        return;
    children.erase(place);
    // Cleared before the release, so that a child that lives on doesn't point to its former
    // parent.
    child->parent = nullptr;
    child->release();
}

void Node::removeFromParent(bool cleanup)
{
    if (parent)
        parent->removeChild(this, cleanup);
}

void Node::removeChild(Node* child, bool cleanup)
{
    auto& held = childrenHolder()->children;
    const auto place = std::find(held.begin(), held.end(), child);
    if (place != held.end())
        childrenHolder()->detach(std::size_t(place - held.begin()), cleanup);
}

void Node::removeAllChildren()
{
    const Ptr<Node> holder(childrenHolder());
    // Size and index are read anew each time, as exit code may remove further children or add
    // some; those added go as well.
    while (!holder->children.empty())
        holder->detach(holder->children.size() - 1, true);
}

Node* Node::getChildByTag(int tag) const
{
    // Looks at direct children alone, in z order; the first match wins.
    for (Node* child : childrenHolder()->getChildren())
        if (child->tag == tag)
            return child;
    return nullptr;
}

Node* Node::getChildByName(const std::string& name) const
{
    for (Node* child : childrenHolder()->getChildren())
        if (child->name == name)
            return child;
    return nullptr;
}

void Node::reorderChildren() const
{
    // Stable, so that children with equal z keep the order in which they were added or last moved.
    std::stable_sort(children.begin(), children.end(),
                     [](const Node* a, const Node* b) { return a->localZ < b->localZ; });
    childrenSorted = true;
}

const std::vector<Node*>& Node::getChildren() const
{
    if (!childrenSorted)
        reorderChildren();
    return children;
}

void Node::setPosition(Vec2 place)
{
    position = place;
    transformDirty = true;
}

void Node::setAnchorPoint(Vec2 share)
{
    anchor = share;
    transformDirty = true;
}

void Node::setContentSize(Size size)
{
    contentSize = size;
    transformDirty = true;
}

void Node::setScale(float x, float y)
{
    scaleX = x;
    scaleY = y;
    transformDirty = true;
}

void Node::setRotation(float degrees)
{
    rotation = degrees;
    transformDirty = true;
}

void Node::setColor(Color color)
{
    this->color = color;
}

void Node::setLocalZOrder(int z)
{
    if (localZ == z)
        return;
    localZ = z;
    if (!parent)
        return;
    // Among equals, the one that was moved stands last.
    auto& siblings = parent->children;
    const auto place = std::find(siblings.begin(), siblings.end(), this);
    // Moves this node to the end, and the stable sort does the rest. If a goes from 0 to 1 beside
    // b and c at 1, then a, b, c becomes b, c, a.
    std::rotate(place, place + 1, siblings.end());
    parent->childrenSorted = false;
}

const Transform& Node::toParent() const
{
    if (!transformDirty)
        return transform;
    transformDirty = false;
    float cosine = 1, sine = 0;
    if (rotation != 0) {
        // Degrees count clockwise while y points up, hence the minus: at 90 the node's x axis
        // points down.
        const float radians = -rotation * 3.14159265f / 180;
        cosine = std::cos(radians);
        sine = std::sin(radians);
    }
    transform = {cosine * scaleX, sine * scaleX, -sine * scaleY, cosine * scaleY, 0, 0};
    // The anchor's own place is the position, whatever a subclass answers for it.
    const Vec2 pivot{anchor.x * contentSize.width, anchor.y * contentSize.height};
    // With size 100 x 50, anchor (0.5, 0.5), scale 2 and position (200, 100), the pivot (50, 25)
    // goes to (100, 50). The offset becomes (100, 50), which puts the anchor at (200, 100).
    const Vec2 turned = transform.apply(pivot);
    transform.tx = position.x - turned.x;
    transform.ty = position.y - turned.y;
    return transform;
}

Transform Node::toWorld() const
{
    Transform all = toParent();
    // From the nearest parent outwards, each one multiplied from the left. The product isn't
    // cached, so a change in an ancestor needs no notice to those below.
    for (const Node* node = parent; node; node = node->parent)
        all = node->toParent() * all;
    return all;
}

Rect Node::getBoundingBox() const
{
    return toParent().cover({0, 0, contentSize.width, contentSize.height});
}

Vec2 Node::convertToNodeSpace(Vec2 world) const
{
    const Transform all = toWorld();
    // A scale of 0 can't be inverted; the answer is then the zero point.
    return all.invertible() ? all.inverse().apply(world) : Vec2{};
}

Vec2 Node::convertToWorldSpaceAR(Vec2 fromAnchor) const
{
    return convertToWorldSpace(fromAnchor +
                               Vec2{anchor.x * contentSize.width, anchor.y * contentSize.height});
}

Action* Node::runAction(Ptr<Action> action, int tag)
{
    if (!action)
        return nullptr;
    // One object runs once at a time: a second run ends the first.
    if (Node* before = action->getTarget())
        before->stopAction(action.get());
    if (actingPlace < 0) {
        actingPlace = int(actingNodes().size());
        actingNodes().push_back(this);
    }
    if (tag != -1)
        action->tag = tag;
    // Entered before start(), so that an action which stops itself at once is found in the list.
    actions.push_back(action);
    action->start(this);
    return action.get();
}

// An ended action leaves an empty place, which the next step sweeps: actions may stop each other
// while they run.
void Node::stopAction(Action* action)
{
    for (auto& one : actions)
        if (action && one.get() == action) {
            // The place is empty before stop() runs, so a nested call for the same action finds
            // nothing. The loop must not go on afterwards, because stop() may have changed the
            // list.
            const Ptr<Action> alive = std::exchange(one, nullptr);
            alive->stop();
            return;
        }
}

void Node::stopActionByTag(int tag)
{
    stopAction(getActionByTag(tag));
}

Action* Node::getActionByTag(int tag) const
{
    for (const auto& action : actions)
        if (action && action->tag == tag)
            return action.get();
    return nullptr;
}

void Node::stopAllActions()
{
    // By index, because stop() may start further actions and make the list grow; those are
    // stopped, too.
    for (std::size_t i = 0; i < actions.size(); ++i)
        if (const Ptr<Action> action = std::exchange(actions[i], nullptr))
            action->stop();
}

std::size_t Node::countActions() const
{
    // Places of stopped actions wait for the next sweep and don't count.
    return std::size_t(
        std::count_if(actions.begin(), actions.end(), [](const auto& one) { return bool(one); }));
}

void Node::stepOwnActions(float seconds)
{
    // Those started meanwhile begin with the next frame.
    const std::size_t count = actions.size();
    for (std::size_t i = 0; i < count && i < actions.size(); ++i) {
        const Ptr<Action> action = actions[i];
        // Asked for each action, since an earlier step may have paused this node.
        if (!action || actionsPaused)
            continue;
        // A negative answer means that the action goes on; 0 or more means that it is over.
        const bool over = action->step(seconds) >= 0;
        // The step may have stopped it, or run it anew.
        if (over && i < actions.size() && actions[i] == action) {
            actions[i] = nullptr;
            action->stop();
        }
    }
}

void Node::stepAllActions(float seconds)
{
    auto& nodes = actingNodes();
    // Steps may remove nodes, and start actions on others, which begin with the next frame.
    const std::size_t count = nodes.size();
    for (std::size_t i = 0; i < count; ++i) {
        // Read by index, as steps may make the list grow. The pointer is empty for a node that is
        // gone, and otherwise keeps the node alive through its steps.
        const Ptr<Node> node(nodes[i]);
        if (node && node->running && !node->actionsPaused)
            node->stepOwnActions(seconds);
    }
    // Closes the gaps without calling an action. From A, none, B, C, where B has no actions left,
    // A and C remain: C's place goes from 3 to 1 and B's becomes -1.
    std::size_t kept = 0;
    for (Node* node : nodes) {
        if (!node)
            continue;
        std::erase_if(node->actions, [](const auto& action) { return !action; });
        if (node->actions.empty()) {
            node->actingPlace = -1;
            continue;
        }
        node->actingPlace = int(kept);
        nodes[kept++] = node;
    }
    nodes.resize(kept);
}

void Node::scheduleUpdate()
{
    // The function holds a bare this, so its entry must not outlive the node.
    Scheduler::get().scheduleUpdate(this, [this](float seconds) { update(seconds); });
}

void Node::unscheduleUpdate()
{
    Scheduler::get().unscheduleUpdate(this);
}

void Node::scheduleOnce(const std::string& key, float delay, std::function<void(float)> run)
{
    Scheduler::get().schedule(this, {key, 0, 0, delay, false}, std::move(run));
}

void Node::schedule(const std::string& key, float interval, std::function<void(float)> run)
{
    Scheduler::get().schedule(this, {key, interval, forEver, 0, false}, std::move(run));
}

void Node::unschedule(const std::string& key)
{
    Scheduler::get().unschedule(this, key);
}

namespace {
// Calls every child that is there now and still there at its turn.
template <class Call> void forChildren(const std::vector<Node*>& children, Node* parent, Call call)
{
    // Held copies: a child that a callback removes stays in memory, and the check of its parent
    // then skips it.
    const std::vector<Ptr<Node>> now(children.begin(), children.end());
    for (const auto& child : now)
        if (child->getParent() == parent)
            call(*child);
}
} // namespace

void Node::onEnter()
{
    // Set before the children enter: a child added by their enter code is then entered by
    // attach(), and the check below keeps others from entering twice.
    running = true;
    forChildren(getChildren(), this, [](Node& child) {
        if (!child.running)
            child.onEnter();
    });
}

void Node::onEnterTransitionDidFinish()
{
    arrived = true;
    forChildren(getChildren(), this, [](Node& child) {
        if (!child.arrived)
            child.onEnterTransitionDidFinish();
    });
}

void Node::onExitTransitionDidStart()
{
    forChildren(getChildren(), this, [](Node& child) { child.onExitTransitionDidStart(); });
}

void Node::onExit()
{
    // While the node still counts as running, so that its cancel handlers see it on the screen.
    // The listeners themselves stay registered.
    if (registered)
        Director::get().input().releaseOf(this);
    running = arrived = false;
    forChildren(getChildren(), this, [](Node& child) {
        if (child.running)
            child.onExit();
    });
}

void Node::cleanup()
{
    stopAllActions();
    // Listeners and timers are gone for good after this: a node that is added again has to
    // register anew.
    forgetRegistrations();
    forChildren(getChildren(), this, [](Node& child) { child.cleanup(); });
}

void Node::visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity)
{
    if (!visible)
        return;
    const Transform world = parentToWorld * toParent();
    const float own = parentOpacity * float(opacity) / 255;
    // With opacity 128 under a parent at 1, own is about 0.5. Children get that if the opacity
    // cascades, otherwise the parent's 1.
    const float passed = cascadeOpacity ? own : parentOpacity;
    const auto drawSelf = [&] {
        if (globalZ == 0)
            draw(renderer, world, own);
        else
            renderer.later(this, world, own);
    };
    bool drawn = false;
    for (Node* child : getChildren()) {
        // Children below 0 are drawn first, then the node, then the rest; the line after the loop
        // serves a node without children at 0 or above.
        if (!drawn && child->localZ >= 0) {
            drawSelf();
            drawn = true;
        }
        child->visit(renderer, world, passed);
    }
    if (!drawn)
        drawSelf();
}

bool Node::hit(Vec2 world) const
{
    const Transform all = toWorld();
    if (!all.invertible())
        return false;
    // Tested in the node's own units, so a turned or scaled node is hit by its real shape and not
    // by its bounding box.
    const Vec2 inside = all.inverse().apply(world);
    if (!Rect{0, 0, contentSize.width, contentSize.height}.contains(inside))
        return false;
    // A point that a clipping ancestor cuts off doesn't count, even if it lies inside this node.
    for (const Node* node = parent; node; node = node->parent)
        if (node->clipsTouches() && !node->hit(world))
            return false;
    return true;
}

bool Node::isShown() const
{
    // Follows the visible flags up to the root; it doesn't tell whether the node is in the running
    // scene.
    for (const Node* node = this; node; node = node->parent)
        if (!node->visible)
            return false;
    return true;
}

Node* findByName(Node* start, const std::string& name)
{
    if (!start || start->getName() == name)
        return start;
    // Depth first and in z order: a match deep below the first child comes before the second child
    // itself.
    for (Node* child : start->getChildren())
        if (Node* found = findByName(child, name))
            return found;
    return nullptr;
}

} // namespace engine
