#pragma once

#include "engine/skeleton/SkeletonData.h"

#include <functional>
#include <map>

namespace engine {

// One figure's movement: what it plays, how that blends, and the pose that comes of it. Draws
// nothing. Names that the skeleton doesn't have are refused with false, and change nothing.
class SkeletonState {
public:
    explicit SkeletonState(std::shared_ptr<const SkeletonData> data);

    // Replaces what plays, and takes its first pose at once; with a mix set for the pair, it leaves
    // the present pose bit by bit.
    bool setAnimation(const std::string& name, bool loop);
    bool setMix(const std::string& from, const std::string& to, float seconds);
    // 0 freezes the figure.
    void setTimeScale(float scale) { timeScale = scale; }
    float getTimeScale() const { return timeScale; }
    void advance(float seconds);
    // Runs after every pass, also of a loop. It may set another animation, whose own end is never
    // reported in the same step.
    void setCompletionListener(std::function<void()> listener) { completed = std::move(listener); }

    // Changes the bones' places each time that an animation has set them, before they are taken.
    void setAdjustment(std::function<void(std::vector<BonePlace>&)> change)
    {
        adjust = std::move(change);
    }

    // Nothing plays any more, and everything is as the skeleton's maker left it.
    void setToSetupPose();

    // Empty when nothing plays.
    const std::string& getAnimation() const;
    float getTime() const { return time; }

    const SkeletonData& getData() const { return *data; }
    // In the skeleton's own space.
    const Transform& getBone(int bone) const { return bones[bone]; }
    // Index among the slot's attachments, or -1.
    int getAttachment(int slot) const { return shown[slot]; }
    // Stays until it is set again; animations leave it alone.
    bool setSlotColor(const std::string& slot, Color color);
    Color getSlotColor(int slot) const { return colors[slot]; }

private:
    void pose();

    std::shared_ptr<const SkeletonData> data;
    const SkeletonData::Animation* playing = nullptr;
    bool loop = false;
    float time = 0, timeScale = 1;
    std::function<void()> completed;
    std::function<void(std::vector<BonePlace>&)> adjust;
    std::map<std::pair<const SkeletonData::Animation*, const SkeletonData::Animation*>, float>
        mixes;
    // The pose that is being left, and how far that has come.
    std::vector<BonePlace> leaving;
    float mixTime = 0, mixLength = 0;
    // Counts setAnimation calls, so that a step notices when its listener made one.
    unsigned changes = 0;

    std::vector<BonePlace> places;
    std::vector<Transform> bones;
    std::vector<int> shown;
    std::vector<Color> colors;
};

} // namespace engine
