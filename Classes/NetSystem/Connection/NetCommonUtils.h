#pragma once

#include "Classes/NetSystem/Requests/WPair.h"

#include <string>
#include <vector>

class NetCommonUtils {
public:
    // Whether the game may use the network. Without one, a notice on the running scene offers the
    // phone's settings.
    static bool checkNetworkSettings(int z);

    // Small values as the server's store takes them: an object in the order of the list, in which a
    // name may stand twice.
    static std::string getClientToServerDataString(const std::vector<WPair>& values);
    // The same names with the values of a reply, 0 or "" for one that it lacks. Nothing when the
    // reply is no object.
    static std::vector<WPair>
    getResultVectorFromJsonWithOriginalVector(const std::string& json,
                                              const std::vector<WPair>& asked);
};
