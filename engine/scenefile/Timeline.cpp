/*
 * Moves the nodes of a scene along keyed tracks, frame by frame. start() ties the tracks to nodes
 * below the target, step() then moves the frame on, lets apply() write the values, tells the
 * events passed and last calls the end callback. Callbacks and setters may start another movement
 * in the middle of a step, so playing or going to a frame raises playSerial, and step() compares
 * it with the number it began with before it goes on. The bindings live from start() to stop(),
 * while the frame and the range outlast them.
 */
#include "engine/scenefile/Timeline.h"

#include "engine/base/Log.h"
#include "engine/scenefile/NodeData.h"
#include "engine/ui/Widgets.h"

#include <string_view>
#include <unordered_map>

namespace engine {

// The track points into data, which the timeline shares in for as long as it lives. The node is
// held weakly: once it is gone, apply() passes over its track.
struct Timeline::Binding {
    const Data::Track* track;
    Weak<Node> node;
    // The key that was applied last and held since: it is not applied again, so that code may
    // change what the timeline only set.
    int held = -1;
};

namespace {

// Other files inside this one have timelines of their own.
void collectNames(Node* node, std::unordered_map<std::string_view, Node*>& names)
{
    for (Node* child : node->getChildren()) {
        // emplace keeps the first node of a name, in the same depth-first order as findBelow(), so
        // both searches agree on duplicates. The keys are views of the nodes' names and serve only
        // during bind().
        names.emplace(child->getName(), child);
        if (!child->nestedFile)
            collectNames(child, names);
    }
}

// The root of a nested file can be found, but isn't searched. Since the start itself isn't tested,
// a path may still enter one: {"door", "knob"} finds the nested "door" first and then looks for
// "knob" inside it.
Node* findBelow(Node* start, const std::string& name)
{
    for (Node* child : start->getChildren()) {
        if (child->getName() == name)
            return child;
        if (child->nestedFile)
            continue;
        if (Node* found = findBelow(child, name))
            return found;
    }
    return nullptr;
}

void setPicture(Node* node, const std::string& picture)
{
    if (auto* sprite = dynamic_cast<Sprite*>(node))
        sprite->setPicture(picture);
    else if (auto* image = dynamic_cast<ImageView*>(node))
        image->loadTexture(picture);
}

void setPlace(Node* node, Vec2 place)
{
    // Keys are places of the design; a pinned node has moved since.
    const Node* parent = node->getParent();
    // Without rules or without a parent there is nothing to measure against, and the place is used
    // as it stands.
    if (node->layoutRules && parent)
        place = node->layoutRules->placeIn(parent->getContentSize(), node->getAnchorPoint(), place);
    node->setPosition(place);
}

void setValues(Node* node, Timeline::Data::Property property, const float* v)
{
    using P = Timeline::Data::Property;
    // Clamped before the cast, because converting a float outside the byte's range is undefined:
    // 260 gives 255. Fractions are cut off, where opacity is rounded.
    const auto byte = [](float value) { return std::uint8_t(std::clamp(value, 0.0f, 255.0f)); };
    switch (property) {
    case P::place:
        setPlace(node, {v[0], v[1]});
        break;
    case P::scale:
        node->setScale(v[0], v[1]);
        break;
    case P::rotation:
        node->setRotation(v[0]);
        break;
    case P::opacity:
        node->setOpacity(int(std::lround(v[0])));
        break;
    case P::color:
        // The alpha is taken from the node, so a colour track leaves it as it was.
        node->setColor({byte(v[0]), byte(v[1]), byte(v[2]), node->getColor().a});
        break;
    case P::visible:
        node->setVisible(v[0] != 0);
        break;
    // A picture is text and has no numbers; apply() sends it to setPicture() instead.
    case P::picture:
        break;
    }
}

} // namespace

// Both stand here because the vector of bindings needs the full Binding, which the header only
// declares.
Timeline::Timeline() = default;
Timeline::~Timeline() = default;

Timeline* Timeline::create(const std::string& sceneFile)
{
    auto* timeline = new Timeline;
    timeline->autorelease();
    if (const auto scene = findScene(sceneFile))
        timeline->data = scene->timeline;
    else
        timeline->data = std::make_shared<Data>();
    return timeline;
}

int Timeline::getDuration() const
{
    return data ? data->duration : 0;
}

bool Timeline::hasAnimation(const std::string& name) const
{
    for (const auto& animation : data->animations)
        if (animation.name == name)
            return true;
    return false;
}

std::vector<std::string> Timeline::getAnimationNames() const
{
    std::vector<std::string> names;
    for (const auto& animation : data->animations)
        names.push_back(animation.name);
    return names;
}

std::pair<int, int> Timeline::getAnimationRange(const std::string& name) const
{
    // {0, 0} may also be a real range of one frame; hasAnimation() tells the two apart.
    for (const auto& animation : data->animations)
        if (animation.name == name)
            return {animation.first, animation.last};
    return {0, 0};
}

void Timeline::play(const std::string& animation, bool loop)
{
    if (!hasAnimation(animation)) {
        logMissing("animation", animation);
        ++playSerial;
        // Marked as playing so that the next step() comes to its unknown branch, which ends it.
        // Nothing is written to the nodes.
        unknown = playing = true;
        this->loop = loop;
        return;
    }
    const auto [from, to] = getAnimationRange(animation);
    gotoFrameAndPlay(from, to, loop);
}

void Timeline::gotoFrameAndPlay(int start, bool loop)
{
    gotoFrameAndPlay(start, getDuration(), loop);
}

void Timeline::gotoFrameAndPlay(int start, int end, bool loop)
{
    ++playSerial;
    unknown = false;
    first = start;
    // An end before the start gives a range of one frame: 40 to 10 plays as 40 to 40.
    last = std::max(start, end);
    this->loop = loop;
    playing = true;
    // Half a frame early, so that an event on the first frame counts as passed: a start at 10
    // gives 9.5, and 10 lies above it.
    eventsTold = float(start) - 0.5f;
    show(float(start));
}

void Timeline::gotoFrameAndPause(int frame)
{
    // The range stays as it was, so resume() goes on from this frame to the old last one.
    ++playSerial;
    unknown = playing = false;
    show(float(frame));
}

void Timeline::start(Node* node)
{
    Action::start(node);
    // bind() reads the target, so the base class starts first. The frame shown next may have been
    // chosen by a play() before the run.
    bind();
    show(frame);
}

void Timeline::stop()
{
    bindings.clear();
    Action::stop();
}

void Timeline::bind()
{
    bindings.clear();
    if (data->tracks.empty())
        return;
    std::unordered_map<std::string_view, Node*> names;
    collectNames(target, names);
    for (const auto& track : data->tracks) {
        // An empty path leaves the target itself as the node. Single names come from the map,
        // which saves a search of the tree for each of them.
        Node* node = target;
        if (track.path.size() == 1) {
            const auto found = names.find(track.path[0]);
            node = found == names.end() ? nullptr : found->second;
        } else {
            for (const std::string& name : track.path)
                node = node ? findBelow(node, name) : nullptr;
        }
        // The timeline may have been made for another file: what isn't here doesn't move.
        if (node)
            bindings.push_back({&track, Weak<Node>(node), -1});
    }
}

void Timeline::show(float frame)
{
    this->frame = frame;
    // With nothing held, apply() writes the values again even if the key is the same as before.
    for (Binding& binding : bindings)
        binding.held = -1;
    apply(frame);
}

void Timeline::apply(float frame)
{
    // Setters are game code, which may stop this timeline.
    for (std::size_t i = 0; i < bindings.size(); ++i) {
        Binding& binding = bindings[i];
        Node* node = binding.node.get();
        if (!node)
            continue;
        const auto& keys = binding.track->keys;
        // Finds the last key at or before the frame, from the held key on unless time went back.
        // With keys at 0, 10 and 30, frame 12 gives the one at 10. Of keys on the same frame the
        // last wins. A track needs at least one key.
        std::size_t at = 0;
        if (binding.held >= 0 && keys[std::size_t(binding.held)].frame <= frame)
            at = std::size_t(binding.held);
        while (at + 1 < keys.size() && keys[at + 1].frame <= frame)
            ++at;

        const auto& key = keys[at];
        // Null before the first key, exactly on a key and after the last one. Otherwise next lies
        // later than key, so the division below is never by zero.
        const auto* next = at + 1 < keys.size() && frame > key.frame ? &keys[at + 1] : nullptr;
        const auto property = binding.track->property;
        const bool steps =
            property == Data::Property::visible || property == Data::Property::picture;
        if (!next || next->hold || steps || std::equal(key.values, key.values + 3, next->values)) {
            if (binding.held == int(at))
                continue;
            // A moving stretch that ends here is applied once more, exactly.
            binding.held = int(at);
            // held is written before the setters run: one that stops the timeline clears the
            // bindings, and the reference with them.
            if (property == Data::Property::picture)
                setPicture(node, key.picture);
            else
                setValues(node, property, key.values);
            continue;
        }
        binding.held = -1;
        // Between keys at 10 and 30, frame 15 gives 0.25, so 100 to 200 stands at 125 without
        // easing.
        float share = (frame - key.frame) / (next->frame - key.frame);
        if (next->easing)
            share = next->easing(share);
        float values[3];
        for (int n = 0; n < 3; ++n)
            values[n] = key.values[n] + (next->values[n] - key.values[n]) * share;
        setValues(node, property, values);
    }
}

float Timeline::step(float seconds)
{
    if (!playing)
        return -1;
    // A callback may remove the node and with it the last owner of this timeline.
    const Ptr<Timeline> alive(this);
    const int serial = playSerial;
    const auto ended = [&] {
        // A copy: the callback may replace itself.
        if (const auto reached = onLastFrame)
            reached();
    };
    if (unknown) {
        // Cleared before the callback, so that a play() in there isn't undone.
        playing = loop;
        if (!loop)
            ended();
        return -1;
    }

    const float now = frame + seconds * 60 * data->speed * timeSpeed;
    const bool over = now >= float(last);
    // Stops on the last frame even when the step goes beyond it, so that its exact values and the
    // events up to it aren't lost.
    frame = over ? float(last) : now;
    apply(frame);
    if (!tellEvents(serial))
        return -1;
    // The number is compared again because a setter in apply() may have started something too.
    if (!over || serial != playSerial)
        return -1;
    if (!loop)
        playing = false;
    // pause() doesn't raise playSerial, so playing is tested as well: a loop paused in the
    // callback rests on its last frame.
    ended();
    // What the callback plays now has started by itself.
    if (!loop || serial != playSerial || !playing)
        return -1;
    const float length = float(last - first);
    eventsTold = float(first) - 0.5f;
    // The overshoot carries into the new pass: from 0 to 60, reaching 80 goes on at 20. A range of
    // one frame has no length to divide by and stays on its frame. Events up to the new frame are
    // told in the next step.
    frame = float(first) + (length > 0 ? std::fmod(now - float(last), length) : 0);
    for (Binding& binding : bindings)
        binding.held = -1;
    apply(frame);
    return -1;
}

// False when an event started something else.
bool Timeline::tellEvents(int serial)
{
    // Moved on even without a listener, so one that is set later in the pass isn't told old
    // events. The window leaves out its start and takes in its end: after 9.5 to 12, the next one
    // begins above 12.
    const float from = std::exchange(eventsTold, frame);
    if (!onFrameEvent)
        return true;
    const auto shared = data;
    const float to = frame;
    for (const auto& event : shared->events) {
        if (float(event.frame) <= from || float(event.frame) > to)
            continue;
        if (const auto tell = onFrameEvent)
            tell(event.name);
        // The remaining events belong to the pass that was just replaced.
        if (serial != playSerial)
            return false;
    }
    return true;
}

} // namespace engine
