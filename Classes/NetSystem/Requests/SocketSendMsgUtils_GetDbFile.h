#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <vector>

namespace NetModelSpace {

// Newer design tables: a database file, statements, or both.
struct GetDbFile_s2c {
    std::string bufferStr; // compressed, as Base64
    int latestDBVersion = 0, uncompressSize = 0;
    std::vector<std::string> sql3CmdArray;
    MODEL_FIELDS(bufferStr, latestDBVersion, uncompressSize, sql3CmdArray)
};

} // namespace NetModelSpace

class SocketSendMsgUtils_GetDbFile : public SocketSendMsgUtils_abstract {
public:
    static void sendMsg_GetDbFile(
        const std::string& event, int localVersion,
        const std::function<void(bool success, const NetModelSpace::GetDbFile_s2c& reply,
                                 int code)>& done);
};
