#pragma once

#include "server/Network.h"
#include "server/Sessions.h"

namespace server {

// What goes wrong on purpose, so that tests can see how a game bears it. One rule a line:
//
//     206 lose-reply              what was asked is done, but its reply gets lost
//     206:3 delay 9               only the third such message, by seconds of the game's clock
//     *:5% close-instead          one of twenty messages, whatever they ask
//
// A message counts also when the command stands inside a batch. "http" is the question for the
// server's address, and knows those marked with (h).
//
//     lose-request, lose-reply (h)
//     close-before, close-instead, close-within, close-after     the request's doing, its reply, a
//                                 frame of it, all of it
//     refuse-connections SECONDS  after closing this one
//     delay SECONDS (h), repeat SECONDS, swap                    the reply; with the next one
//     set PATH JSON (h), remove PATH (h), copy PATH (h)          in the reply, such as data.0.code
//     text TEXT (h), cut (h), binary, long MEGABYTES             in place of the reply
//     push TEXT                   before the reply
//     clock SECONDS               the server's clock jumps, and stays so
//     status NUMBER               (only http)
//     code NUMBER, busy           the command is refused; the database is locked
//     answer JSON                 the command isn't done, and this is its "data"
//     seed NUMBER                 (a line of its own) for the percentages
class Faults {
public:
    struct Fault {
        std::string command, effect, argument;
        int which = 0; // 0: each
        int percent = 100;
        int met = 0;
    };
    using Found = std::vector<Fault>;

    // False for a line that makes no sense. Blank ones and # comments are fine.
    bool add(const std::string& line);
    void clear() { faults.clear(); }
    bool none() const { return faults.empty(); }

    // Those that count now, for a message with these commands.
    Found ofMessage(const std::vector<std::string>& commands);
    // What a reply becomes.
    static std::string change(std::string text, const Fault& fault);

    // What happens instead of a command: nothing, its "data", or a refusal.
    std::optional<Json> instead(const std::string& command);
    // The answer to the question for the server's address.
    HttpAnswer change(HttpAnswer answer);

private:
    Found meet(const std::vector<std::string>& commands, bool running);

    std::vector<Fault> faults;
    std::mt19937 luck{1};
};

// Stands between a client and the sessions, and lets happen what the rules say.
class FaultyClient : public Client, public std::enable_shared_from_this<FaultyClient> {
public:
    FaultyClient(Line& line, Faults& faults, Network& network, Sessions& sessions)
        : line(line), faults(faults), network(network), sessions(sessions)
    {
    }

    void received(const std::string& text);

    void send(const std::string& text) override;
    void close() override { line.close(); }

private:
    bool has(const char* effect) const;

    Line& line;
    Faults& faults;
    Network& network;
    Sessions& sessions;
    // Those of the message that is being answered
    Faults::Found now;
    std::string swapped;
};

} // namespace server
