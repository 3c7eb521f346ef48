#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <string>

// A scene file that plays any of its frames, whatever animations it names.
class EffectAnimation : public engine::Node {
public:
    using Node::init;
    // Null when there is no such file.
    static EffectAnimation* create(const std::string& file)
    {
        return engine::make<EffectAnimation>(file);
    }
    bool init(const std::string& file);

    // `ended` also runs at the end of each pass of a loop.
    void playAnimation(bool loop, float speed, const std::function<void()>& ended = {});
    void playFromTo(int first, int last, float speed, bool loop,
                    const std::function<void()>& ended = {});
    void removeSelf() { removeFromParent(); }
    engine::Node* getNodeByName(const std::string& name) { return engine::findByName(root, name); }

private:
    std::string file;
    engine::Node* root = nullptr; // a child
};
