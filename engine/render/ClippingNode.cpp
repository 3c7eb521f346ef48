#include "engine/render/Sprite.h"

namespace engine {

ClippingNode* ClippingNode::create(Node* stencil)
{
    auto* node = make<ClippingNode>();
    node->stencil = stencil;
    return node;
}

// The stencil is no child, but its movements run with the scene.
void ClippingNode::onEnter()
{
    Node::onEnter();
    if (stencil)
        stencil->onEnter();
}

void ClippingNode::onExit()
{
    if (stencil)
        stencil->onExit();
    Node::onExit();
}

void ClippingNode::cleanup()
{
    if (stencil)
        stencil->cleanup();
    Node::cleanup();
}

void ClippingNode::visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity)
{
    if (!isVisible())
        return;
    if (!stencil) {
        // Nothing is marked: nothing shows, or everything.
        if (inverted)
            Node::visit(renderer, parentToWorld, parentOpacity);
        return;
    }
    renderer.stencilled([&] { stencil->visit(renderer, parentToWorld * toParent(), 1); },
                        [&] { Node::visit(renderer, parentToWorld, parentOpacity); }, inverted,
                        threshold);
}

} // namespace engine
