/*
 * Fits a tree of nodes to its present size by the rules that a scene file gave them. doLayout()
 * goes from the root down: a child is sized and placed from its parent's content size before its
 * own children are visited, so they read a size that is already settled. A list differs, as its
 * rows are only resized by their rules and the list itself places them. LayoutComponent changes
 * the rules of one node and applies them at once if it has a parent.
 */
#include "engine/render/Sprite.h"
#include "engine/scenefile/NodeData.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Scrolling.h"

namespace engine {

bool LayoutRules::resizes() const
{
    return (left && right) || (top && bottom) || percentWidth || percentHeight;
}

Size LayoutRules::sizeIn(Size parent, Size present) const
{
    // A share of the parent wins over stretching. Stretching keeps the sum of both margins: 900 in
    // a designed 960 leaves 60, so a parent of 1136 gives 1076. A parent smaller than the margins
    // gives 0.
    const auto along = [](float now, float designParent, float parent, float design, bool stretched,
                          const std::optional<float>& share) {
        if (share)
            return parent * *share;
        return stretched ? std::max(0.0f, parent - (designParent - design)) : now;
    };
    return {along(present.width, designParent.width, parent.width, designSize.width, left && right,
                  percentWidth),
            along(present.height, designParent.height, parent.height, designSize.height,
                  top && bottom, percentHeight)};
}

Vec2 LayoutRules::placeIn(Size parent, Vec2 anchor, Vec2 place) const
{
    const auto along = [](float place, float design, float designParent, float parent, float anchor,
                          bool low, bool high, bool centre, const std::optional<float>& share) {
        const float more = parent - designParent;
        // The offset from the design's place is kept on top of the share: at 0.5 of 1136, a place
        // 10 beyond the design gives 578.
        if (share)
            return parent * *share + place - design;
        // The node grows by `more`, and moving it by the anchor's part of that keeps its low edge.
        // With anchor 0.5, 900 wide at 480 in 960, a parent of 1136 moves it to 568, and the edge
        // stays at 30.
        if (low && high)
            return place + anchor * more;
        if (high)
            return place + more;
        return centre ? place + more / 2 : place;
    };
    return {along(place.x, designPlace.x, designParent.width, parent.width, anchor.x, left, right,
                  centreX, percentX),
            along(place.y, designPlace.y, designParent.height, parent.height, anchor.y, bottom, top,
                  centreY, percentY)};
}

void LayoutRules::resize(Node* node, Size parent) const
{
    if (!resizes())
        return;
    const Size size = sizeIn(parent, node->getContentSize());
    if (auto* sprite = dynamic_cast<Sprite*>(node))
        sprite->setForcedSize(size);
    else
        node->setContentSize(size);
}

void LayoutRules::apply(Node* node, Size parent) const
{
    resize(node, parent);
    // Reckoned from the design, not from the present position, so repeated passes agree, and a
    // move made by code is overwritten.
    node->setPosition(placeIn(parent, node->getAnchorPoint(), designPlace));
}

// Rows follow the size of what is seen of their list; their places are the list's, which keeps
// those that code moved as long as no size changes.
static void layOutRows(ListView& list)
{
    const Size room = list.getContentSize();
    bool changed = list.getLaidOutSize() != room;
    for (Widget* row : list.getItems()) {
        const Size before = row->getContentSize();
        if (row->layoutRules)
            row->layoutRules->resize(row, room);
        changed = changed || row->getContentSize() != before;
        // After the row's own resize, since its children read the new size.
        doLayout(row);
    }
    if (changed)
        list.doLayout();
}

void doLayout(Node* root)
{
    if (!root)
        return;
    if (auto* list = dynamic_cast<ListView*>(root)) {
        layOutRows(*list);
        return;
    }
    const Size size = root->getContentSize();
    for (Node* child : root->getChildren()) {
        if (child->layoutRules)
            child->layoutRules->apply(child, size);
        doLayout(child);
    }
}

namespace {
// Rules are shared by all that were made from one file; code changes a copy. What the file left
// free stays where it is now.
template <class Change> void change(Node* node, Change change)
{
    if (!node)
        return;
    const Node* parent = node->getParent();
    const Size now = parent ? parent->getContentSize() : Size{};
    auto rules = std::make_shared<LayoutRules>();
    if (node->layoutRules)
        *rules = *node->layoutRules;
    // The present place becomes the design's, so that the untouched direction keeps it.
    rules->designPlace = node->getPosition();
    rules->designSize = node->getContentSize();
    rules->designParent = now;
    change(*rules);
    node->layoutRules = rules;
    if (parent)
        rules->apply(node, now);
}
} // namespace

void LayoutComponent::setVerticalFixed()
{
    change(node, [](LayoutRules& rules) {
        rules.top = rules.bottom = rules.centreY = false;
        rules.percentY.reset();
    });
}

void LayoutComponent::setHorizontalCentred()
{
    // A share puts the anchor point itself on the middle; centreX would only keep the present
    // distance from it.
    change(node, [](LayoutRules& rules) {
        rules.left = rules.right = false;
        rules.percentX = 0.5f;
    });
}

} // namespace engine
