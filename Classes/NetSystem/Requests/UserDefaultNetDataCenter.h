#pragma once

#include "Classes/NetSystem/Requests/WPair.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

// The small values that the server keeps for the player, as known here. Reading never waits. A
// written value is there only after the server took it. Before the start has fetched them there is
// none: without a server nothing is remembered.
class UserDefaultNetDataCenter {
public:
    using Done = std::function<void(bool success)>;

    static UserDefaultNetDataCenter& getInstance();
    static void destroyInstance();

    static void preGetAllNetUserDefault(const Done& done);
    // What a new player has, and all that is ever fetched.
    static const std::vector<WPair>& getInitialValues();
    // Takes the place of what was there.
    static void setAllLocal(const std::vector<WPair>& values);

    // A key that was not fetched gives 0, or `otherwise`.
    static engine::Value getDataForKey(const std::string& key,
                                       const engine::Value& otherwise = engine::Value(0));
    // A key that was not fetched is not written, and `done` never runs.
    static void setDataForKey(const std::string& key, const engine::Value& value, const Done& done,
                              bool spinner = true);
    // Without values `done` never runs.
    static void setDataForKey(const std::vector<WPair>& values, const Done& done,
                              const std::string& eventSuffix = "");
    // Counts here before the server has answered, for which nobody waits.
    static void setDataForKeyAtOnce(const std::string& key, const engine::Value& value);
    // Here only, for what the server changed by itself.
    static void setDataForKeyLocal(const std::string& key, const engine::Value& value);

    // Asks the server itself.
    static void
    getUserDefault(const std::string& key, const engine::Value& otherwise,
                   const std::function<void(bool success, const engine::Value& value)>& done);

    // Sends what a player of the time before the server has in his preferences, as far as he is
    // further there than his account, whose values were fetched before. Gives what it sent.
    static std::vector<WPair> firstLoginUpload();

private:
    std::map<std::string, engine::Value> mirror;
};
