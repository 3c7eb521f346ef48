#include "Classes/Match/RacketReach.h"

#include <numbers>

using namespace engine;

namespace {

constexpr float gripToStrings = 82;
// A shuttle this far behind the feet when the stroke begins is struck behind the body.
constexpr float farBehind = -75;
// How far elbow and wrist bend, each, at full stretch and close to the body.
constexpr float straight = 6, bent = 78;
// The arm comes back to the animation in this time, a body off its place later.
constexpr float armRecovers = 10 / 60.0f, bodyRecovers = 17 / 60.0f;

constexpr float degrees = 180 / std::numbers::pi_v<float>;

float smooth(float share)
{
    share = std::clamp(share, 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

// From the shoulder to the strings, for an arm that hangs down and bends forward.
struct Arm {
    float upper, fore, racket;

    Vec2 strings(float bend) const
    {
        const float b = bend / degrees;
        return {fore * std::sin(b) + racket * std::sin(2 * b),
                -upper - fore * std::cos(b) - racket * std::cos(2 * b)};
    }
    float bendFor(float distance) const
    {
        float little = straight, much = bent;
        for (int i = 0; i < 12; ++i) {
            const float middle = (little + much) / 2;
            (strings(middle).length() > distance ? little : much) = middle;
        }
        return little;
    }
};

void turn(BonePlace& bone, float wanted, float share)
{
    bone.rotation += std::remainder(wanted - bone.rotation, 360.0f) * share;
}

} // namespace

RacketReach::RacketReach(const SkeletonData& figure, Vec2 shuttle, float now, float impact)
    : behind(shuttle.x < farBehind), begin(std::min(now, impact - 1 / 60.0f)), impact(impact),
      root(figure.findBone("root")), hips(figure.findBone("hips")), torso(figure.findBone("torso")),
      upperArm(figure.findBone("right_backarm")), forearm(figure.findBone("right_forearm")),
      hand(figure.findBone("right_hand")), racket(figure.findBone("racket"))
{
}

void RacketReach::bend(std::vector<BonePlace>& places, Vec2 shuttle, float time) const
{
    if (std::min({root, hips, torso, upperArm, forearm, hand, racket}) < 0)
        return;
    const float before = std::clamp((time - begin) / (impact - begin), 0.0f, 1.0f);
    const float after = std::max(time - impact, 0.0f);
    const Arm arm{-places[forearm].y, -places[hand].y - places[racket].y, gripToStrings};

    const Transform trunk =
        places[root].toParent() * places[hips].toParent() * places[torso].toParent();
    const Vec2 shoulder = trunk.apply({places[upperArm].x, places[upperArm].y});
    const Vec2 way = shuttle - shoulder;
    const float most = arm.strings(straight).length(), least = arm.strings(bent).length();

    // What the arm can't do, the legs do: a lunge for what is too far ahead, a step away from what
    // is too close, a jump for what is too high.
    const float distance = way.length();
    const auto beside = [&](float reach) {
        return std::sqrt(std::max(reach * reach - way.y * way.y, 0.0f));
    };
    Vec2 step;
    if (distance < least)
        step.x = way.x - std::copysign(beside(least), behind ? -1.0f : 1.0f);
    else if (distance > most && way.y > 0)
        step = way * (1 - most / distance);
    else if (distance > most)
        step.x = way.x - std::copysign(beside(most), way.x);

    const Vec2 inTrunk =
        trunk.inverse().apply(shuttle - step) - Vec2{places[upperArm].x, places[upperArm].y};
    const float fold = arm.bendFor(inTrunk.length());
    const Vec2 folded = arm.strings(fold);
    const float aim = (std::atan2(inTrunk.y, inTrunk.x) - std::atan2(folded.y, folded.x)) * degrees;

    const float arms = before * before * (1 - smooth(after / armRecovers));
    turn(places[upperArm], aim, arms);
    turn(places[forearm], fold, arms);
    turn(places[racket], fold, arms);

    const float fall = std::min(after / bodyRecovers, 1.0f);
    places[root].x += step.x * smooth(before) * (1 - smooth(fall));
    places[root].y += step.y * smooth(before) * (1 - fall * fall);
}
