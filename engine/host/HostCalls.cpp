#include "engine/host/HostCalls.h"

#include "engine/base/Log.h"

#include <thread>

namespace engine {

namespace {
template <class T> T resultOf(HostValue value)
{
    T* result = std::get_if<T>(&value);
    return result ? std::move(*result) : T();
}

std::unique_ptr<Host>& current()
{
    // Never destroyed: detached threads call until the process is gone.
    static auto* host = new std::unique_ptr<Host>(std::make_unique<StandInHost>());
    return *host;
}
} // namespace

void Host::callVoid(const std::string& name, const std::string& signature,
                    const HostArguments& arguments)
{
    call("", "", name, signature, arguments);
}
bool Host::callBool(const std::string& name, const std::string& signature,
                    const HostArguments& arguments)
{
    return resultOf<bool>(call("", "", name, signature, arguments));
}
int Host::callInt(const std::string& name, const std::string& signature,
                  const HostArguments& arguments)
{
    return resultOf<int>(call("", "", name, signature, arguments));
}
std::string Host::callText(const std::string& name, const std::string& signature,
                           const HostArguments& arguments)
{
    return resultOf<std::string>(call("", "", name, signature, arguments));
}
void Host::callStatic(const std::string& className, const std::string& name,
                      const std::string& signature, const HostArguments& arguments)
{
    call(className, "", name, signature, arguments);
}
void Host::callOn(const std::string& className, const std::string& getter, const std::string& name,
                  const std::string& signature, const HostArguments& arguments)
{
    call(className, getter, name, signature, arguments);
}

Host& host()
{
    return *current();
}
void setHost(std::unique_ptr<Host> host)
{
    current() = host ? std::move(host) : std::make_unique<StandInHost>();
}

void StandInHost::answer(const std::string& name, HostValue value, const std::string& signature)
{
    answer(
        name, [value = std::move(value)](const HostArguments&) { return value; }, signature);
}

void StandInHost::answer(const std::string& name,
                         std::function<HostValue(const HostArguments&)> method,
                         const std::string& signature)
{
    std::lock_guard lock(mutex);
    methods[name + signature] = std::move(method);
}

std::vector<StandInHost::Call> StandInHost::calls(const std::string& name) const
{
    std::lock_guard lock(mutex);
    std::vector<Call> result;
    for (const Call& call : made)
        if (name.empty() || call.name == name)
            result.push_back(call);
    return result;
}

void StandInHost::forgetCalls()
{
    std::lock_guard lock(mutex);
    made.clear();
}

void StandInHost::fire(const std::function<void()>& callback)
{
    std::thread(callback).join();
}

HostValue StandInHost::call(const std::string& className, const std::string& /*getter*/,
                            const std::string& name, const std::string& signature,
                            const HostArguments& arguments)
{
    std::function<HostValue(const HostArguments&)> method;
    {
        std::lock_guard lock(mutex);
        // "hasVideoWithPage" is asked at every redraw: only the newest calls are of interest.
        if (made.size() >= 10000)
            made.erase(made.begin(), made.begin() + 5000);
        made.push_back({className, name, signature, arguments});
        auto found = methods.find(name + signature);
        if (found == methods.end())
            found = methods.find(name);
        if (found != methods.end())
            method = found->second;
    }
    if (method)
        return method(arguments);
    logMissing("host method", name + signature);
    return {};
}

} // namespace engine
