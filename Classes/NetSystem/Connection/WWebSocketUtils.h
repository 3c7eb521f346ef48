#pragma once

#include "Classes/NetSystem/Connection/Message.h"

#include <functional>
#include <string>

// The game's one connection to its server. Requests leave in the order in which they are made; the
// next one with an id waits until the one before it was answered. Without an answer a request is
// sent again, over a new connection if need be, and the server sees by the id that it did it
// already. Where there is no server every request fails at once. Main thread only.
class WWebSocketUtils {
public:
    // `done` runs once, unless the account ends first.
    static void connectWithIpAndPort(const std::string& address,
                                     std::function<void(bool open)> done);
    // From now on the account's next message has the id after this one.
    static void initMsgIdWhenLoginSucceed(int id);
    // For another account, and for a game without a server: whoever waits for an answer is
    // forgotten, not called.
    static void cleanSomeDataWhenRelogin();

    // `data` is any JSON. Features use SocketSendMsgUtils_abstract::ask instead.
    static void sendMessageWithCallback(const NetModelSpace::Header& header,
                                        const std::string& data, OnReply answered,
                                        SendOptions options);
    // What `ask` asks for leaves in one message, and succeeds or fails as a whole. `done` hears
    // which; it may run inside the call, when there was nothing to send.
    static void sendTogether(const std::string& batch, const std::function<void()>& ask,
                             std::function<void(bool success)> done, SendOptions options = {});
    static void startCollect(const std::string& batch);
    static void endCollect(std::function<void(bool success)> done, SendOptions options = {});
    // Whether such a batch has no answer yet. Its screen may have been closed and opened again.
    static bool isWaitingFor(const std::string& batch);
    // Whether something that was sent with a spinner has no answer yet.
    static bool isPlayerWaiting();
    // False while the answer to something without a spinner is given.
    static bool isAnswerAwaited();

    // Once a second.
    static void updateByOutSide(float seconds);
    // What has no answer leaves again: for a connection that stands again.
    static void sendAgain();
    // "" before the first one
    static std::string getLastMsgWithIdSended();
};
