#pragma once

#include "Classes/Core/Nodes.h"
#include "engine/scene/Layer.h"

#include <string>

// Base of the screens and pop-ups that code makes. It shows one scene file, whose widgets call
// onTouch, onClick and onEvent, and turns the phone's back key into keyBackCallBack.
class BaseLayer : public engine::Layer, public engine::CallbackHandler {
public:
    // Over the whole window, or 1136 wide and as high as the window. Texts come in the player's
    // language. A missing file leaves an empty root.
    void initRootNode(const char* file, bool wholeWindow);
    // The first of that name, the start included; null when there is none. nodeNamed() never is.
    static engine::Node* getNodeByName(engine::Node* start, const char* name)
    {
        return engine::findByName(start, name);
    }
    engine::Node* getRootNode() const { return m_rootNode; }

    // One slot for both: either call with false ends whatever listens.
    void setTouchEnabled(bool enabled);
    void setTouchesEnabled(bool enabled);

    void onKeyReleased(engine::Key key, engine::KeyEvent& event) override;
    virtual void addKeyboardEventListener();
    virtual void removeKeyboardEventListener();
    virtual void keyBackCallBack() {}

    std::function<void(engine::Ref*, engine::TouchPhase)>
    onLocateTouchCallback(const std::string& name) override;
    std::function<void(engine::Ref*)> onLocateClickCallback(const std::string& name) override;
    std::function<void(engine::Ref*, int)> onLocateEventCallback(const std::string& name) override;
    virtual void onTouch(engine::Ref*, engine::TouchPhase) {}
    virtual void onClick(engine::Ref*, const std::string& /*name*/) {}
    virtual void onEvent(engine::Ref*, int) {}

protected:
    engine::Node* m_rootNode = nullptr; // a child

private:
    engine::KeyHandle keyboard;
    engine::TouchHandle touch;
    engine::MultiTouchHandle touches;
};

// The same for composite nodes: as large as its file, placed by its middle.
class BaseNode : public engine::Node, public engine::CallbackHandler {
public:
    void initRootNode(const char* file, bool wholeWindow = false);
    static engine::Node* getNodeByName(engine::Node* start, const char* name)
    {
        return engine::findByName(start, name);
    }

    std::function<void(engine::Ref*, engine::TouchPhase)>
    onLocateTouchCallback(const std::string& name) override;
    std::function<void(engine::Ref*)> onLocateClickCallback(const std::string& name) override;
    std::function<void(engine::Ref*, int)> onLocateEventCallback(const std::string& name) override;
    virtual void onTouch(engine::Ref*, engine::TouchPhase) {}
    virtual void onClick(engine::Ref*, const std::string& /*name*/) {}
    virtual void onEvent(engine::Ref*, int) {}

protected:
    engine::Node* m_rootNode = nullptr; // a child
};
