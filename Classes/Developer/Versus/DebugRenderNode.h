#pragma once

#include "Classes/Versus/Link/NetVersusMatch.h"
#include "engine/render/Sprite.h"

// What the rules of a match between two phones see, drawn over its court: the way of the shuttle,
// where it was struck and landed, where rackets reach, and where a swing expects to meet it.
// Belongs into the court's world.
class DebugRenderNode : public engine::Node {
public:
    static DebugRenderNode* create(std::shared_ptr<const VersusRules> rules)
    {
        return engine::make<DebugRenderNode>(std::move(rules));
    }
    bool init(std::shared_ptr<const VersusRules> rules);

    void show(const NetVersusMatch::News& news);

private:
    using Node::init;

    void drawReach(Side side, const CourtState& court);
    void happened(const CourtEvent& event);

    std::shared_ptr<const VersusRules> rules;
    engine::DrawNode* trace = nullptr; // children
    engine::DrawNode* collider = nullptr;
    engine::DrawNode* hitPoints = nullptr;
    engine::DrawNode* predictedHitPoints = nullptr;
    bool wasShown = false;
};
