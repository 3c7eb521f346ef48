#pragma once

#include "engine/net/WebSocket.h"
#include "server/Sessions.h"

#include <map>
#include <memory>
#include <random>
#include <set>

// The way between the game and a server in the same process. It loses, delays, doubles and cuts
// what it carries, as its seed has it. Its time is the game's.
class BadLine {
public:
    BadLine(server::Sessions& sessions, unsigned seed);
    ~BadLine();
    BadLine(const BadLine&) = delete;

    // How many of a hundred texts meet with a mishap.
    int mishaps = 0;
    // How many of a hundred replies say what no server says.
    int lies = 0;
    // Stands around all that the server does for a text. `work` gives the server's answer.
    std::function<void(const std::string& text, const std::function<std::string()>& work)> watched;
    // Carries what is due.
    void turn();

private:
    class Way;

    void connect(const engine::WebSocketFarEnd& end);
    void carry(int way, const std::string& text);
    void serve(int way, const std::string& text,
               const std::function<void(const std::string&)>& reply);
    void close(int way);
    void reply(int way, const std::string& text);
    std::string spoil(const std::string& reply);
    void spoil(engine::Json& value, int& place);
    void refuse(int way, const std::string& text);
    void after(double seconds, std::function<void()> work);
    int draw(int below);

    server::Sessions& sessions;
    std::mt19937 luck;
    std::map<int, std::unique_ptr<Way>> ways;
    std::multimap<double, std::function<void()>> due;
    // A text that comes again gets the same answer: these were done, or refused.
    std::set<std::string> served, refused;
};
