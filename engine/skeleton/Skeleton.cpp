/*
 * Draws jointed figures from skeleton data that is parsed once and shared between them. Each
 * figure has its own SkeletonState for movement and its own table of worn pictures, indexed by
 * slot and attachment like the data. A frame moves the state through advance(); draw() then goes
 * through the slots in order, asks the state what shows and where its bone is, gets the picture
 * from pictureOf() and lets drawPart() cut and place it.
 */
#include "engine/skeleton/Skeleton.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Renderer.h"

namespace engine {
namespace {

std::map<std::string, std::shared_ptr<const SkeletonData>>& shared()
{
    static std::map<std::string, std::shared_ptr<const SkeletonData>> data;
    return data;
}

} // namespace

Skeleton* Skeleton::create(const std::string& jsonFile, const std::string& atlasFile)
{
    // A reference to the map's entry, which is made empty at the first request. The files are read
    // only while it is empty, and a failed parse leaves it so: the next call tries again.
    auto& data = shared()[jsonFile];
    if (!data) {
        std::string wrong;
        data = SkeletonData::parse(files().readText(jsonFile), files().readText(atlasFile), wrong);
        if (!data) {
            log("%s is no skeleton: %s", jsonFile.c_str(), wrong.c_str());
            return nullptr;
        }
    }
    return make<Skeleton>(data);
}

void Skeleton::releaseShared()
{
    // Living figures go on, since their states were given shares of their own in init().
    shared().clear();
}

bool Skeleton::init(std::shared_ptr<const SkeletonData> data)
{
    // The table is sized before the data is moved away, which would leave the pointer null. It
    // isn't resized later, so the data's indexes fit it throughout.
    for (const auto& slot : data->slots)
        worn.emplace_back(slot.attachments.size());
    state = std::make_unique<SkeletonState>(std::move(data));
    scheduleUpdate();
    return Node::init();
}

bool Skeleton::changeAttachment(const std::string& slot, const std::string& attachment,
                                SpriteFrame* picture)
{
    const auto& slots = state->getData().slots;
    const int place = state->getData().findSlot(slot);
    // An unknown slot gives -1 here too, so a single test covers both names before anything is
    // indexed.
    const int which = place < 0 ? -1 : slots[place].find(attachment);
    if (which < 0) {
        logMissing("attachment", slot + "/" + attachment);
        return false;
    }
    if (!picture)
        return false;
    // Marked as known, so that pictureOf() doesn't look for the skeleton's own picture. Parts that
    // other slots cut from this attachment change too, as draw() reads the owner's entry.
    worn[place][which] = {picture, true};
    return true;
}

const SpriteFrame* Skeleton::getPicture(const std::string& slot)
{
    const int index = state->getData().findSlot(slot);
    const int shown = index < 0 ? -1 : state->getAttachment(index);
    return shown < 0 ? nullptr : pictureOf(index, shown);
}

void Skeleton::setSlotColor(const std::string& slot, Color color)
{
    if (!state->setSlotColor(slot, color))
        logMissing("slot", slot);
}

void Skeleton::setSlotAlpha(const std::string& slot, float alpha)
{
    const int index = state->getData().findSlot(slot);
    // Red, green and blue stay as they are. For an unknown slot the colour is a mere filler, and
    // setSlotColor() logs the name.
    Color color = index < 0 ? Color{} : state->getSlotColor(index);
    // Clamped first, then cut to a whole number: 0.5 gives 127.
    color.a = static_cast<std::uint8_t>(std::clamp(alpha, 0.0f, 1.0f) * 255);
    setSlotColor(slot, color);
}

bool Skeleton::setAnimation(const std::string& name, bool loop)
{
    const bool found = state->setAnimation(name, loop);
    if (!found)
        logMissing("animation", name);
    return found;
}

void Skeleton::setMix(const std::string& from, const std::string& to, float seconds)
{
    // One result covers both names, so the log shows both.
    if (!state->setMix(from, to, seconds))
        logMissing("animation", from + " or " + to);
}

void Skeleton::setCompletionListener(std::function<void()> listener)
{
    state->setCompletionListener(std::move(listener));
}

void Skeleton::setAutomatic(bool automatic)
{
    if (automatic)
        scheduleUpdate();
    else
        unscheduleUpdate();
}

void Skeleton::advance(float seconds)
{
    // The listener may take this figure off the screen.
    const Ptr<Skeleton> alive(this);
    state->advance(seconds);
}

SpriteFrame* Skeleton::pictureOf(int slot, int attachment)
{
    Worn& found = worn[slot][attachment];
    // A picture that wasn't found is remembered as null, which saves a new search in each frame.
    if (!found.known) {
        const std::string& name = state->getData().slots[slot].attachments[attachment].picture;
        found = {name.empty() ? nullptr : Pictures::get().find(name), true};
    }
    return found.picture.get();
}

void Skeleton::draw(Renderer& renderer, const Transform& toWorld, float opacity)
{
    const auto& slots = state->getData().slots;
    for (int i = 0; i < static_cast<int>(slots.size()); ++i) {
        const int shown = state->getAttachment(i);
        if (shown < 0)
            continue;
        const auto& part = slots[i].attachments[shown];
        Color color = getColor() * slots[i].color * state->getSlotColor(i);
        const int owner = part.owner < 0 ? i : part.owner;
        // A part fades with the slot it is cut from: 128 on both sides gives 128 * 128 / 255,
        // which is 64. The owner's red, green and blue don't count.
        if (owner != i)
            color.a = color.a * state->getSlotColor(owner).a / 255;
        // Asked of the owner, so a part vanishes when its owner shows nothing. Without an owner
        // this is the slot's own attachment again.
        const int attachment = state->getAttachment(owner);
        if (color.a == 0 || attachment < 0)
            continue;
        if (const SpriteFrame* picture = pictureOf(owner, attachment))
            drawPart(renderer, *picture, part, toWorld * state->getBone(slots[i].bone), color,
                     opacity);
    }
}

void Skeleton::drawPart(Renderer& renderer, const SpriteFrame& picture,
                        const SkeletonData::Attachment& part, const Transform& boneToWorld,
                        Color color, float opacity)
{
    // The whole picture has the measures that the cut refers to; the stored one is the piece of it
    // that the texture holds, starting at the offset.
    const Size whole = picture.size, stored = picture.stored;
    if (!picture.texture || stored.width <= 0 || stored.height <= 0)
        return;
    // What the cut shows of the stored part, as shares of the whole picture from its lower left.
    const float bottom = 1 - part.cut.maxY();
    // The cut is narrowed to what is stored. With a whole width of 100, an offset of 10 and 60
    // stored, the piece covers 0.1 to 0.7, so a cut from 0.5 to 1 leaves 0.5 to 0.7. If nothing is
    // left, there is nothing to draw.
    const float left = std::max(part.cut.x, picture.offset.x / whole.width);
    const float low = std::max(bottom, picture.offset.y / whole.height);
    const float right = std::min(part.cut.maxX(), (picture.offset.x + stored.width) / whole.width);
    const float high = std::min(1 - part.cut.y, (picture.offset.y + stored.height) / whole.height);
    if (left >= right || low >= high)
        return;

    // From a share of the whole to one of the stored piece, then to one of the texture: 0.5 in
    // that example is (50 - 10) / 60, two thirds of the way across the pixels.
    const auto u = [&](float x) {
        const float share = (x * whole.width - picture.offset.x) / stored.width;
        return (picture.pixels.x + share * picture.pixels.width) / picture.texture->width;
    };
    // Heights run up from the lower edge here, but down in the texture, hence the subtraction from
    // maxY().
    const auto v = [&](float y) {
        const float share = (y * whole.height - picture.offset.y) / stored.height;
        return (picture.pixels.maxY() - share * picture.pixels.height) / picture.texture->height;
    };
    const Transform toWorld = boneToWorld * BonePlace{part.x, part.y, part.rotation}.toParent();
    // Measured against the full cut and not the narrowed one, so trimming moves nothing. At a part
    // width of 80, the cut from 0.5 to 1 spans -40 to 40, and the stored 0.5 to 0.7 covers -40 to
    // -8.
    const auto place = [&](float x, float y) {
        return Vec2{((x - part.cut.x) / part.cut.width - 0.5f) * part.size.width,
                    ((y - bottom) / part.cut.height - 0.5f) * part.size.height};
    };
    const float alpha = opacity * color.a / 255;
    // Colours are multiplied by the alpha as well: white at half opacity gives 127 in all four
    // values.
    const auto faded = [alpha](float value) { return static_cast<std::uint8_t>(value * alpha); };
    const auto draw = [&](Vec2 shift) {
        const auto corner = [&](float x, float y) {
            // The shift is added before the transform, so an outline turns and scales with its
            // bone.
            const Vec2 at = toWorld.apply(place(x, y) + shift);
            return Vertex{at.x,           at.y,           u(x),           v(y),
                          faded(color.r), faded(color.g), faded(color.b), faded(255)};
        };
        renderer.quad(picture.texture.get(), {corner(left, low), corner(right, low),
                                              corner(right, high), corner(left, high)});
    };
    if (part.outline <= 0)
        return draw({});
    for (const Vec2 shift : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{1, 1}})
        draw(shift * part.outline);
}

} // namespace engine
