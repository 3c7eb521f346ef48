#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <string>

namespace engine {

// A connection that carries whole texts both ways. Set its functions right after `connect`; they
// run on the main thread, in order, and may let the socket go. `closed` comes exactly once, also
// after `failed`, and nothing after it. A socket that nobody holds any more says nothing.
class WebSocket : public Ref {
public:
    enum class State { connecting, open, closed };
    enum class Problem { timeOut, noConnection, unknown };

    // "ws://" or "wss://", or a bare host and port. With "wss://" the host must prove who it is.
    static WebSocket* connect(const std::string& address) { return make<WebSocket>(address); }
    bool init(const std::string& address);
    ~WebSocket() override;

    std::function<void()> opened, closed;
    std::function<void(const std::string& text)> received;
    std::function<void(Problem problem)> failed;

    State getState() const { return state; }
    // Nothing happens unless it is open.
    void send(const std::string& text);
    // `closed` runs before this returns. What was sent before still leaves.
    void close();

private:
    friend class WebSocketFarEnd;
    void leave();

    int id = 0;
    bool standsIn = false;
    State state = State::connecting;
};

// The far end of a connection in a test. What it does reaches the game in a later turn.
class WebSocketFarEnd {
public:
    void open() const;
    void send(const std::string& text) const;
    void fail(WebSocket::Problem problem) const;
    void close() const;

    int id = 0;
    std::string address = ""; // known while it connects
};

// Takes the network's place in tests; its functions run on the main thread, inside the game's
// calls. One without `connecting` ends that.
struct WebSocketStandIn {
    std::function<void(const WebSocketFarEnd& end)> connecting;
    std::function<void(const WebSocketFarEnd& end, const std::string& text)> received;
    std::function<void(const WebSocketFarEnd& end)> closed;
};
void setWebSocketStandIn(WebSocketStandIn standIn);

// For a shutdown: what was sent leaves, as far as that takes no longer than a second.
void closeWebSockets();

} // namespace engine
