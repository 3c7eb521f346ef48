#include "Classes/Developer/Versus/DebugRenderNode.h"

#include "Classes/Versus/Rules/FixedPointHitArea.h"

using namespace engine;

namespace {

constexpr float smallDot = 2, largeDot = 10;
constexpr Color flight{255, 255, 255, 200}, struck{255, 209, 46, 230}, landed{255, 90, 78, 230},
    expected{176, 107, 255, 200};
// By quality
constexpr Color reach[] = {
    {255, 90, 78, 150}, {255, 138, 0, 150}, {79, 220, 74, 200}, {255, 209, 46, 230}};

Vec2 toPlace(const FixedPoint_Vec2& place)
{
    return {float(place.x) / 65536, float(place.y) / 65536};
}

} // namespace

bool DebugRenderNode::init(std::shared_ptr<const VersusRules> data)
{
    rules = std::move(data);
    for (DrawNode** layer : {&collider, &trace, &hitPoints, &predictedHitPoints}) {
        *layer = DrawNode::create();
        addChild(*layer);
    }
    collider->setLineWidth(2);
    return true;
}

void DebugRenderNode::show(const NetVersusMatch::News& news)
{
    // A serve begins anew.
    if (news.court.shuttleShown && !wasShown)
        for (DrawNode* layer : {trace, hitPoints})
            layer->clear();
    wasShown = news.court.shuttleShown;
    if (wasShown && !news.stalled)
        trace->dot(toPlace(news.court.shuttle), smallDot, flight);
    collider->clear();
    for (const Side side : {Side::left, Side::right})
        drawReach(side, news.court);
    for (const CourtEvent& event : news.events)
        happened(event);
}

void DebugRenderNode::drawReach(Side side, const CourtState& court)
{
    const FixedPoint_Vec2 feet = court.players[static_cast<int>(side)].feet;
    for (std::size_t i = 0; i < rules->areas.size(); ++i) {
        const FixedPoint_Rect area = placeArea(rules->areas[i].rect, side, feet);
        collider->rectangle(toPlace({area.getMinX(), area.getMinY()}),
                            toPlace({area.getMaxX(), area.getMaxY()}), reach[i % 4]);
    }
}

void DebugRenderNode::happened(const CourtEvent& event)
{
    const Vec2 place = toPlace(event.place);
    switch (event.kind) {
    case CourtEvent::swings:
        predictedHitPoints->clear();
        predictedHitPoints->dot(place, largeDot, expected);
        break;
    case CourtEvent::stroke:
        hitPoints->dot(place, largeDot, struck);
        break;
    case CourtEvent::landed:
        hitPoints->dot(place, largeDot, landed);
        break;
    default:
        break;
    }
}
