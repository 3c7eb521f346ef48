#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include "engine/base/Log.h"

// NOT_BUILT_YET: the connection to the game's server; every request fails.
void SocketSendMsgUtils_abstract::askForText(const std::string&, const std::string&,
                                             const std::string&,
                                             std::function<void(bool, const std::string&)> done,
                                             SendOptions)
{
    answer(done, false, "");
}

void SocketSendMsgUtils_abstract::refuse(const std::string& data, const engine::ModelError& error)
{
    engine::log("A reply is not as expected: %s in %.200s", error.what(), data.c_str());
}
