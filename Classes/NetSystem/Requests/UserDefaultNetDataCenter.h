#pragma once

#include "Classes/NetSystem/Requests/WPair.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// The small values that the server keeps for the player, as known here. Reading never waits. A
// written value is there only after the server took it.
// NOT_BUILT_YET: the server's side; the player has the values of a new one, and every write fails.
class UserDefaultNetDataCenter {
public:
    using Done = std::function<void(bool success)>;

    static UserDefaultNetDataCenter& getInstance();
    static void destroyInstance();

    // A key that the server doesn't have gives 0, or `otherwise`.
    static engine::Value getDataForKey(const std::string& key,
                                       const engine::Value& otherwise = engine::Value(0));
    static void setDataForKey(const std::string& key, const engine::Value& value, const Done& done,
                              bool spinner = true);
    static void setDataForKey(const std::vector<WPair>& values, const Done& done,
                              const std::string& eventSuffix = "");
    // Here only, for what the server changed by itself.
    static void setDataForKeyLocal(const std::string& key, const engine::Value& value);

private:
    std::map<std::string, engine::Value> mirror;
};
