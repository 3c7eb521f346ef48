#pragma once

#include "server/Checksum.h"
#include "server/Commands.h"

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <vector>

namespace server {

// One client's way in. What it sends is given to Sessions::received.
class Client {
public:
    virtual ~Client() = default;
    virtual void send(const std::string& text) = 0;
    // After what was sent so far has left.
    virtual void close() = 0;

private:
    friend class Sessions;
    int account = 0; // 0 before the login
    int lastMessage = 0;
};

// Who is logged in where, and what becomes of a text that arrives: its checksum and message id, the
// transaction around its commands, and the reply. Knows no sockets.
class Sessions {
public:
    struct Settings {
        Salts salts;
        std::string country;
        bool development = false;
        Json newPlayer = Json::object();
    };
    Sessions(Database& database, Settings settings);

    void received(Client& client, const std::string& text)
    {
        take(client, text);
        answer();
    }
    // The same in two steps, for many clients: does it, and tells all of them once it is kept.
    void take(Client& client, const std::string& text);
    void answer();
    // Whether a text that begins so may be the old save that the client's account still waits for.
    bool isUpload(const Client& client, std::string_view begin);
    void closed(Client& client);

    // Runs a command for an account as if it had come in, without sockets and ids: "code" and
    // "data" of the reply.
    Json run(int account, const std::string& command, const Json& data);

    // A test may set these.
    int nextAccount = 0; // 0: any
    std::mt19937 luck;
    // Hears of every command, also inside batches.
    std::function<void(const std::string& command, const std::string& event, const Json& data)>
        heard;
    // Takes the place of a command, unless it gives nothing.
    std::function<std::optional<Json>(const std::string& command)> instead;
    double clockError = 0;

private:
    struct Message {
        Json header, data, id;
        std::string checksum;
    };
    struct Outcome {
        Code code = done;
        Json data = Json::object();
    };
    struct Answer {
        Client* client;
        Message message;
        std::string text;
    };
    struct Visitor;

    std::int64_t now() const;
    std::string reply(const Message& message, const Outcome& outcome) const;
    bool signedBy(int account, const Message& message) const;
    Call callOf(int account);

    std::string answerTo(Client& client, const Message& message);
    std::string answerPlayer(Client& client, const Message& message);
    std::optional<std::string> answerAgain(const Client& client, const Message& message);
    int lastMessage(int account);
    void forgetReplies(int account, int last);
    Outcome runWhole(Transaction& transaction, Call& call, const Message& message);
    Json runOne(Call& call, const Json& header, const Json& data);
    Outcome runBatch(Call& call, const Json& requests);

    void logIn(Client& client, const Message& message);
    void beginSession(int account);
    int findAccount(const Client& client, const Message& message, const Visitor& visitor);
    bool signedByVisitor(const Client& client, const Message& message) const;
    Json welcome(Call& call);
    void takeOver(Client& client, int account, bool tells);
    void dismiss(Client& client) const;
    Outcome countAccounts(const Client& client, const Message& message);
    int newId();

    Database& database;
    const Settings settings;
    std::map<int, Client*> loggedIn; // by account
    // What was done since this began isn't kept yet, and these don't know of it.
    std::optional<Transaction> together;
    double togetherSince = 0;
    std::vector<Answer> waiting;
};

} // namespace server
