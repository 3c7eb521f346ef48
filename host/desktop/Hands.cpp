#include "host/desktop/Hands.h"

#include "engine/scene/Director.h"

using namespace engine;

namespace {

// 0 and up are the window's own.
constexpr int firstFinger = 20;

Node* findBelow(Node* node, const std::string& path)
{
    if (!node->isVisible())
        return nullptr;
    const std::size_t slash = path.find('/');
    const bool named = node->getName() == path.substr(0, slash);
    if (named && slash == std::string::npos)
        return node;
    if (named)
        for (Node* child : node->getChildren())
            if (Node* found = findBelow(child, path.substr(slash + 1)))
                return found;
    for (Node* child : node->getChildren())
        if (Node* found = findBelow(child, path))
            return found;
    return nullptr;
}

} // namespace

Node* findShown(const std::string& name)
{
    Scene* scene = Director::get().getRunningScene();
    return scene ? findBelow(scene, name) : nullptr;
}

bool Hands::press(const std::string& name)
{
    Node* node = findShown(name);
    if (!node || down.contains(name))
        return false;
    const Size size = node->getContentSize();
    Finger finger{firstFinger, node->convertToWorldSpace({size.width / 2, size.height / 2})};
    for (const auto& [other, used] : down)
        finger.id = std::max(finger.id, used.id + 1);
    down[name] = finger;
    Director::get().input().touch(finger.id, TouchPhase::began, finger.place);
    return true;
}

bool Hands::release(const std::string& name)
{
    const auto finger = down.find(name);
    if (finger == down.end())
        return false;
    Director::get().input().touch(finger->second.id, TouchPhase::ended, finger->second.place);
    down.erase(finger);
    return true;
}

void Hands::tap(const std::string& name)
{
    if (press(name))
        release(name);
}

void Hands::tap(Vec2 place)
{
    Input& input = Director::get().input();
    input.touch(firstFinger - 1, TouchPhase::began, place);
    input.touch(firstFinger - 1, TouchPhase::ended, place);
}
