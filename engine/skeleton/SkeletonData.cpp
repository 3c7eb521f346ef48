/*
 * Turns a skeleton's JSON and atlas text into SkeletonData, and holds the lookups and the
 * arithmetic that work on it. The small readers throw at the first thing that doesn't fit, and
 * parse() turns this into a null result with a reason. Names are resolved to indexes while
 * reading, so the order matters: bones, then slots, then their attachments, then the animations
 * that refer to them. The atlas comes last and gives the finished attachments their pictures.
 */
#include "engine/skeleton/SkeletonData.h"

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>

#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace engine {
namespace {

using Json = rapidjson::Value;

// Readers that say what is missing. All of a skeleton comes through them.
const Json& member(const Json& of, const char* name)
{
    // The type is tested first, because rapidjson allows HasMember() only on an object.
    if (!of.IsObject() || !of.HasMember(name))
        throw std::runtime_error(std::string("\"") + name + "\" is missing");
    return of[name];
}
const Json& list(const Json& of, const char* name)
{
    const Json& found = member(of, name);
    if (!found.IsArray())
        throw std::runtime_error(std::string("\"") + name + "\" is no list");
    return found;
}
auto table(const Json& value)
{
    if (!value.IsObject())
        throw std::runtime_error("a table is none");
    return value.GetObject();
}
std::string text(const Json& value)
{
    if (!value.IsString())
        throw std::runtime_error("a name is no text");
    return value.GetString();
}
float number(const Json& value)
{
    // A number too large for a float comes out infinite and is refused too, so that it can't
    // spread through the transforms.
    if (!value.IsNumber() || !std::isfinite(value.GetFloat()))
        throw std::runtime_error("a number is none");
    return value.GetFloat();
}
float numberOr(const Json& of, const char* name, float otherwise)
{
    // Needs an object; the callers have made sure of that by reading a required member first. A
    // value that is there but is no number throws and doesn't fall back.
    return of.HasMember(name) ? number(of[name]) : otherwise;
}

// "#rrggbb"
Color readColor(const std::string& hex)
{
    unsigned r, g, b;
    // Reads up to two hex digits for each colour: "#ff8000" gives 255, 128 and 0. The alpha is set
    // to full.
    if (std::sscanf(hex.c_str(), "#%2x%2x%2x", &r, &g, &b) != 3)
        throw std::runtime_error("\"" + hex + "\" is no colour");
    return {static_cast<std::uint8_t>(r), static_cast<std::uint8_t>(g),
            static_cast<std::uint8_t>(b), 255};
}

int need(int index, const std::string& what)
{
    // Turns the -1 of the find functions into an error with the name in it, so that no bad index
    // gets into the data.
    if (index < 0)
        throw std::runtime_error("there is no \"" + what + "\"");
    return index;
}

// One table for the bones' starting places and for the curves of animations, so both know the same
// names.
const std::map<std::string, float BonePlace::*> values = {
    {"x", &BonePlace::x},
    {"y", &BonePlace::y},
    {"rotation", &BonePlace::rotation},
    {"scaleX", &BonePlace::scaleX},
    {"scaleY", &BonePlace::scaleY},
};

std::map<std::string, std::string> readAtlas(const std::string& atlas)
{
    std::map<std::string, std::string> pictures;
    std::istringstream lines(atlas);
    for (std::string line; std::getline(lines, line);) {
        const auto equals = line.find(" = ");
        // Split at the first " = ", which is three characters long: "arm = body/arm" gives "arm"
        // and "body/arm". Lines without it are skipped, and a later line for the same name wins.
        if (equals != std::string::npos)
            pictures[line.substr(0, equals)] = line.substr(equals + 3);
    }
    return pictures;
}

SkeletonData::Attachment readAttachment(const SkeletonData& data, const Json& json)
{
    SkeletonData::Attachment made;
    made.name = text(member(json, "name"));
    made.x = numberOr(json, "x", 0);
    made.y = numberOr(json, "y", 0);
    made.rotation = numberOr(json, "rotation", 0);
    // The size is required. Place, turn and outline fall back to 0, and without a cut the whole
    // picture is used.
    made.size = {number(member(json, "width")), number(member(json, "height"))};
    if (json.HasMember("cut")) {
        const Json& cut = list(json, "cut");
        if (cut.Size() != 4)
            throw std::runtime_error("\"cut\" needs four numbers");
        made.cut = {number(cut[0]), number(cut[1]), number(cut[2]), number(cut[3])};
    }
    if (json.HasMember("of"))
        made.owner = need(data.findSlot(text(json["of"])), text(json["of"]));
    made.outline = numberOr(json, "outline", 0);
    return made;
}

// [time, value, time, value...]
template <class Value, class Read>
void readKeys(const Json& keys, std::vector<float>& times, std::vector<Value>& into, Read read)
{
    // An empty list is refused as well, because Curve::at() reads the first and the last value
    // without asking. [0, 5, 1, 9] becomes the times 0 and 1 with the values 5 and 9.
    if (!keys.IsArray() || keys.Empty() || keys.Size() % 2)
        throw std::runtime_error("keys come in pairs");
    for (unsigned i = 0; i < keys.Size(); i += 2) {
        times.push_back(number(keys[i]));
        // Curve::at() searches the times by halves and needs them sorted. Equal times pass and
        // make a jump.
        if (times.size() > 1 && times.back() < times[times.size() - 2])
            throw std::runtime_error("keys are out of order");
        into.push_back(read(keys[i + 1]));
    }
}

void readSkeleton(SkeletonData& data, const Json& json)
{
    for (const Json& bone : list(json, "bones").GetArray()) {
        SkeletonData::Bone made;
        made.name = text(member(bone, "name"));
        // A bone is added after its parent was looked up, so a parent that comes later, or the
        // bone itself, is an error. That keeps parents in front of their children and rules out
        // circles.
        if (bone.HasMember("parent"))
            made.parent = need(data.findBone(text(bone["parent"])), text(bone["parent"]));
        // What the file leaves out keeps its default: 0 for place and turn, 1 for the scales.
        for (const auto& [name, value] : values)
            made.place.*value = numberOr(bone, name.c_str(), made.place.*value);
        data.bones.push_back(made);
    }

    // A part may be drawn before the picture it is cut from, so the slots come first.
    const Json& slots = list(json, "slots");
    for (const Json& slot : slots.GetArray()) {
        SkeletonData::Slot made;
        made.name = text(member(slot, "name"));
        const std::string bone = text(member(slot, "bone"));
        made.bone = need(data.findBone(bone), bone);
        // Only the names for now; the second pass below replaces the entries at the same indexes.
        // It can use the members without testing them, as this pass has.
        for (const Json& attachment : list(slot, "attachments").GetArray())
            made.attachments.emplace_back().name = text(member(attachment, "name"));
        // The first attachment shows at the start, and an empty slot shows none.
        made.shown = made.attachments.empty() ? -1 : 0;
        if (slot.HasMember("color"))
            made.color = readColor(text(slot["color"]));
        data.slots.push_back(made);
    }
    for (unsigned i = 0; i < slots.Size(); ++i) {
        const Json& attachments = slots[i]["attachments"];
        for (unsigned j = 0; j < attachments.Size(); ++j)
            data.slots[i].attachments[j] = readAttachment(data, attachments[j]);
    }

    for (const auto& animation : table(member(json, "animations"))) {
        SkeletonData::Animation made;
        made.name = animation.name.GetString();
        made.duration = number(member(animation.value, "duration"));
        // Both tables, "bones" and "slots", must be there in an animation, but may be empty.
        for (const auto& bone : table(member(animation.value, "bones"))) {
            const int index = need(data.findBone(bone.name.GetString()), bone.name.GetString());
            for (const auto& curve : table(bone.value)) {
                const auto value = values.find(curve.name.GetString());
                if (value == values.end())
                    throw std::runtime_error("a bone has no such number");
                // The curve keeps a pointer to the member of BonePlace that it drives, so the name
                // isn't needed while playing.
                SkeletonData::Curve keys{index, value->second, {}, {}};
                readKeys(curve.value, keys.times, keys.values, number);
                made.curves.push_back(std::move(keys));
            }
        }
        for (const auto& slot : table(member(animation.value, "slots"))) {
            const std::string name = slot.name.GetString();
            SkeletonData::Change keys{need(data.findSlot(name), name), {}, {}};
            // The reference holds because no slots are added any more.
            const auto& of = data.slots[keys.slot];
            readKeys(slot.value, keys.times, keys.attachments, [&of](const Json& attachment) {
                // null in the file hides the slot from that time on, stored as -1. A name must
                // belong to this same slot.
                return attachment.IsNull() ? -1 : need(of.find(text(attachment)), text(attachment));
            });
            made.changes.push_back(std::move(keys));
        }
        data.animations.push_back(std::move(made));
    }
}

} // namespace

