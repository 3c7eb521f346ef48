#pragma once

class NetCommonUtils {
public:
    // Whether the game may use the network. Without one, a notice on the running scene offers the
    // phone's settings.
    static bool checkNetworkSettings(int z);
};
