#include "host/android/JavaHost.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Versus/Link/CrossPlatformCommonUtil.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <thread>

extern "C" {
// The virtual machine uses this signal itself, and frees nothing at its end.
JNIEXPORT const char* __asan_default_options()
{
    return "handle_segv=0:detect_leaks=0";
}

// The name under which Java finds a library that is part of the program.
JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*);
JNIEXPORT jint JNICALL JNI_OnLoad_game(JavaVM* vm, void* reserved)
{
    JNI_OnLoad(vm, reserved);
    return JNI_VERSION_1_8;
}
}

using engine::host;

namespace {
const char* const activityName = "com/tolvik/bremUtils/TolvikActivity";
const std::string shuttle = "\U0001F3F8";

struct JavaHostTest : testing::Test {
    static inline JNIEnv* env = nullptr;

    static void SetUpTestSuite()
    {
        std::string classPath = "-Djava.class.path=" CLASS_FOLDER, check = "-Xcheck:jni";
        JavaVMOption options[] = {{classPath.data(), nullptr}, {check.data(), nullptr}};
        JavaVMInitArgs arguments{JNI_VERSION_1_8, 2, options, JNI_FALSE};
        JavaVM* vm;
        ASSERT_EQ(JNI_CreateJavaVM(&vm, reinterpret_cast<void**>(&env), &arguments), JNI_OK);
        const jclass type = env->FindClass(activityName);
        ASSERT_TRUE(type);
        env->CallStaticVoidMethod(type,
                                  env->GetStaticMethodID(type, "load", "(Ljava/lang/String;)V"),
                                  env->NewStringUTF("game"));
        ASSERT_FALSE(env->ExceptionCheck()) << (env->ExceptionDescribe(), "");
    }

    std::string heard()
    {
        const jclass type = env->FindClass(activityName);
        const jmethodID method = env->GetStaticMethodID(type, "heard", "()Ljava/lang/String;");
        const jobject text = env->CallStaticObjectMethod(type, method);
        EXPECT_FALSE(env->ExceptionCheck());
        return fromJava(env, static_cast<jstring>(text));
    }
};
} // namespace

TEST_F(JavaHostTest, PassesTextsOfAnyCharacter)
{
    EXPECT_EQ(ADSdk::getInstance().getPrice(shuttle), "$" + shuttle + "1");
    EXPECT_EQ(ADSdk::getInstance().getPrice("a\xFF"), "$a\uFFFD2");
    EXPECT_EQ(ADSdk::getInstance().getPrice(""), "$0");
    EXPECT_EQ(ADSdk::getInstance().getAndroidId(), "") << "a null text";
    EXPECT_EQ(ADSdk::getInstance().getOnlinePara("four"), -4);
}

TEST_F(JavaHostTest, PassesEveryKindOfArgument)
{
    EXPECT_TRUE(host().callBool("showPauseAd", "(ZLjava/lang/String;FFFF)Z",
                                {true, "p", 0.5f, 1.f, 2.f, 0.25f}));
    EXPECT_EQ(heard(), "truep0.51.02.00.25");
    ADSdk::getInstance().sendEventMap("name", {{"b", "2"}, {"a", shuttle}});
    EXPECT_EQ(heard(), "name{a=" + shuttle + ", b=2}");
    host().callStatic(activityName, "setSharedPreferencesFileName", "(Ljava/lang/String;)V",
                      {"v1"});
    EXPECT_EQ(heard(), "v1");
    host().callStatic("no/such/Class", "method", "()V");
}

TEST_F(JavaHostTest, AMissingOrThrowingMethodGivesNothing)
{
    std::string log;
    engine::setLogSink([&](const std::string& line) { log += line + "\n"; });
    for (int i = 0; i < 40; ++i) {
        EXPECT_FALSE(ADSdk::getInstance().getSwitchCn("share"));
        EXPECT_FALSE(ADSdk::getInstance().isNetworkConnected());
    }
    engine::setLogSink({});
    EXPECT_NE(log.find("missing host method: getSwitchCn"), std::string::npos);
    EXPECT_NE(log.find("isNetworkConnected threw java.lang.IllegalStateException: no network"),
              std::string::npos);
    EXPECT_EQ(ADSdk::getInstance().getPrice("1"), "$11") << "the next call works";
}

TEST_F(JavaHostTest, ServesThreadsThatJavaDoesNotKnow)
{
    std::string price;
    std::thread([&] {
        price = host().callText("getPrice", "(Ljava/lang/String;)Ljava/lang/String;", {"1"});
        host().callStatic(activityName, "setSharedPreferencesFileName", "(Ljava/lang/String;)V",
                          {"from a thread"});
    }).join();
    EXPECT_EQ(price, "$11");
    EXPECT_EQ(heard(), "from a thread");
}

TEST_F(JavaHostTest, ReportsFromAJavaThreadArriveInOrder)
{
    std::string got;
    auto& sdk = ADSdk::getInstance();
    sdk.m_loginCallBack = [&](bool success, SocialAccountUserInfo account) {
        got += success ? ", in as " + account.name : "out after " + sdk.m_thirdPartyUserName;
    };
    sdk.playVideoWithCallBack([&] { got += "watched, "; }, "gift");
    EXPECT_EQ(got, "");
    engine::mainThread().runWaiting();
    EXPECT_EQ(got, "watched, out after gift" + shuttle + ", in as gift");
    ADSdk::m_loginCallBack = nullptr;
}

TEST_F(JavaHostTest, PingsComeBackToTheMainThread)
{
    float ping = 0;
    CrossPlatformCommonUtil::startPing("10.0.0.5", [&](float value) { ping = value; });
    EXPECT_EQ(ping, 0);
    engine::mainThread().runWaiting();
    EXPECT_EQ(ping, 8);
    CrossPlatformCommonUtil::stopPing();
}

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    TemporaryFolder folder;
    engine::files().setWritableFolder(folder.path);
    const int result = RUN_ALL_TESTS();
    ADSdk::destroyInstance();
    engine::closePreferences();
    return result;
}
