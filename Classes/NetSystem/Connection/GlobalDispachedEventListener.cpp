#include "Classes/NetSystem/Connection/GlobalDispachedEventListener.h"

#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_errorCode.h"
#include "engine/base/Events.h"

void GlobalDispachedEventListener::listen()
{
    const auto on = [](const char* name, void (*gone)()) {
        auto& events = engine::CustomEvents::get();
        events.removeNamed(name);
        events.add(name, [gone](const engine::CustomEvent&) { gone(); });
    };
    on("CE_PUCL_NetExceptionHandler_common",
       NetExceptionHandler_common::resetWhenPopUpConfirmLayerDealloc);
    on("CE_PUCL_NetExceptionHandler_errorCode",
       NetExceptionHandler_errorCode::resetWhenPopUpConfirmLayerDealloc);
}