int SkeletonData::Slot::find(std::string_view attachment) const
{
    // Of equal names the first is found.
    for (std::size_t i = 0; i < attachments.size(); ++i)
        if (attachments[i].name == attachment)
            return static_cast<int>(i);
    return -1;
}

float SkeletonData::Curve::at(float time) const
{
    // The first key later than the time. Before the first key and after the last one the outer
    // values hold. Of keys with equal times the last counts.
    const auto next = std::upper_bound(times.begin(), times.end(), time) - times.begin();
    if (next == 0)
        return values.front();
    if (next == static_cast<std::ptrdiff_t>(times.size()))
        return values.back();
    // times[next] is later than the time and the key before it isn't, so the difference is above
    // zero. Values 10 and 30 at 0 and 2 seconds give 15 at 0.5. Turns are plain numbers here: 350
    // to 10 goes back through 180.
    const float share = (time - times[next - 1]) / (times[next] - times[next - 1]);
    return values[next - 1] + (values[next] - values[next - 1]) * share;
}

Transform BonePlace::toParent() const
{
    const float angle = rotation * std::numbers::pi_v<float> / 180;
    const float c = std::cos(angle), s = std::sin(angle);
    // Scales, then turns, then moves. With a turn of 90, scales of 1 and a place of (5, 0), the
    // point (1, 0) lands on (5, 1).
    return {c * scaleX, s * scaleX, -s * scaleY, c * scaleY, x, y};
}

