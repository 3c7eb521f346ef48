#pragma once

#include "Classes/Versus/Link/JitterAndDelayMgr.h"
#include "engine/render/Sprite.h"

// The last 15 s of a match's latency, as far as the match remembers it: the newest pings (green),
// their average each second (yellow), the largest rise (blue), and both together (red), from which
// the match derives how early it sends keys.
class DebugChartRenderNode : public engine::Node {
public:
    static DebugChartRenderNode* create() { return engine::make<DebugChartRenderNode>(); }
    bool init() override;

    static constexpr float width = 800, height = 300;

    void drawChart(const JitterAndDelayMgr& latency);

private:
    void drawBackground();

    engine::DrawNode* background = nullptr; // children
    engine::DrawNode* lines = nullptr;
};
