/*
 * Decides whether a player's hit areas meet the shuttle, at which height and how well. The table
 * holds areas relative to the feet, and placeArea moves or mirrors them into the court. Normal
 * hits and the prediction of their swing both build on findContact, so they choose the area alike;
 * endurance then changes only the quality. Nothing is kept between calls.
 */
#include "Classes/Versus/Rules/FixedPointHitArea.h"

namespace {

using Height = EN_HitAreaHeight;
using Quality = EN_HitQuality;
using Endurance = EN_CHARACTER_ENDURANCE_STATE;

// From the first area's corner to the last one's: nothing outside is met.
FixedPoint_Rect getEntireArea(const VersusRules& rules)
{
    // Holds only while the table's first area has the smallest corner and its last the largest;
    // what sticks out would not be met by a normal hit. The table must not be empty.
    const FixedPoint_Rect& first = rules.areas.front().rect;
    const FixedPoint_Rect& last = rules.areas.back().rect;
    return {first.origin, {last.getMaxX() - first.getMinX(), last.getMaxY() - first.getMinY()}};
}

// A higher area wins over a lower one, and the worst quality over a better one.
std::optional<Contact> findContact(const VersusRules& rules, const Hitter& hitter,
                                   FixedPoint_Vec2 shuttle)
{
    const auto reaches = [&](const FixedPoint_Rect& area) {
        return placeArea(area, hitter.side, hitter.feet).contains(shuttle);
    };
    if (!hitter.isHisTurn || !reaches(getEntireArea(rules)))
        return std::nullopt;

    std::optional<Contact> contact;
    const auto meets = [&](Height height, Quality quality) {
        const FixedPoint_HitAreaInfo& area = getHitArea(rules, height, quality);
        if (!reaches(area.rect))
            return false;
        contact = Contact{height, quality, area.stepRatio.defaultSpeed};
        return true;
    };
    // Each height that is met overwrites the one below, while break ends only the search through
    // qualities. A shuttle in good at low and in badFront at middle gives badFront at middle, with
    // that area's speed.
    for (const Height height : {Height::low, Height::middle, Height::high})
        for (const Quality quality : {Quality::badBack, Quality::badFront, Quality::good})
            if (meets(height, quality))
                break;
    // Tried only where good was found, so perfect counts only where the two overlap, and brings
    // its own speed.
    if (contact && contact->quality == Quality::good)
        meets(contact->height, Quality::perfect);
    return contact;
}

Quality getBadQualityWhenEnduranceExhuasted(const Hitter& hitter, FixedPoint_Vec2 shuttle)
{
    // Front is towards the net at x 0: for a left player with feet at -200 a shuttle at -180 is in
    // front. Straight above the feet counts as back.
    const bool isInFront =
        hitter.side == Side::left ? shuttle.x > hitter.feet.x : shuttle.x < hitter.feet.x;
    return isInFront ? Quality::badFront : Quality::badBack;
}

int getAnimationTypeWhenDoNotHitBall(const VersusRules& rules, const Hitter& hitter,
                                     const std::optional<FixedPoint_Vec2>& shuttle)
{
    constexpr int high = 14, low = 15, middle = 24;
    if (!shuttle)
        return middle;
    const FixedPoint_Rect area =
        placeArea(getHitArea(rules, Height::middle, Quality::good).rect, hitter.side, hitter.feet);
    if (shuttle->y > area.getMaxY())
        return high;
    return shuttle->y > area.getMinY() ? middle : low;
}

} // namespace

const FixedPoint_HitAreaInfo& getHitArea(const VersusRules& rules, EN_HitAreaHeight height,
                                         EN_HitQuality quality)
{
    return rules.areas[4 * static_cast<std::size_t>(height) + static_cast<std::size_t>(quality)];
}

FixedPoint_Rect placeArea(const FixedPoint_Rect& area, Side side, FixedPoint_Vec2 feet)
{
    // An area from 10 to 40 becomes -190 to -160 for feet at -200 on the left, and 160 to 190 for
    // feet at 200 on the right.
    const std::int64_t x = side == Side::left ? feet.x + area.getMinX() : feet.x - area.getMaxX();
    return {{x, feet.y + area.getMinY()}, area.size};
}

std::optional<Contact> checkCollision_normalHit(const VersusRules& rules, const Hitter& hitter,
                                                FixedPoint_Vec2 shuttle)
{
    // Above the net it is on nobody's side.
    if (hitter.side == Side::left ? shuttle.x >= 0 : shuttle.x <= 0)
        return std::nullopt;
    auto contact = findContact(rules, hitter, shuttle);
    if (!contact)
        return std::nullopt;
    // Exhausted, he hits badly wherever he meets it, judged by the feet and not by the area;
    // tired, he only loses perfect. Height and speed stay those of the area.
    if (hitter.endurance == Endurance::exhausted)
        contact->quality = getBadQualityWhenEnduranceExhuasted(hitter, shuttle);
    else if (hitter.endurance == Endurance::tired && contact->quality == Quality::perfect)
        contact->quality = Quality::good;
    return contact;
}

std::optional<Contact> checkCollision_jumpSmash(const VersusRules& rules, const Hitter& hitter,
                                                FixedPoint_Vec2 shuttle)
{
    std::optional<Contact> contact;
    // The first miss ends the search, so perfect counts only inside good. Turn and endurance
    // aren't looked at here.
    for (const Quality quality : {Quality::good, Quality::perfect}) {
        const FixedPoint_HitAreaInfo& area = getHitArea(rules, Height::smash, quality);
        if (!placeArea(area.rect, hitter.side, hitter.feet).contains(shuttle))
            break;
        contact = Contact{Height::smash, quality, area.stepRatio.defaultSpeed};
    }
    return contact;
}

int predictAnim_normalHit(const VersusRules& rules, const Hitter& hitter,
                          const std::optional<FixedPoint_Vec2>& shuttle)
{
    const auto contact = shuttle ? findContact(rules, hitter, *shuttle) : std::nullopt;
    if (!contact)
        return getAnimationTypeWhenDoNotHitBall(rules, hitter, shuttle);
    // Tired needs no case of its own: good and perfect share a swing in each row below.
    const Quality quality = hitter.endurance == Endurance::exhausted
                                ? getBadQualityWhenEnduranceExhuasted(hitter, *shuttle)
                                : contact->quality;
    // By height and quality
    constexpr int swings[3][4] = {{20, 19, 15, 15}, {26, 25, 24, 24}, {18, 17, 14, 14}};
    return swings[static_cast<int>(contact->height)][static_cast<int>(quality)];
}
