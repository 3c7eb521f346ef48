#pragma once

#include <functional>
#include <string>

namespace NetModelSpace {
struct GetDbFile_s2c;
}

// Brings newer design tables from the server, which stay until it has newer ones again. What the
// player has is never touched, and what is not sound changes nothing.
class UpgradeDataFromServer {
public:
    // `done` hears true whatever comes of it: the game goes on with the tables it has.
    static void checkForUpdate(const std::function<void(bool success)>& done);

    static int getUpdatedDBVersion();
    static void setUpdatedDBVersion(int version);
    // For a save that begins with the package's tables.
    static void forgetUpdatedDBVersion();

    // Takes the reply's tables over into the open save; "" or what was wrong. On any thread.
    static std::string startDBhandle(const NetModelSpace::GetDbFile_s2c& reply);
};
