#pragma once

#include <functional>
#include <string>

// Which button closed a question. The back key counts as the close button.
enum class EN_POP_UP_LAYER_BUTTON_TAG { closed, yes, no };
// Makes them PopUpLayer::yes and the like. GCC 12 fails on "using enum" here.
struct PopUpButtonTags {
    using Tag = EN_POP_UP_LAYER_BUTTON_TAG;
    static constexpr Tag closed = Tag::closed, yes = Tag::yes, no = Tag::no;
};

// A pop-up that reports its own end, so that its owner may show the next one.
class PopUpConfirmDeallocCallbackProtocol {
public:
    virtual ~PopUpConfirmDeallocCallbackProtocol() = default;
    // A custom event of this name is sent when the pop-up is freed.
    virtual void setDeallocDiapatchEventName(const std::string& name) = 0;
    virtual void
    setButtonClickCallBackFunc(std::function<void(EN_POP_UP_LAYER_BUTTON_TAG)> clicked) = 0;
};

// Makes sure that the network hears such events, and gives the name back.
std::string listenedDeallocEvent(const std::string& name);
// Sends the event, if it has a name.
void tellDealloc(const std::string& name);
