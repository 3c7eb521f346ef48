// What Java calls by name: the loading of the library, and the reports of the host's activity.

#include "Classes/Start/HostCallbacks.h"
#include "Classes/Versus/Link/CrossPlatformCommonUtil.h"
#include "host/android/JavaHost.h"

#include <memory>

#define REPORT(NAME)                                                                               \
    extern "C" JNIEXPORT void JNICALL Java_com_tolvik_bremUtils_TolvikActivity_##NAME

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*)
{
    engine::setHost(std::make_unique<JavaHost>(vm, "com/tolvik/bremUtils/TolvikActivity"));
    return JNI_VERSION_1_6;
}

REPORT(onNetStateChanged)(JNIEnv* env, jobject, jstring state)
{
    hostCallbacks::onNetStateChanged(fromJava(env, state));
}
REPORT(WatchedVedio)(JNIEnv*, jobject)
{
    hostCallbacks::WatchedVedio();
}
REPORT(QueryRestoreFinished)(JNIEnv*, jobject)
{
    hostCallbacks::QueryRestoreFinished();
}
REPORT(RequestSendStuffOfLastPurchaseFinished)(JNIEnv*, jobject)
{
    hostCallbacks::RequestSendStuffOfLastPurchaseFinished();
}
REPORT(SendStuff)(JNIEnv* env, jobject, jstring storeProductId, jboolean restored)
{
    hostCallbacks::SendStuff(fromJava(env, storeProductId), restored != JNI_FALSE);
}
REPORT(AdShowed)(JNIEnv*, jobject)
{
    hostCallbacks::AdShowed();
}
REPORT(AdClosed)(JNIEnv*, jobject)
{
    hostCallbacks::AdClosed();
}
REPORT(shareResult)(JNIEnv*, jobject, jboolean success)
{
    hostCallbacks::shareResult(success != JNI_FALSE);
}
REPORT(RedemptionCodeResult)(JNIEnv* env, jobject, jboolean success, jstring storeProductId)
{
    hostCallbacks::RedemptionCodeResult(success != JNI_FALSE, fromJava(env, storeProductId));
}
REPORT(getTaskReward)(JNIEnv* env, jobject, jstring kind, jint amount)
{
    hostCallbacks::getTaskReward(fromJava(env, kind), amount);
}
REPORT(getLoginResult)(JNIEnv* env, jobject, jstring result)
{
    hostCallbacks::getLoginResult(fromJava(env, result));
}
REPORT(uploadThirdPartyUserName)(JNIEnv* env, jobject, jstring name)
{
    hostCallbacks::uploadThirdPartyUserName(fromJava(env, name));
}

// Reports of a match between two phones
#define VERSUS_REPORT(RESULT, NAME)                                                                \
    extern "C" JNIEXPORT RESULT JNICALL                                                            \
        Java_com_tolvik_bremUtils_AppActivityNetVersusDelegate_##NAME

VERSUS_REPORT(void, jccUpdatePing)(JNIEnv*, jobject, jfloat milliseconds)
{
    CrossPlatformCommonUtil::onReceivePing(milliseconds);
}
VERSUS_REPORT(jboolean, jccIsDebugMode)(JNIEnv*, jobject)
{
    return JNI_FALSE;
}

// The host makes these, too, and the game has no use for them.
VERSUS_REPORT(void, jccStartGetIpInfo)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccOnP2pAdressGetted)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccOnP2pGroupOwnerInfoAvailable)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccP2pConnectCallback)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccDiscoverPeersFailed)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccOnP2pPeersAvailable)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccRefreshSelfP2pDevice)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccP2pCoarseLocationDenied)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccP2pChannelLostPermanently)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccP2pPopEnableWifiTips)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccWifiP2pEnableStateChanged)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccP2pResetData)(JNIEnv*, jobject) {}
VERSUS_REPORT(void, jccBonjourRoomGetOneByOne)(JNIEnv*, jobject) {}
