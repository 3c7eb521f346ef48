#include "Classes/Core/DispatchMessageManager.h"

#include "engine/scene/Director.h"

using namespace engine;

namespace {

const char *const mainLayer = "EVENT_mainLayer", *const userName = "Event_UserNameChanged",
                  *const playerDress = "Event_refreshPlayerDress";

CustomEvents& events()
{
    return Director::get().events();
}

void tell(const char* name)
{
    bool changed = true;
    events().dispatch(name, &changed);
}

void listen(const char* name, Node* listener, std::function<void()> heard)
{
    events().add(
        name, [heard = std::move(heard)](const CustomEvent&) { heard(); }, listener);
}

} // namespace

void DispatchMessageManager::dispatchMessage_MainLayer(int message)
{
    events().dispatch(mainLayer, &message);
}

void DispatchMessageManager::registListenerForMessage_MainLayer(
    Node* listener, std::function<void(int message)> heard)
{
    events().add(
        mainLayer,
        [heard = std::move(heard)](const CustomEvent& event) {
            if (event.data)
                heard(*static_cast<int*>(event.data));
        },
        listener);
}

void DispatchMessageManager::dispatchMessage_UserNameChanged()
{
    tell(userName);
}

void DispatchMessageManager::registListenerForMessage_UserNameChanged(Node* listener,
                                                                      std::function<void()> heard)
{
    listen(userName, listener, std::move(heard));
}

void DispatchMessageManager::dispatchMessage_RefreshPlayerDress()
{
    tell(playerDress);
}

void DispatchMessageManager::registListenerForMessage_RefreshPlayerDress(
    Node* listener, std::function<void()> heard)
{
    listen(playerDress, listener, std::move(heard));
}

void DispatchMessageManager::removeAllMessageListenersForTarget(Node* listener)
{
    events().removeOf(listener);
}
