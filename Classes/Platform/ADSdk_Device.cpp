// The device, its settings and the switches that the host reads from afar, as ADSdk reaches them.

#include "Classes/Platform/ADSdk.h"
#include "engine/host/HostCalls.h"

using engine::host;

std::string ADSdk::getCountryCode()
{
    return host().callText("getCountryCode", "()Ljava/lang/String;");
}

std::string ADSdk::getAndroidPackageName()
{
    return host().callText("getAndroidPackageName", "()Ljava/lang/String;");
}

std::string ADSdk::getImei()
{
    // The host's method is found by this exact text, so the odd spelling has to stay as it is.
    return host().callText("getUniquePsuedoID", "()Ljava/lang/String;");
}

std::string ADSdk::getAndroidId()
{
    return host().callText("getAndroidId", "()Ljava/lang/String;");
}

// Given an id alone, this method of the host cancels the notification.
void ADSdk::removeLocalNotification(int id)
{
    // The signature with a single int is what selects the cancelling form, so it must not be
    // widened to match the method's name.
    host().callVoid("addLocalNotification", "(I)V", {id});
}

bool ADSdk::isPushOpen()
{
    return host().callBool("isPushOpen", "()Z");
}

void ADSdk::openPush()
{
    host().callVoid("openPush", "()V");
}

bool ADSdk::isNetworkConnected()
{
    // A host without this method gives false as well, so false does not prove that the device is
    // offline.
    return host().callBool("isNetworkConnected", "()Z");
}

bool ADSdk::hasNetworkPermission()
{
    return host().callBool("hasNetworkPermission", "()Z");
}

void ADSdk::openNetworkSetting()
{
    host().callVoid("openNetworkSetting", "()V");
}

bool ADSdk::isAgreePrivacyPolicy()
{
    // Nothing is remembered on this side: each call asks the host, and setAgreePrivacyPolicy only
    // tells it. A host that lacks the method counts as not agreed.
    return host().callBool("isAgreePrivacyPolicy", "()Z");
}

void ADSdk::setAgreePrivacyPolicy()
{
    host().callVoid("setAgreePrivacyPolicy", "()V");
}

void ADSdk::showUserProtocolDetail()
{
    host().callVoid("showUserProtocolDetail", "()V");
}

void ADSdk::showPrivacyPolicyDetail()
{
    host().callVoid("showPrivacyPolicyDetail", "()V");
}

bool ADSdk::isLotteryEnalbe()
{
    return host().callBool("isLotteryEnalbe", "()Z");
}

bool ADSdk::getSwitchCn(const std::string& key)
{
    return host().callBool("getSwitchCn", "(Ljava/lang/String;)Z", {key});
}

int ADSdk::getOnlinePara(const std::string& key)
{
    // 0 can be the switch's value or the sign of a host without the method; callers cannot tell
    // the two apart.
    return host().callInt("getOnlinePara", "(Ljava/lang/String;)I", {key});
}

std::string ADSdk::getOnlineData(const std::string& key)
{
    return host().callText("getOnlineData", "(Ljava/lang/String;)Ljava/lang/String;", {key});
}

int ADSdk::getRateState()
{
    return host().callInt("getRateState", "()I");
}
