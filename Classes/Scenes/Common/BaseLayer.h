#pragma once

#include "Classes/Scenes/Common/Nodes.h"
#include "engine/scene/Layer.h"

#include <functional>
#include <string>

// A node that shows one scene file, whose widgets call onTouch, onClick and onEvent. They may close
// it in the call.
template <class Kind> class ShowsSceneFile : public Kind, public engine::CallbackHandler {
public:
    // The first of that name, the start included; null when there is none. nodeNamed() never is.
    static engine::Node* getNodeByName(engine::Node* start, const char* name)
    {
        return engine::findByName(start, name);
    }

    std::function<void(engine::Ref*, engine::TouchPhase)>
    onLocateTouchCallback(const std::string&) override
    {
        return [this](engine::Ref* sender, engine::TouchPhase phase) {
            const engine::Ptr<ShowsSceneFile> alive(this);
            onTouch(sender, phase);
        };
    }
    std::function<void(engine::Ref*)> onLocateClickCallback(const std::string& name) override
    {
        return [this, name](engine::Ref* sender) {
            const engine::Ptr<ShowsSceneFile> alive(this);
            onClick(sender, name);
        };
    }
    std::function<void(engine::Ref*, int)> onLocateEventCallback(const std::string&) override
    {
        return [this](engine::Ref* sender, int event) {
            const engine::Ptr<ShowsSceneFile> alive(this);
            onEvent(sender, event);
        };
    }
    virtual void onTouch(engine::Ref*, engine::TouchPhase) {}
    virtual void onClick(engine::Ref*, const std::string& /*name*/) {}
    virtual void onEvent(engine::Ref*, int) {}

protected:
    engine::Node* m_rootNode = nullptr; // a child
};

// Base of the screens and pop-ups that code makes. It turns the phone's back key into
// keyBackCallBack.
class BaseLayer : public ShowsSceneFile<engine::Layer> {
public:
    // Over the whole window, or 1136 wide and as high as the window. Texts come in the player's
    // language. A missing file leaves an empty root.
    void initRootNode(const char* file, bool wholeWindow);
    engine::Node* getRootNode() const { return m_rootNode; }
    // The button of that name clicks, zooms, and does this. The handler may close the screen.
    void onTap(const std::string& button, std::function<void()> tapped);
    // With one of SoundUtils' sounds in place of the click.
    void onTap(const std::string& button, void (*sound)(), std::function<void()> tapped);

    // One slot for both: either call with false ends whatever listens.
    void setTouchEnabled(bool enabled);
    void setTouchesEnabled(bool enabled);

    void onKeyReleased(engine::Key key, engine::KeyEvent& event) override;
    virtual void addKeyboardEventListener();
    virtual void removeKeyboardEventListener();
    virtual void keyBackCallBack() {}

private:
    engine::KeyHandle keyboard;
    engine::TouchHandle touch;
    engine::MultiTouchHandle touches;
};

// The same for composite nodes: as large as its file, placed by its middle.
class BaseNode : public ShowsSceneFile<engine::Node> {
public:
    void initRootNode(const char* file, bool wholeWindow = false);
};
