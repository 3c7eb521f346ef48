#pragma once

#include <functional>

// Brings newer design tables from the server.
// NOT_BUILT_YET: the question for them; there are none.
class UpgradeDataFromServer {
public:
    static void checkForUpdate(const std::function<void(bool success)>& done) { done(true); }
};
