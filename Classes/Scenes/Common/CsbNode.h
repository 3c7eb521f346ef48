#pragma once

#include "Classes/Scenes/Common/Nodes.h"
#include "engine/scene/Layer.h"
#include "engine/scenefile/SceneFile.h"

// Bases of the nodes that the loader makes by themselves when a scene file names their class. Their
// widgets carry the callback names "myCustomTouch", "myCustomClick" and "myCustomEvent"; others
// stay unbound. A class gives itself a static create() and a row in CsbNodeRegistMgr.
template <class Kind> class CustomNode : public Kind, public engine::CallbackHandler {
public:
    std::function<void(engine::Ref*, engine::TouchPhase)>
    onLocateTouchCallback(const std::string& name) override
    {
        if (name != "myCustomTouch")
            return nullptr;
        return [this](engine::Ref* sender, engine::TouchPhase phase) {
            const engine::Ptr<CustomNode> alive(this);
            onTouchCustom(sender, phase);
        };
    }
    std::function<void(engine::Ref*)> onLocateClickCallback(const std::string& name) override
    {
        if (name != "myCustomClick")
            return nullptr;
        return [this](engine::Ref* sender) {
            const engine::Ptr<CustomNode> alive(this);
            onClickCustom(sender);
        };
    }
    std::function<void(engine::Ref*, int)> onLocateEventCallback(const std::string& name) override
    {
        if (name != "myCustomEvent")
            return nullptr;
        return [this](engine::Ref* sender, int event) {
            const engine::Ptr<CustomNode> alive(this);
            onEventCustom(sender, event);
        };
    }
    virtual void onTouchCustom(engine::Ref*, engine::TouchPhase) {}
    virtual void onClickCustom(engine::Ref*) {}
    virtual void onEventCustom(engine::Ref*, int) {}
};

// A node inside a scene file. The screen that loaded the file finishes its set-up.
class CsbNode_abstract : public CustomNode<engine::Node> {};

// A layer that is the root of its own file.
class CsbLayer_abstract : public CustomNode<engine::Layer> {
public:
    virtual void loadAndInitCsbFile() {}
};

// Finishes its own set-up, at every entry into the running scene.
class CsbNode_autoLoad : public CsbNode_abstract {
public:
    void onEnter() override
    {
        CsbNode_abstract::onEnter();
        initAfterLoadFromCsb();
    }
    virtual void initAfterLoadFromCsb() = 0;
};

// Makes the nodes of one class for the loader.
template <class Kind> class ReaderOf : public engine::NodeReader {
public:
    static engine::NodeReader* getInstance()
    {
        static ReaderOf reader;
        return &reader;
    }
    engine::Node* createNodeWithFlatBuffers(const engine::NodeData* data) override
    {
        Kind* node = Kind::create();
        setPropsWithFlatBuffers(node, data);
        return node;
    }
};
