/*
 * Joins several commands into one JSON object, sends it as command 800 and splits the reply by the
 * same keys.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_MixedProtocol.h"

using engine::Json;

void SocketSendMsgUtils_MixedProtocol::sendMsg_MixedProtocol(
    const std::string& event, const Texts& questions,
    const std::function<void(bool, const Texts&)>& done)
{
    std::string text;
    // The data goes in as it is, so it has to be valid JSON already. Commands 1 and 2 with empty
    // objects give "1":{},"2":{}.
    for (const auto& [command, data] : questions)
        text += (text.empty() ? "\"" : ",\"") + command + "\":" + data;
    askForText("800", event, "{" + text + "}",
               [questions, done](bool success, const std::string& data) {
                   const auto reply = Json::parse(data);
                   Texts replies;
                   // A command that the server left out gets an empty string. After a failure the
                   // map is empty.
                   if (success && reply)
                       for (const auto& [command, question] : questions)
                           replies[command] = reply->has(command) ? (*reply)[command].write() : "";
                   answer(done, success, replies);
               });
}
