/*
 * Sends the version of the local database and passes on what the server has for it, adding the
 * server's code to the usual outcome.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_GetDbFile.h"

namespace NetModelSpace {
struct GetDbFile_c2s {
    int localDBVersion;
    MODEL_FIELDS(localDBVersion)
};
} // namespace NetModelSpace

using namespace NetModelSpace;

void SocketSendMsgUtils_GetDbFile::sendMsg_GetDbFile(
    const std::string& event, int localVersion,
    const std::function<void(bool success, const GetDbFile_s2c& reply, int code)>& done)
{
    ask<GetDbFile_s2c>("1201", event, GetDbFile_c2s{localVersion},
                       [done](bool success, const auto& reply) {
                           // getCode() belongs to this request only while `done` runs. A failure
                           // may still carry 0, if the reply was empty or unreadable.
                           answer(done, success, reply, success ? 0 : getCode());
                       });
}
