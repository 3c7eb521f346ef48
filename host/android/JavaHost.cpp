#include "host/android/JavaHost.h"

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

#include <algorithm>

using engine::HostValue;

namespace {
// Frees the Java objects of one call, all at once.
class LocalFrame {
public:
    explicit LocalFrame(JNIEnv* env) : env(env), good(env->PushLocalFrame(32) == 0) {}
    ~LocalFrame()
    {
        if (good)
            env->PopLocalFrame(nullptr);
    }
    LocalFrame(const LocalFrame&) = delete;
    LocalFrame& operator=(const LocalFrame&) = delete;

private:
    JNIEnv* const env;

public:
    const bool good;
};

// No other call may be made while an exception is pending.
bool threw(JNIEnv* env, const std::string& where)
{
    const jthrowable exception = env->ExceptionOccurred();
    if (!exception)
        return false;
    env->ExceptionClear();
    const jclass type = env->GetObjectClass(exception);
    const jmethodID toString = env->GetMethodID(type, "toString", "()Ljava/lang/String;");
    const auto text = static_cast<jstring>(env->CallObjectMethod(exception, toString));
    if (env->ExceptionCheck())
        env->ExceptionClear();
    else
        engine::log("%s threw %s", where.c_str(), fromJava(env, text).c_str());
    env->DeleteLocalRef(text);
    env->DeleteLocalRef(type);
    env->DeleteLocalRef(exception);
    return true;
}

jmethodID findMethod(JNIEnv* env, jclass type, bool isStatic, const std::string& name,
                     const std::string& signature)
{
    const jmethodID method = isStatic
                                 ? env->GetStaticMethodID(type, name.c_str(), signature.c_str())
                                 : env->GetMethodID(type, name.c_str(), signature.c_str());
    if (method)
        return method;
    env->ExceptionClear();
    engine::logMissing("host method", name + signature);
    return nullptr;
}

jobject toJava(JNIEnv* env, const engine::HostMap& map)
{
    const jclass type = env->FindClass("java/util/HashMap");
    const jobject result = env->NewObject(type, env->GetMethodID(type, "<init>", "()V"));
    const jmethodID put =
        env->GetMethodID(type, "put", "(Ljava/lang/Object;Ljava/lang/Object;)Ljava/lang/Object;");
    for (const auto& [key, value] : map) {
        const jstring javaKey = toJava(env, key), javaValue = toJava(env, value);
        const jobject replaced = env->CallObjectMethod(result, put, javaKey, javaValue);
        threw(env, "HashMap.put");
        env->DeleteLocalRef(replaced);
        env->DeleteLocalRef(javaKey);
        env->DeleteLocalRef(javaValue);
    }
    return result;
}

jvalue toJava(JNIEnv* env, const HostValue& value)
{
    jvalue result{};
    if (const auto* given = std::get_if<bool>(&value))
        result.z = *given;
    else if (const auto* given = std::get_if<int>(&value))
        result.i = *given;
    else if (const auto* given = std::get_if<float>(&value))
        result.f = *given;
    else if (const auto* given = std::get_if<std::string>(&value))
        result.l = toJava(env, *given);
    else if (const auto* given = std::get_if<engine::HostMap>(&value))
        result.l = toJava(env, *given);
    return result;
}
} // namespace

std::string fromJava(JNIEnv* env, jstring text)
{
    if (!text)
        return "";
    std::u16string characters(static_cast<std::size_t>(env->GetStringLength(text)), u'\0');
    env->GetStringRegion(text, 0, static_cast<jsize>(characters.size()),
                         reinterpret_cast<jchar*>(characters.data()));
    return engine::toUtf8(characters);
}

jstring toJava(JNIEnv* env, const std::string& text)
{
    const std::u16string characters = engine::toUtf16(text);
    return env->NewString(reinterpret_cast<const jchar*>(characters.data()),
                          static_cast<jsize>(characters.size()));
}

