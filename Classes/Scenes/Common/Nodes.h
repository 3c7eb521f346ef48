#pragma once

#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "engine/scenefile/Timeline.h"

#include <string>
#include <utility>

// The first node of that name and kind, the start included; null when there is none.
template <class Kind> Kind* findOfKind(engine::Node* start, const std::string& name)
{
    if (!start)
        return nullptr;
    if (start->getName() == name)
        if (auto* node = dynamic_cast<Kind*>(start))
            return node;
    for (engine::Node* child : start->getChildren())
        if (Kind* found = findOfKind<Kind>(child, name))
            return found;
    return nullptr;
}

// A named node of a scene file, of the kind that the code needs. Never null: what the file lacks is
// logged and replaced by an unseen one below the root, which the next call finds, so that an
// incomplete file costs a picture and not the game.
template <class Kind = engine::Node> Kind* nodeNamed(engine::Node* root, const std::string& name)
{
    if (auto* node = findOfKind<Kind>(root, name))
        return node;
    engine::logMissing(engine::findByName(root, name) ? "right kind of node" : "node", name);
    Kind* spare = Kind::create();
    spare->setVisible(false);
    if (!root)
        return spare;
    spare->setPosition(-10000, -10000);
    spare->setName(name);
    root->addChild(spare);
    return spare;
}

// Runs the file's timeline on the node, and plays one of its animations.
engine::Timeline* playTimeline(engine::Node* node, const std::string& sceneFile,
                               const std::string& animation, bool loop = false);

// For replies that may come after their screen is gone (a server, a video, a timer): the call runs
// only while the screen lives, and keeps it for that long. Make and call it on the main thread.
template <class Screen, class Call> auto whileAlive(Screen* screen, Call call)
{
    return [weak = engine::Weak<Screen>(screen), call](auto&&... reply) {
        if (const engine::Ptr<Screen> alive = weak.get())
            call(*alive, std::forward<decltype(reply)>(reply)...);
    };
}

// The same for a reply that changes what the game keeps: that part always runs, and first.
template <class Screen, class Keep, class Show>
auto keepThenShow(Screen* screen, Keep keep, Show show)
{
    return [keep, show = whileAlive(screen, show)](const auto&... reply) {
        keep(reply...);
        show(reply...);
    };
}
