#pragma once

#include <functional>
#include <string>

// A pop-up that reports its own end, so that its owner may show the next one.
class PopUpConfirmDeallocCallbackProtocol {
public:
    virtual ~PopUpConfirmDeallocCallbackProtocol() = default;
    // A custom event of this name is sent when the pop-up is freed.
    virtual void setDeallocDiapatchEventName(const std::string& name) = 0;
    virtual void setButtonClickCallBackFunc(std::function<void(int tag)> clicked) = 0;
};

// Makes sure that the network hears such events, and gives the name back.
std::string listenedDeallocEvent(const std::string& name);
// Sends the event, if it has a name.
void tellDealloc(const std::string& name);
