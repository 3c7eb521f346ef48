// What Java calls by name: the loading of the library, and the reports of the host's activity.

#include "Classes/Start/HostCallbacks.h"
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
