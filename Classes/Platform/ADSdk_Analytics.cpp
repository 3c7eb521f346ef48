// Analytics, as ADSdk reaches it.

#include "Classes/Platform/ADSdk.h"
#include "engine/base/MainThread.h"
#include "engine/host/HostCalls.h"

using engine::host;

void ADSdk::startLevel(const std::string& name)
{
    // The second text is a JNI signature: one String in, nothing back. It has to agree with the
    // values in the braces in number, order and type.
    host().callVoid("startLevel", "(Ljava/lang/String;)V", {name});
}

void ADSdk::failedLevel(const std::string& name)
{
    host().callVoid("failLevel", "(Ljava/lang/String;)V", {name});
}

void ADSdk::finishedLevel(const std::string& name)
{
    host().callVoid("finishLevel", "(Ljava/lang/String;)V", {name});
}

void ADSdk::setLevel(int level)
{
    host().callVoid("setLevel", "(I)V", {level});
}

void ADSdk::sendEvent(const std::string& name)
{
    host().callVoid("countEvent", "(Ljava/lang/String;)V", {name});
}

void ADSdk::sendEvent(const std::string& name, const std::string& key, const std::string& value)
{
    host().callVoid("countEventMap", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
                    {name, key, value});
}

void ADSdk::sendEventMap(const std::string& name, const std::map<std::string, std::string>& values)
{
    // The whole map travels as one java.util.Map, unlike the single pair of sendEvent, which goes
    // as two plain texts.
    host().callVoid("sendEventMap", "(Ljava/lang/String;Ljava/util/Map;)V", {name, values});
}

void ADSdk::eventAnalyisSumParms(const std::string& name, const std::string& json, int value)
{
    // The lambda copies both texts and the value, as the caller's strings may be gone when it
    // runs.
    engine::runOnMainThread([=] {
        host().callVoid("eventAnalyisSumParms", "(Ljava/lang/String;Ljava/lang/String;I)V",
                        {name, json, value});
    });
}

void ADSdk::sendAdjustEvent(const std::string& token)
{
    // An event without a token is dropped here and never reaches the host.
    if (token.empty())
        return;
    host().callVoid("trackEvent", "(Ljava/lang/String;)V", {token});
}
