#include "Classes/Core/DispatchMessageManager.h"

#include "engine/base/Events.h"

using namespace engine;

namespace {

const char *const mainLayer = "EVENT_mainLayer", *const userName = "Event_UserNameChanged",
                  *const playerDress = "Event_refreshPlayerDress";

CustomEvents& events()
{
    return CustomEvents::get();
}

void tell(const char* name)
{
    bool changed = true;
    events().dispatch(name, &changed);
}

void listen(const char* name, Owner* listener, std::function<void()> heard)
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
    Owner* listener, std::function<void(int message)> heard)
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

void DispatchMessageManager::registListenerForMessage_UserNameChanged(Owner* listener,
                                                                      std::function<void()> heard)
{
    listen(userName, listener, std::move(heard));
}

void DispatchMessageManager::dispatchMessage_RefreshPlayerDress()
{
    tell(playerDress);
}

void DispatchMessageManager::registListenerForMessage_RefreshPlayerDress(
    Owner* listener, std::function<void()> heard)
{
    listen(playerDress, listener, std::move(heard));
}

void DispatchMessageManager::removeAllMessageListenersForTarget(Owner* listener)
{
    events().removeOf(listener);
}
