#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Owner.h"
#include "engine/scene/Input.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Action;
class Renderer;
class Timeline;
struct LayoutRules;

// What a click, touch or event of a widget in a scene file is bound to. The loader asks the nearest
// enclosing node that implements this, or else the handler given to it; an empty answer binds
// nothing.
class CallbackHandler {
public:
    virtual ~CallbackHandler() = default;
    virtual std::function<void(Ref*, TouchPhase)>
    onLocateTouchCallback(const std::string& name) = 0;
    virtual std::function<void(Ref*)> onLocateClickCallback(const std::string& name) = 0;
    virtual std::function<void(Ref*, int)> onLocateEventCallback(const std::string& name) = 0;
};

// A place on the screen with children, which move, turn, hide and fade with it. A parent retains
// its children. Children stand in the order of their local z, then of adding; those with a negative
// z draw under the parent's own picture.
class Node : public Owner {
public:
    Node();
    ~Node() override;
    static Node* create() { return make<Node>(); }
    virtual bool init() { return true; }

    // The tree
    virtual void addChild(Node* child, int z = 0, int tag = -1);
    void addChild(Node* child, int z, const std::string& name);
    virtual void removeFromParent(bool cleanup = true);
    void removeChild(Node* child, bool cleanup = true);
    void removeAllChildren();
    Node* getChildByTag(int tag) const;
    Node* getChildByName(const std::string& name) const;
    const std::vector<Node*>& getChildren() const;
    Node* getParent() const { return parent; }

    // Where and how it stands
    virtual void setPosition(Vec2 place);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    virtual void setPositionX(float x) { setPosition(Vec2{x, getPosition().y}); }
    virtual void setPositionY(float y) { setPosition(Vec2{getPosition().x, y}); }
    virtual Vec2 getPosition() const { return position; }
    float getPositionX() const { return getPosition().x; }
    float getPositionY() const { return getPosition().y; }
    void setAnchorPoint(Vec2 share);
    Vec2 getAnchorPoint() const { return anchor; }
    virtual void setContentSize(Size size);
    virtual Size getContentSize() const { return contentSize; }
    void setScale(float scale) { setScale(scale, scale); }
    virtual void setScale(float x, float y);
    void setScaleX(float x) { setScale(x, scaleY); }
    void setScaleY(float y) { setScale(scaleX, y); }
    float getScale() const { return scaleX; }
    float getScaleX() const { return scaleX; }
    float getScaleY() const { return scaleY; }
    // Degrees, clockwise
    void setRotation(float degrees);
    float getRotation() const { return rotation; }
    virtual void setVisible(bool visible) { this->visible = visible; }
    bool isVisible() const { return visible; }
    void setLocalZOrder(int z);
    int getLocalZOrder() const { return localZ; }
    // Not 0: draws above all that have 0, and is touched before them. Children do not inherit it.
    void setGlobalZOrder(float z) { globalZ = z; }
    float getGlobalZOrder() const { return globalZ; }
    // In the parent's space
    Rect getBoundingBox() const;

    // The colour never passes to children; the opacity does where the flag is on: nodes of a scene
    // file have it on, those made in code off.
    virtual void setColor(Color color);
    Color getColor() const { return color; }
    virtual void setOpacity(int opacity) { this->opacity = std::clamp(opacity, 0, 255); }
    int getOpacity() const { return opacity; }
    void setCascadeOpacity(bool cascade) { cascadeOpacity = cascade; }
    bool isCascadeOpacity() const { return cascadeOpacity; }

    // Names and notes
    void setName(const std::string& name) { this->name = name; }
    const std::string& getName() const { return name; }
    void setTag(int tag) { this->tag = tag; }
    int getTag() const { return tag; }
    // The text id that the scene file gives a text.
    void setExtensionText(const std::string& text) { extensionText = text; }
    const std::string& getExtensionText() const { return extensionText; }

    // Points between this node's space and the screen's design units
    const Transform& toParent() const;
    Transform toWorld() const;
    Vec2 convertToWorldSpace(Vec2 inside) const { return toWorld().apply(inside); }
    Vec2 convertToNodeSpace(Vec2 world) const;
    // Relative to the anchor point
    Vec2 convertToWorldSpaceAR(Vec2 fromAnchor) const;

    // Actions rest while the node is outside the running scene.
    Action* runAction(Ptr<Action> action, int tag = -1);
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    Action* getActionByTag(int tag) const;
    void stopAllActions();
    void pauseActions() { actionsPaused = true; }
    void resumeActions() { actionsPaused = false; }
    std::size_t countActions() const;

    // Runs update() once a frame.
    void scheduleUpdate();
    void unscheduleUpdate();
    virtual void update(float) {}
    void scheduleOnce(const std::string& key, float delay, std::function<void(float)> run);
    void schedule(const std::string& key, float interval, std::function<void(float)> run);
    void unschedule(const std::string& key);

    // Life in the running scene. Overriders call the base first.
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();
    virtual void onExitTransitionDidStart();
    virtual void onExit();
    // Once, when the node leaves the graph for good: its actions, timers and listeners end.
    virtual void cleanup();

    // Drawing. visit() draws the subtree; draw() this node alone, in its own space: `opacity` is
    // the share 0 to 1 that this node and its parents leave.
    virtual void visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity);
    virtual void draw(Renderer&, const Transform& /*toWorld*/, float /*opacity*/) {}

    // Whether a touch at this place of the screen meets this node: for widgets and listeners.
    virtual bool hit(Vec2 world) const;
    // Visible, with all its parents.
    bool isShown() const;
    // Clips touches of its children to itself (scrolling panels).
    virtual bool clipsTouches() const { return false; }

    // Advances the actions of every node in a running scene; the frame loop calls it.
    static void stepAllActions(float seconds);
    // The loader marks the root of a nested scene file: another file's timeline does not look
    // inside it.
    bool nestedFile = false;
    // How the node follows its parent's size, as the scene file says; null for most.
    std::shared_ptr<LayoutRules> layoutRules;

protected:
    // Where children that are added, looked for or removed stand: scrolling views keep them in an
    // inner container.
    virtual Node* childrenHolder() const { return const_cast<Node*>(this); }

private:
    void attach(Node* child);
    void reorderChildren() const;
    friend class Director;
    void detach(std::size_t index, bool cleanup);
    void stepOwnActions(float seconds);
    void forgetRegistrations();

    Node* parent = nullptr;
    mutable std::vector<Node*> children;
    mutable bool childrenSorted = true;
    std::vector<Ptr<Action>> actions;
    // Its place among the nodes that have actions; -1 for most.
    int actingPlace = -1;
    Vec2 position, anchor;
    Size contentSize;
    float scaleX = 1, scaleY = 1, rotation = 0, globalZ = 0;
    Color color;
    int opacity = 255, localZ = 0, tag = -1;
    bool visible = true, cascadeOpacity = false, actionsPaused = false;
    // The transition into the running scene is over.
    bool arrived = false;
    mutable bool transformDirty = true;
    mutable Transform transform;
    friend class Input;
    std::string name, extensionText;
};

// Depth first, the start node included; the first match wins. Null for a null start.
Node* findByName(Node* start, const std::string& name);

} // namespace engine
