#pragma once

#include "engine/base/Geometry.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A bone's place on its parent: degrees anticlockwise, in the skeleton's own units.
struct BonePlace {
    float x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1;

    Transform toParent() const;
};

// What a skeleton is made of: bones, pictures hung on them, and animations. Figures made from the
// same files share it, so it never changes.
struct SkeletonData {
    struct Bone {
        std::string name;
        int parent = -1; // always an earlier bone
        BonePlace place;
    };

    // A picture, or a part of one, on a slot's bone. Parts let one picture dress several bones: a
    // shirt brings its sleeves along.
    struct Attachment {
        std::string name;
        std::string picture;
        // A part is cut from the picture that another slot shows, and changes and hides with it.
        // -1: it has its own picture.
        int owner = -1;
        // Where to cut, as shares of the whole picture from its top left.
        Rect cut{0, 0, 1, 1};
        // The middle and turn of the picture on the bone.
        float x = 0, y = 0, rotation = 0;
        Size size;
        // Above 0: drawn four times, this far to each corner. In a dark slot under the picture
        // itself that makes its outline.
        float outline = 0;
    };

    // Slots are drawn in their order.
    struct Slot {
        std::string name;
        int bone = 0;
        std::vector<Attachment> attachments;
        int shown = -1; // at the start
        Color color;
        int find(std::string_view attachment) const;
    };

    // One number of one bone over time, straight between its keys.
    struct Curve {
        int bone;
        float BonePlace::*value;
        std::vector<float> times, values;
        float at(float time) const;
    };
    struct Change {
        int slot;
        std::vector<float> times;
        std::vector<int> attachments; // -1 shows none
    };
    struct Animation {
        std::string name;
        float duration = 0;
        std::vector<Curve> curves;
        std::vector<Change> changes;
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Animation> animations;

    // -1 when there is none
    int findBone(std::string_view name) const;
    int findSlot(std::string_view name) const;
    const Animation* findAnimation(std::string_view name) const;

    // Null when the text is no skeleton; `wrong` then says why. The atlas names the picture of each
    // attachment, "attachment = picture" a line.
    static std::shared_ptr<const SkeletonData> parse(const std::string& json,
                                                     const std::string& atlas, std::string& wrong);
};

} // namespace engine
