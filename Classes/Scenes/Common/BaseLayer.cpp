#include "Classes/Scenes/Common/BaseLayer.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

using namespace engine;

engine::Timeline* playTimeline(Node* node, const std::string& sceneFile,
                               const std::string& animation, bool loop)
{
    Timeline* timeline = Timeline::create(sceneFile);
    if (node)
        node->runAction(timeline);
    timeline->play(animation, loop);
    return timeline;
}

namespace {
Node* loadRoot(const char* file, CallbackHandler* handler)
{
    Node* root = loadScene(file, handler);
    return root ? root : Node::create();
}
} // namespace

void BaseLayer::initRootNode(const char* file, bool wholeWindow)
{
    m_rootNode = loadRoot(file, this);
    addChild(m_rootNode);
    const Size window = Director::get().getWindowSize();
    m_rootNode->setContentSize({wholeWindow ? window.width : 1136, window.height});
    doLayout(m_rootNode);
    if (Node* background = findByName(m_rootNode, "backGroundImage"))
        background->setScaleY(window.height / 720);
    handelWithFile(m_rootNode);
}

void BaseLayer::onTap(const std::string& name, std::function<void()> tapped)
{
    onTap(name, SoundUtils::playSfx_commonButtonClicked, std::move(tapped));
}

void BaseLayer::onTap(const std::string& name, void (*sound)(), std::function<void()> tapped)
{
    auto* button = nodeNamed<Button>(getRootNode(), name);
    enableButtonScaleAct(button, 0.1f);
    button->addClickListener([this, sound, tapped = std::move(tapped)](Ref*) {
        const Ptr<BaseLayer> alive(this);
        sound();
        tapped();
    });
}

void BaseLayer::setTouchEnabled(bool enabled)
{
    auto& input = Director::get().input();
    if (!enabled) {
        input.remove(touch.get());
        input.remove(touches.get());
        touch.reset();
        touches.reset();
        return;
    }
    if (touch || touches)
        return;
    touch = std::make_shared<TouchListener>();
    touch->began = [this](const Touch& t) { return onTouchBegan(t); };
    touch->moved = [this](const Touch& t) { onTouchMoved(t); };
    touch->ended = [this](const Touch& t) { onTouchEnded(t); };
    touch->cancelled = [this](const Touch& t) { onTouchCancelled(t); };
    input.add(this, touch);
}

void BaseLayer::setTouchesEnabled(bool enabled)
{
    if (!enabled) {
        setTouchEnabled(false);
        return;
    }
    if (touch || touches)
        return;
    touches = std::make_shared<MultiTouchListener>();
    touches->began = [this](const auto& all) { onTouchesBegan(all); };
    touches->moved = [this](const auto& all) { onTouchesMoved(all); };
    touches->ended = [this](const auto& all) { onTouchesEnded(all); };
    touches->cancelled = [this](const auto& all) { onTouchesCancelled(all); };
    Director::get().input().add(this, touches);
}

void BaseLayer::onKeyReleased(Key key, KeyEvent& event)
{
    if (key != Key::back)
        return;
    // One press closes one thing.
    event.stop();
    keyBackCallBack();
}

void BaseLayer::addKeyboardEventListener()
{
    if (keyboard)
        return;
    keyboard = std::make_shared<KeyListener>();
    keyboard->pressed = [this](Key key, KeyEvent& event) { onKeyPressed(key, event); };
    keyboard->released = [this](Key key, KeyEvent& event) { onKeyReleased(key, event); };
    Director::get().input().add(this, keyboard);
}

void BaseLayer::removeKeyboardEventListener()
{
    if (keyboard)
        Director::get().input().remove(keyboard.get());
    keyboard.reset();
}

void BaseNode::initRootNode(const char* file, bool)
{
    m_rootNode = loadRoot(file, this);
    addChild(m_rootNode);
    setContentSize(m_rootNode->getContentSize());
    setAnchorPoint({0.5f, 0.5f});
    handelWithFile(m_rootNode);
}
