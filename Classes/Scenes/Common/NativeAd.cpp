// The native ad's place on the screen, which the account can't see.
#include "Classes/Platform/ADSdk.h"
#include "engine/host/HostCalls.h"
#include "engine/scene/Director.h"

bool ADSdk::showNativeWithInterstitial(bool flag, const std::string& page, int x, int y,
                                       float width, float height)
{
    if (m_noAd)
        return false;
    const engine::Size window = engine::Director::get().getWindowSize();
    return engine::host().callBool("showPauseAd", "(ZLjava/lang/String;FFFF)Z",
                                   {flag, page, float(x) / window.width, float(y) / window.height,
                                    width < 1 ? width : width / window.width,
                                    height < 1 ? height : height / window.height});
}
