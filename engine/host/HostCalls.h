#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <variant>
#include <vector>

namespace engine {

using HostMap = std::map<std::string, std::string>;

// An argument or a result of a host method; nothing for a method without a result.
using HostValue = std::variant<std::monostate, bool, int, float, std::string, HostMap>;
using HostArguments = std::vector<HostValue>;

// The program around the game: on a phone a Java activity, elsewhere a stand-in. Its methods are
// named by their Java name and signature. A host without the method is normal: the call then does
// nothing and gives false, 0 or "". Any thread may call.
class Host {
public:
    virtual ~Host() = default;

    void callVoid(const std::string& name, const std::string& signature, const HostArguments& = {});
    bool callBool(const std::string& name, const std::string& signature, const HostArguments& = {});
    int callInt(const std::string& name, const std::string& signature, const HostArguments& = {});
    std::string callText(const std::string& name, const std::string& signature,
                         const HostArguments& = {});

    // A static method of some other class of the host, "org/some/Class".
    void callStatic(const std::string& className, const std::string& name,
                    const std::string& signature, const HostArguments& = {});
    // A method of an object that some other class gives out by its static method `getter`.
    void callOn(const std::string& className, const std::string& getter, const std::string& name,
                const std::string& signature, const HostArguments& = {});

protected:
    // Without a class name it means the activity object, without a getter a static method.
    virtual HostValue call(const std::string& className, const std::string& getter,
                           const std::string& name, const std::string& signature,
                           const HostArguments& arguments) = 0;
};

// Until one is set, a stand-in without answers. Set it before other threads call.
Host& host();
void setHost(std::unique_ptr<Host> host);

// A host for desktops and tests, whose methods are functions or fixed answers.
class StandInHost : public Host {
public:
    struct Call {
        std::string className, name, signature;
        HostArguments arguments;
    };

    // An empty signature answers every method of that name.
    void answer(const std::string& name, HostValue value, const std::string& signature = "");
    void answer(const std::string& name, std::function<HostValue(const HostArguments&)> method,
                const std::string& signature = "");

    // The calls made so far, oldest first; of one method, or of all.
    std::vector<Call> calls(const std::string& name = "") const;
    void forgetCalls();

    // Runs a callback of the game as the host does, on a thread of its own, and waits for it.
    static void fire(const std::function<void()>& callback);

protected:
    HostValue call(const std::string& className, const std::string& getter, const std::string& name,
                   const std::string& signature, const HostArguments& arguments) override;

private:
    mutable std::mutex mutex;
    std::map<std::string, std::function<HostValue(const HostArguments&)>> methods;
    std::vector<Call> made;
};

} // namespace engine
