#pragma once

#include "Classes/NetSystem/Connection/Message.h"

#include <cstdint>
#include <string>

// The distance from the device's clock to the server's, as of the last start or return to the game.
class NetTimeSys {
public:
    static void onEnterGameGetTime();
    static std::int64_t getRealTime();

    static void askForTime(const std::string& event, OnReply answered,
                           SendOptions options = {.spinner = false,
                                                  .style = SendOptions::whenever,
                                                  .withMessageId = false});
};
