/*
 * Plays one animation at a time on a skeleton and works out a transform for each bone. Setting an
 * animation, resetting and stepping the time all end in pose(), which starts again from the setup
 * places, lays the curves over them, blends in the pose being left, lets the adjustment change the
 * result, and then multiplies down from parent to child. The change count lets advance() notice
 * that a listener has put something else on.
 */
#include "engine/skeleton/SkeletonState.h"

namespace engine {
namespace {

// From 350 to 10 degrees the difference of -340 becomes 20, so a share of 0.5 gives 360 and not
// 180.
BonePlace between(const BonePlace& a, const BonePlace& b, float share)
{
    const auto blend = [share](float from, float to) { return from + (to - from) * share; };
    return {blend(a.x, b.x), blend(a.y, b.y),
            // The short way round.
            a.rotation + std::remainder(b.rotation - a.rotation, 360.0f) * share,
            blend(a.scaleX, b.scaleX), blend(a.scaleY, b.scaleY)};
}

} // namespace

SkeletonState::SkeletonState(std::shared_ptr<const SkeletonData> data) : data(std::move(data))
{
    setToSetupPose();
}

void SkeletonState::setToSetupPose()
{
    playing = nullptr;
    loop = false;
    time = mixTime = mixLength = 0;
    // Counted here too, so that a listener that resets the figure ends the calls still due in
    // advance().
    ++changes;
    colors.assign(data->slots.size(), Color{});
    pose();
}

bool SkeletonState::setAnimation(const std::string& name, bool loops)
{
    const auto* next = data->findAnimation(name);
    if (!next)
        return false;
    // When nothing plays the pair starts with null, which setMix() never stores, so the first
    // animation begins without a blend.
    const auto mix = mixes.find({playing, next});
    mixLength = mix == mixes.end() ? 0 : mix->second;
    mixTime = 0;
    // Has to be copied before pose() rebuilds the places. In the middle of a mix they hold the
    // blended pose, so the next mix goes on from there.
    if (mixLength > 0)
        leaving = places;
    playing = next;
    loop = loops;
    time = 0;
    ++changes;
    pose();
    return true;
}

bool SkeletonState::setMix(const std::string& from, const std::string& to, float seconds)
{
    const auto *a = data->findAnimation(from), *b = data->findAnimation(to);
    if (!a || !b)
        return false;
    mixes[{a, b}] = seconds;
    return true;
}

void SkeletonState::advance(float seconds)
{
    seconds *= timeScale;
    if (!playing || seconds <= 0)
        return;
    const float length = playing->duration;
    const float before = time;
    time += seconds;
    mixTime += seconds;
    int passes = 0;
    if (!loop) {
        // True just in the step that reaches the end; afterwards the time stands at the length,
        // and the end isn't reported again.
        passes = before < length && time >= length;
        time = std::min(time, length);
    } else if (length > 0) {
        // A step can cover several passes: with a length of 2 and a time of 5, two are counted and
        // the time goes on at 1.
        passes = static_cast<int>(time / length);
        time -= passes * length;
    }
    pose();

    const unsigned change = changes;
    // The listener may replace itself, too.
    const auto listener = completed;
    for (; passes > 0 && listener && change == changes; --passes)
        listener();
}

const std::string& SkeletonState::getAnimation() const
{
    static const std::string none;
    return playing ? playing->name : none;
}

bool SkeletonState::setSlotColor(const std::string& slot, Color color)
{
    const int index = data->findSlot(slot);
    if (index < 0)
        return false;
    colors[index] = color;
    return true;
}

void SkeletonState::pose()
{
    places.clear();
    for (const auto& bone : data->bones)
        places.push_back(bone.place);
    shown.clear();
    for (const auto& slot : data->slots)
        shown.push_back(slot.shown);

    if (playing) {
        for (const auto& curve : playing->curves)
            places[curve.bone].*curve.value = curve.at(time);
        for (const auto& change : playing->changes) {
            // The last change at or before the time counts, so the times must be in rising order.
            // With times 0, 1, 2 and a time of 1, the entry at index 1 is taken; before the first
            // change the setup attachment stays.
            const auto next = std::upper_bound(change.times.begin(), change.times.end(), time);
            if (next != change.times.begin())
                shown[change.slot] = change.attachments[next - change.times.begin() - 1];
        }
    }
    // A mix length of 0 never gets to the division. The share is eased at both ends: 0.25 becomes
    // about 0.16, while 0.5 stays 0.5.
    if (mixTime < mixLength) {
        const float share = mixTime / mixLength;
        for (std::size_t i = 0; i < places.size(); ++i)
            places[i] = between(leaving[i], places[i], share * share * (3 - 2 * share));
    }

    if (adjust)
        adjust(places);

    bones.resize(places.size());
    for (std::size_t i = 0; i < places.size(); ++i) {
        // A parent has to stand before its children in the data, as its transform must already be
        // this pose's when they are multiplied by it.
        const int parent = data->bones[i].parent;
        bones[i] = parent < 0 ? places[i].toParent() : bones[parent] * places[i].toParent();
    }
}

} // namespace engine