JavaHost::JavaHost(JavaVM* vm, const std::string& activityName) : vm(vm)
{
    JNIEnv* env = environment();
    const LocalFrame frame(env);
    const jclass type = env->FindClass(activityName.c_str());
    if (threw(env, "FindClass") || !type)
        return;
    activityClass = static_cast<jclass>(env->NewGlobalRef(type));
    const jclass typeOfType = env->GetObjectClass(type);
    const jmethodID getLoader =
        env->GetMethodID(typeOfType, "getClassLoader", "()Ljava/lang/ClassLoader;");
    const jobject loader = env->CallObjectMethod(type, getLoader);
    if (threw(env, "getClassLoader") || !loader)
        return;
    classLoader = env->NewGlobalRef(loader);
    loadClass = env->GetMethodID(env->FindClass("java/lang/ClassLoader"), "loadClass",
                                 "(Ljava/lang/String;)Ljava/lang/Class;");
}

JNIEnv* JavaHost::environment() const
{
    void* env = nullptr;
    if (vm->GetEnv(&env, JNI_VERSION_1_6) == JNI_OK)
        return static_cast<JNIEnv*>(env);

    struct Attached {
        JavaVM* vm = nullptr;
        ~Attached()
        {
            if (vm)
                vm->DetachCurrentThread();
        }
    };
    thread_local Attached attached;
#ifdef __ANDROID__
    const jint result = vm->AttachCurrentThread(reinterpret_cast<JNIEnv**>(&env), nullptr);
#else
    const jint result = vm->AttachCurrentThread(&env, nullptr);
#endif
    if (result != JNI_OK)
        return nullptr;
    attached.vm = vm;
    return static_cast<JNIEnv*>(env);
}

jclass JavaHost::findClass(JNIEnv* env, const std::string& className) const
{
    if (className.empty())
        return activityClass;
    if (!loadClass)
        return nullptr;
    std::string dotted = className;
    std::replace(dotted.begin(), dotted.end(), '/', '.');
    const jobject found = env->CallObjectMethod(classLoader, loadClass, toJava(env, dotted));
    return threw(env, "loadClass") ? nullptr : static_cast<jclass>(found);
}

HostValue JavaHost::call(const std::string& className, const std::string& getter,
                         const std::string& name, const std::string& signature,
                         const engine::HostArguments& arguments)
{
    JNIEnv* env = environment();
    if (!env)
        return {};
    const LocalFrame frame(env);
    if (!frame.good) {
        env->ExceptionClear();
        return {};
    }
    const jclass type = findClass(env, className);
    if (!type)
        return {};

    // The object may be another one than at the last call.
    jobject object = nullptr;
    const bool isStatic = !className.empty() && getter.empty();
    if (!isStatic) {
        const std::string getterName = className.empty() ? "getObj" : getter;
        const jmethodID getObject = findMethod(env, type, true, getterName, "()Ljava/lang/Object;");
        if (!getObject)
            return {};
        object = env->CallStaticObjectMethod(type, getObject);
        if (threw(env, getterName) || !object)
            return {};
    }
    const jmethodID method = findMethod(env, type, isStatic, name, signature);
    if (!method)
        return {};

    std::vector<jvalue> values;
    for (const HostValue& argument : arguments)
        values.push_back(toJava(env, argument));
    if (threw(env, name))
        return {};

    HostValue result;
    jobject text = nullptr;
    switch (signature[signature.rfind(')') + 1]) {
    case 'V':
        isStatic ? env->CallStaticVoidMethodA(type, method, values.data())
                 : env->CallVoidMethodA(object, method, values.data());
        break;
    case 'Z':
        result = (isStatic ? env->CallStaticBooleanMethodA(type, method, values.data())
                           : env->CallBooleanMethodA(object, method, values.data())) != JNI_FALSE;
        break;
    case 'I':
        result = static_cast<int>(isStatic ? env->CallStaticIntMethodA(type, method, values.data())
                                           : env->CallIntMethodA(object, method, values.data()));
        break;
    default:
        text = isStatic ? env->CallStaticObjectMethodA(type, method, values.data())
                        : env->CallObjectMethodA(object, method, values.data());
    }
    if (threw(env, name))
        return {};
    return text ? HostValue(fromJava(env, static_cast<jstring>(text))) : result;
}
