#include "server/Sessions.h"

#include "server/Accounts.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace server {

using engine::log;

namespace {

constexpr int keptReplies = 64;
constexpr std::size_t longestLogged = 2000;
// Ever so many more than a client puts together.
constexpr std::size_t mostInBatch = 300;
// Replies are kept, and every player can ask for much in few words.
constexpr std::size_t longestReply = 512 << 10;
// A client counts its messages one by one, and a few may never have come. With a number far above
// them no later message would count any more.
constexpr int mostSkipped = 1000;

bool grants(const std::string& number, const Json& data)
{
    if (number == "801") {
        for (const Json& request : data.elements())
            if (grants(request["header"]["cmd"].asString(), {}))
                return true;
        return false;
    }
    const Command* command = findCommand(number);
    return command && command->grants;
}

} // namespace

Sessions::Sessions(Database& database, Settings settings)
    : luck(std::random_device()()), database(database), settings(std::move(settings))
{
}

std::int64_t Sessions::now() const
{
    return std::int64_t(engine::secondsSince1970() + clockError);
}

std::string Sessions::reply(const Message& message, const Outcome& outcome) const
{
    Json reply = Json::object();
    reply.append("header", message.header).append("code", int(outcome.code)).append("time", now());
    if (!message.id.isNull())
        reply.append("msgId", message.id);
    return reply.append("data", outcome.data).write();
}

bool Sessions::signedBy(int account, const Message& message) const
{
    return message.checksum == checksumOf(message.header.write(), account,
                                          message.data.isNull() ? "" : message.data.write(),
                                          settings.salts);
}

Call Sessions::callOf(int account)
{
    return {database, account, now(), luck, settings.development};
}

void Sessions::received(Client& client, const std::string& text)
{
    const auto parsed = Json::parse(text);
    if (!parsed || !(*parsed)["header"]["cmd"].isString()) {
        log("server: no request: %.100s", parsed ? parsed->write().c_str() : "(no JSON)");
        return;
    }
    const Json& request = *parsed;
    const Message message{request["header"], request["data"], request["msgId"],
                          request["cs"].asString()};
    const std::string command = message.header["cmd"].asString();
    try {
        if (command == "16")
            // Only tells the time, which is no secret.
            client.send(reply(message, {done, Json::object().append("time1970", now())}));
        else if (command == "201")
            logIn(client, message);
        else if (command == "1103")
            client.send(reply(message, countAccounts(client, message)));
        else if (!client.account)
            client.send(reply(message, {noAccount}));
        else
            answerPlayer(client, message);
    } catch (const DatabaseError& error) {
        log("server: %s", error.what());
        client.send(reply(message, {databaseBusy}));
    }
}