int SkeletonData::findBone(std::string_view name) const
{
    for (std::size_t i = 0; i < bones.size(); ++i)
        if (bones[i].name == name)
            return static_cast<int>(i);
    return -1;
}

int SkeletonData::findSlot(std::string_view name) const
{
    for (std::size_t i = 0; i < slots.size(); ++i)
        if (slots[i].name == name)
            return static_cast<int>(i);
    return -1;
}

const SkeletonData::Animation* SkeletonData::findAnimation(std::string_view name) const
{
    // The result points into the list, so it is good only as long as this data lives.
    for (const auto& animation : animations)
        if (animation.name == name)
            return &animation;
    return nullptr;
}

std::shared_ptr<const SkeletonData>
SkeletonData::parse(const std::string& json, const std::string& atlas, std::string& wrong)
{
    rapidjson::Document document;
    document.Parse(json.c_str());
    if (document.HasParseError()) {
        wrong = rapidjson::GetParseError_En(document.GetParseError());
        return nullptr;
    }
    auto data = std::make_shared<SkeletonData>();
    try {
        // Text can be valid JSON and still be no skeleton; the readers' errors end here, and the
        // half-filled data is dropped.
        readSkeleton(*data, document);
    } catch (const std::exception& error) {
        wrong = error.what();
        return nullptr;
    }
    const auto pictures = readAtlas(atlas);
    // Matched by the attachment's name alone, so equal names in different slots get the same
    // picture. One that the atlas doesn't list keeps an empty name, for which Skeleton looks up
    // nothing.
    for (auto& slot : data->slots)
        for (auto& attachment : slot.attachments)
            if (const auto found = pictures.find(attachment.name); found != pictures.end())
                attachment.picture = found->second;
    return data;
}

} // namespace engine
