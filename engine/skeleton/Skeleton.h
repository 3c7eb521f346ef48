#pragma once

#include "engine/render/Texture.h"
#include "engine/scene/Node.h"
#include "engine/skeleton/SkeletonState.h"

namespace engine {

// A jointed figure on the screen. Its origin is the skeleton's; it moves with the frame loop,
// unless somebody advances it by hand. Names that it doesn't have are logged, and change nothing.
class Skeleton : public Node {
public:
    // Null, with a line in the log, when there is no such skeleton.
    static Skeleton* create(const std::string& jsonFile, const std::string& atlasFile);

    // Dressing. A picture takes the whole place of the old one, for this figure only; a null one
    // changes nothing.
    bool changeAttachment(const std::string& slot, const std::string& attachment,
                          SpriteFrame* picture);
    // The picture that the slot shows; null for none.
    const SpriteFrame* getPicture(const std::string& slot);
    // On top of the skeleton's own colours. Alpha 0 hides the slot until it is set again.
    void setSlotColor(const std::string& slot, Color color);
    void setSlotAlpha(const std::string& slot, float alpha);

    // Moving; see SkeletonState.
    bool setAnimation(const std::string& name, bool loop);
    void setMix(const std::string& from, const std::string& to, float seconds);
    void setTimeScale(float scale) { state->setTimeScale(scale); }
    float getTimeScale() const { return state->getTimeScale(); }
    void setCompletionListener(std::function<void()> listener);
    void setAdjustment(std::function<void(std::vector<BonePlace>&)> change)
    {
        state->setAdjustment(std::move(change));
    }
    void setToSetupPose() { state->setToSetupPose(); }
    const SkeletonState& getState() const { return *state; }

    // On unless said otherwise; off for a figure whose owner calls advance().
    void setAutomatic(bool automatic);
    void advance(float seconds);

    // Frees what figures share. It loads again with the next figure.
    static void releaseShared();

    bool init(std::shared_ptr<const SkeletonData> data);
    void update(float seconds) override { advance(seconds); }
    void draw(Renderer& renderer, const Transform& toWorld, float opacity) override;

private:
    SpriteFrame* pictureOf(int slot, int attachment);
    void drawPart(Renderer& renderer, const SpriteFrame& picture,
                  const SkeletonData::Attachment& part, const Transform& boneToWorld, Color color,
                  float opacity);

    std::unique_ptr<SkeletonState> state;
    struct Worn {
        Ptr<SpriteFrame> picture;
        // The skeleton's own picture is looked for when it first shows.
        bool known = false;
    };
    std::vector<std::vector<Worn>> worn;
};

} // namespace engine
