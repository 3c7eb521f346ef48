#include "Classes/NetSystem/Connection/GlobalDispachedEventListener.h"

#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "engine/scene/Director.h"

GlobalDispachedEventListener& GlobalDispachedEventListener::getInstance()
{
    static GlobalDispachedEventListener listener;
    auto& events = engine::Director::get().events();
    if (listener.common)
        events.remove(listener.common);
    listener.common =
        events.add("CE_PUCL_NetExceptionHandler_common", [](const engine::CustomEvent&) {
            NetExceptionHandler_common::resetWhenPopUpConfirmLayerDealloc();
        });
    return listener;
}
