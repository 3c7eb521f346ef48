#include "Classes/Versus/Link/CrossPlatformCommonUtil.h"

#include "engine/base/MainThread.h"
#include "engine/host/HostCalls.h"

namespace {

const char* const hostClass = "com/tolvik/bremUtils/AppActivityNetVersusDelegate";
const char* const hostObject = "ccjGetActivity";

std::function<void(float)>& listener()
{
    static std::function<void(float)> listener;
    return listener;
}

} // namespace

void CrossPlatformCommonUtil::startPing(const std::string& ip, std::function<void(float)> pinged)
{
    listener() = std::move(pinged);
    // What these numbers mean is the host's own business.
    engine::host().callOn(hostClass, hostObject, "ccjPingWithIp", "(Ljava/lang/String;FFI)V",
                          {ip, 1000.0f, 2000.0f, 99999});
}

void CrossPlatformCommonUtil::stopPing()
{
    listener() = nullptr;
    engine::host().callOn(hostClass, hostObject, "ccjStopPing", "()V");
}

void CrossPlatformCommonUtil::onReceivePing(float milliseconds)
{
    engine::runOnMainThread([milliseconds] {
        if (listener())
            listener()(milliseconds);
    });
}
