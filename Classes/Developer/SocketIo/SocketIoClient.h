#pragma once

#include "engine/net/WebSocket.h"

#include <functional>
#include <map>
#include <string>

// A Socket.IO connection (its protocol 5, over a web socket from the start): named events, each
// with a text or JSON. Set its functions right after `connect`; they run on the main thread.
class SocketIoClient : public engine::Ref {
public:
    using Event = std::function<void(const std::string& data)>;

    // A host and port, after "ws://"
    static SocketIoClient* connect(const std::string& url)
    {
        return engine::make<SocketIoClient>(url);
    }
    bool init(const std::string& url);

    std::function<void()> connected, closed; // `closed` is the last
    std::function<void(const std::string& what)> failed;
    Event received; // what no `on` asked for
    void on(const std::string& event, Event happened) { events[event] = std::move(happened); }

    void disconnect();

private:
    void take(const std::string& packet);
    void takeEvent(const std::string& data);

    engine::Ptr<engine::WebSocket> socket;
    std::map<std::string, Event> events;
};
