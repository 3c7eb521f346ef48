#include "Classes/Developer/Versus/DebugChartRenderNode.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "engine/ui/Widgets.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float longestTime = 15000, longestPing = 600; // milliseconds
constexpr int timeMarks = 60, pingMarks = 12;
constexpr Color axis{255, 255, 255, 160}, ground{10, 26, 60, 90};
constexpr Color yellow{255, 209, 46, 255}, blue{41, 199, 255, 255}, red{255, 90, 78, 255},
    green{79, 220, 74, 255};

} // namespace

bool DebugChartRenderNode::init()
{
    background = DrawNode::create();
    addChild(background);
    lines = DrawNode::create();
    addChild(lines);
    drawBackground();
    return true;
}

void DebugChartRenderNode::drawBackground()
{
    constexpr float thin = 0.5f, mark = 6;
    background->polygon({{0, 0}, {width, 0}, {width, height}, {0, height}}, ground);
    background->segment({0, 0}, {width, 0}, thin, axis);
    background->segment({0, 0}, {0, height}, thin, axis);
    for (int i = 1; i <= timeMarks; ++i) {
        const float x = width * float(i) / timeMarks;
        background->segment({x, 0}, {x, mark}, thin, axis);
    }
    for (int i = 1; i <= pingMarks; ++i) {
        const float y = height * float(i) / pingMarks;
        background->segment({0, y}, {mark, y}, thin, axis);
    }
    struct Label {
        const char* words;
        Vec2 place;
        Color color;
    };
    for (const auto& [words, place, color] : {Label{"600 ms", {440, height - 14}, axis},
                                              {"latest", {516, height - 14}, green},
                                              {"average", {592, height - 14}, yellow},
                                              {"rise", {656, height - 14}, blue},
                                              {"both", {706, height - 14}, red}}) {
        Text* label = Text::create(words, getFont(), 20);
        label->setPosition(place);
        label->setTextColor(color);
        addChild(label);
    }
}

void DebugChartRenderNode::drawChart(const JitterAndDelayMgr& latency)
{
    using Collector = JitterAndDelayMgr::Collector;
    lines->clear();
    const Collector& pings = latency.getInstantValueCollector();
    if (pings.empty())
        return;
    const double start = pings.back().time - longestTime;
    const auto draw = [&](const Collector& collector, Color color) {
        const auto place = [start](const JitterAndDelayMgr::Point& point) {
            return Vec2{width * float(point.time - start) / longestTime,
                        height * std::min(float(point.value) / longestPing, 1.0f)};
        };
        for (std::size_t i = 1; i < collector.size(); ++i)
            if (collector[i - 1].time >= start)
                lines->segment(place(collector[i - 1]), place(collector[i]), 1.5f, color);
    };
    const Collector& averages = latency.getAverageValueCollector();
    Collector both = latency.getJitterValueCollector(); // taken at the same times
    draw(both, blue);
    for (std::size_t i = 0; i < both.size(); ++i)
        both[i].value += averages[i].value;
    draw(both, red);
    draw(averages, yellow);
    draw(pings, green);
}
