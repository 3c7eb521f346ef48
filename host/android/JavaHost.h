#pragma once

#include "engine/host/HostCalls.h"

#include <jni.h>
#include <string>

// The Java activity that the game runs in. Threads that Java doesn't know are attached at their
// first call, and detached when they end. An exception of a method is logged and counts as no
// answer.
class JavaHost : public engine::Host {
public:
    // On a thread that Java made, with its class loader at hand: where the library is loaded.
    JavaHost(JavaVM* vm, const std::string& activityClass);

protected:
    engine::HostValue call(const std::string& className, const std::string& getter,
                           const std::string& name, const std::string& signature,
                           const engine::HostArguments& arguments) override;

private:
    JNIEnv* environment() const;
    jclass findClass(JNIEnv* env, const std::string& className) const;

    JavaVM* const vm;
    // Kept for as long as the process runs, as the library can't be unloaded.
    jclass activityClass = nullptr;
    // Native threads see only the system's classes; the activity's loader finds the game's.
    jobject classLoader = nullptr;
    jmethodID loadClass = nullptr;
};

std::string fromJava(JNIEnv* env, jstring text);
jstring toJava(JNIEnv* env, const std::string& text);