bool Sessions::isUpload(const Client& client, std::string_view begin)
{
    if (!client.account ||
        !begin.starts_with(R"({"header":{"cmd":"801","event_name":"startUpload)"))
        return false;
    try {
        Call call = callOf(client.account);
        return waitsForOldSave(call);
    } catch (const Refusal&) {
        return false;
    } catch (const DatabaseError& error) {
        log("server: %s", error.what());
        return false;
    }
}

void Sessions::closed(Client& client)
{
    loggedIn.erase(&client);
    client.account = 0;
}

void Sessions::answerPlayer(Client& client, const Message& message)
{
    const std::string command = message.header["cmd"].asString();
    if (!signedBy(client.account, message)) {
        log("server: wrong checksum of %.*s and %.*s", int(longestLogged),
            message.header.write().c_str(), int(longestLogged), message.data.write().c_str());
        client.send(reply(message, {checksum}));
        return;
    }
    if (message.id.isNull() && grants(command, message.data)) {
        log("server: command %s came without a message id", command.c_str());
        client.send(reply(message, {refused}));
        return;
    }
    if (!message.id.isNull() && (message.id.asInt() <= 0 || answerAgain(client, message)))
        return;

    Transaction transaction(database);
    Call call = callOf(client.account);
    const std::string text = reply(message, runWhole(call, message));
    if (!message.id.isNull())
        keepReply(client.account, message, text);
    transaction.commit();
    client.send(text);
}

// True when a text with this id came before, so that it must not be done.
bool Sessions::answerAgain(Client& client, const Message& message)
{
    const Json kept = database.row("SELECT cs, text FROM reply WHERE account = ? AND msg_id = ?",
                                   client.account, message.id);
    if (kept.isNull()) {
        const Json account =
            database.row("SELECT msg_floor FROM account WHERE id = ?", client.account);
        if (message.id.asInt() <= account["msg_floor"].asInt())
            return true;
        if (message.id.asInt() - lastMessage(client.account) <= mostSkipped)
            return false;
        log("server: message id %d is far above the last one", message.id.asInt());
        client.send(reply(message, {refused}));
        return true;
    }
    if (kept["cs"].asString() != message.checksum) {
        log("server: message id %d came with two texts", message.id.asInt());
        client.send(reply(message, {refused}));
        return true;
    }
    // The reply sets the client's clock, so it tells the present time.
    Json again = Json::parse(kept["text"].asString()).value_or(Json());
    client.send(again.set("time", now()).write());
    return true;
}

// The highest id that ever came from the account, as far as its messages count.
int Sessions::lastMessage(int account)
{
    return database
        .row("SELECT max(msg_floor, (SELECT coalesce(max(msg_id), 0) FROM reply "
             "WHERE account = ?1)) AS last FROM account WHERE id = ?1",
             account)["last"]
        .asInt();
}

void Sessions::keepReply(int account, const Message& message, const std::string& text)
{
    database.run("INSERT INTO reply VALUES(?, ?, ?, ?)", account, message.id, message.checksum,
                 text);
    const Json old = database.row(
        "SELECT msg_id FROM reply WHERE account = ? ORDER BY msg_id DESC LIMIT 1 OFFSET ?", account,
        keptReplies);
    if (old.isNull())
        return;
    database.run("DELETE FROM reply WHERE account = ? AND msg_id <= ?", account, old["msg_id"]);
    database.run("UPDATE account SET msg_floor = max(msg_floor, ?) WHERE id = ?", old["msg_id"],
                 account);
}

Sessions::Outcome Sessions::runWhole(Call& call, const Message& message)
{
    database.run("SAVEPOINT message");
    Outcome outcome;
    try {
        if (message.header["cmd"].asString() == "801")
            outcome = runBatch(call, message.data);
        else
            outcome.data = runOne(call, message.header, message.data);
    } catch (const Refusal& refusal) {
        outcome.code = refusal.code;
    }
    if (outcome.code != done)
        database.run("ROLLBACK TO message");
    database.run("RELEASE message");
    return outcome;
}

Json Sessions::runOne(Call& call, const Json& header, const Json& data)
{
    const std::string number = header["cmd"].asString();
    if (heard)
        heard(number, header["event_name"].asString(), data);
    if (const auto given = instead ? instead(number) : std::nullopt)
        return *given;
    const Command* command = findCommand(number);
    if (!command) {
        log("server: no command %.20s", number.c_str());
        throw Refusal{refused};
    }
    return command->run(call, data);
}

Sessions::Outcome Sessions::runBatch(Call& call, const Json& requests)
{
    if (!requests.isArray() || requests.size() > mostInBatch)
        throw Refusal{badData};
    Outcome whole;
    std::vector<Outcome> parts(requests.size());
    for (std::size_t i = 0; i < parts.size() && whole.code == done; ++i) {
        try {
            parts[i].data = runOne(call, requests[i]["header"], requests[i]["data"]);
        } catch (const Refusal& refusal) {
            whole.code = refusal.code;
            // None is done: the one at fault says why, the others only that.
            parts.assign(parts.size(), {refused});
            parts[i].code = refusal.code;
        }
    }
    whole.data = Json::array();
    for (std::size_t i = 0; i < parts.size(); ++i)
        whole.data.add(Json::object()
                           .append("header", requests[i]["header"].isNull() ? Json::object()
                                                                            : requests[i]["header"])
                           .append("code", int(parts[i].code))
                           .append("data", parts[i].data));
    if (whole.data.write().size() > longestReply) {
        log("server: a batch asks for too much");
        throw Refusal{refused};
    }
    return whole;
}

Json Sessions::run(int account, const std::string& command, const Json& data)
{
    Transaction transaction(database);
    Call call = callOf(account);
    Message message;
    message.header = Json::object().append("cmd", command);
    message.data = data;
    const Outcome outcome = runWhole(call, message);
    transaction.commit();
    return Json::object().append("code", int(outcome.code)).append("data", outcome.data);
}

} // namespace server
