/*
 * Declares one static request without state, whose `done` gets false and a default AIData when the
 * reply fails or is unusable.
 */
#pragma once

#include "Classes/Match/Simulation/AIDataModels.h"

#include <functional>
#include <string>

// Asks the server for a computer opponent.
class SocketSendMsgUtils_GetAIData {
public:
    using Received = std::function<void(bool success, const NetModelSpace::AIData& data)>;

    static void sendMsg_getAIData(const std::string& event, int behaviour, int property, int dress,
                                  const Received& done);
};
