#include "server/Sessions.h"

#include "server/Accounts.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace server {

using engine::log;

namespace {

// At least; they are forgotten as many at a time.
constexpr int keptReplies = 64;
constexpr std::size_t longestLogged = 2000;
// Ever so many more than a client puts together.
constexpr std::size_t mostInBatch = 300;
// Replies are kept, and every player can ask for much in few words.
constexpr std::size_t longestReply = 512 << 10;
// A client counts its messages one by one, and a few may never have come. With a number far above
// them no later message would count any more.
constexpr int mostSkipped = 1000;
// So long, in seconds, the first waits for others.
constexpr double longestTogether = 0.01;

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

bool holdsDelivery(const std::string& number, const Json& data)
{
    if (number != "801")
        return delivers(number, data);
    return std::ranges::any_of(data.elements(), [](const Json& request) {
        return delivers(request["header"]["cmd"].asString(), request["data"]);
    });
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

void Sessions::take(Client& client, const std::string& text)
{
    const auto parsed = Json::parse(text);
    if (!parsed || !(*parsed)["header"]["cmd"].isString()) {
        log("server: no request: %.100s", parsed ? parsed->write().c_str() : "(no JSON)");
        return;
    }
    const Json& request = *parsed;
    Message message{request["header"], request["data"], request["msgId"], request["cs"].asString()};
    try {
        const std::string command = message.header["cmd"].asString();
        // On its reply the game has the store forget the purchase.
        const bool needsDisk = holdsDelivery(command, message.data);
        // A login may send others away, who must have heard all before it.
        if (command == "201" || (needsDisk && !database.waitsForDisk()))
            answer();
        if (!together)
            database.setWaitsForDisk(needsDisk);
        if (command == "201") {
            logIn(client, message);
            return;
        }
        if (!together) {
            together.emplace(database);
            togetherSince = engine::monotonicSeconds();
        }
        if (std::string text = answerTo(client, message); !text.empty())
            waiting.push_back({&client, std::move(message), std::move(text)});
    } catch (const DatabaseError& error) {
        log("server: %s", error.what());
        std::string text = reply(message, {databaseBusy});
        waiting.push_back({&client, std::move(message), std::move(text)});
    }
    // A full disk may have undone what others did, too.
    if (!database.isInTransaction() || engine::monotonicSeconds() > togetherSince + longestTogether)
        answer();
}

void Sessions::answer()
{
    bool kept = true;
    try {
        if (together)
            together->commit();
    } catch (const DatabaseError& error) {
        log("server: %s", error.what());
        kept = false;
    }
    together.reset();
    for (const Answer& answer : std::exchange(waiting, {}))
        answer.client->send(kept ? answer.text : reply(answer.message, {databaseBusy}));
}

std::string Sessions::answerTo(Client& client, const Message& message)
{
    const std::string command = message.header["cmd"].asString();
    if (command == "16")
        // Only tells the time, which is no secret.
        return reply(message, {done, Json::object().append("time1970", now())});
    if (command == "1103")
        return reply(message, countAccounts(client, message));
    if (!client.account)
        return reply(message, {noAccount});
    return answerPlayer(client, message);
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
    std::erase_if(waiting, [&client](const Answer& answer) { return answer.client == &client; });
    if (const auto known = loggedIn.find(client.account);
        known != loggedIn.end() && known->second == &client)
        loggedIn.erase(known);
    client.account = 0;
}

// "" when it isn't worth an answer.
std::string Sessions::answerPlayer(Client& client, const Message& message)
{
    const std::string command = message.header["cmd"].asString();
    if (!signedBy(client.account, message)) {
        log("server: wrong checksum of %.*s and %.*s", int(longestLogged),
            message.header.write().c_str(), int(longestLogged), message.data.write().c_str());
        return reply(message, {checksum});
    }
    if (message.id.isNull() && grants(command, message.data)) {
        log("server: command %s came without a message id", command.c_str());
        return reply(message, {refused});
    }
    const int id = message.id.asInt();
    if (!message.id.isNull()) {
        if (id <= 0)
            return "";
        if (const auto known = answerAgain(client, message))
            return *known;
    }

    Transaction transaction(database);
    Call call = callOf(client.account);
    const int changes = database.changes();
    const Outcome outcome = runWhole(transaction, call, message);
    const std::string text = reply(message, outcome);
    // What only reads may well be done again.
    if (!message.id.isNull() && (outcome.code != done || database.changes() != changes))
        database.run("INSERT INTO reply VALUES(?, ?, ?, ?)", client.account, id, message.checksum,
                     text);
    if (id / keptReplies > client.lastMessage / keptReplies)
        forgetReplies(client.account, id - keptReplies);
    transaction.commit();
    client.lastMessage = std::max(client.lastMessage, id);
    return text;
}

// Nothing for a text that must be done, as none with its id came before.
std::optional<std::string> Sessions::answerAgain(const Client& client, const Message& message)
{
    const int id = message.id.asInt(), last = client.lastMessage;
    if (id > last && id - last <= mostSkipped)
        return std::nullopt;
    if (id > last) {
        log("server: message id %d is far above the last one", id);
        return reply(message, {refused});
    }
    const Json kept = database.row("SELECT cs, text FROM reply WHERE account = ? AND msg_id = ?",
                                   client.account, id);
    if (kept.isNull()) {
        const Json row = database.row("SELECT msg_floor FROM account WHERE id = ?", client.account);
        return id <= row["msg_floor"].asInt() ? std::optional("") : std::nullopt;
    }
    if (kept["cs"].asString() != message.checksum) {
        log("server: message id %d came with two texts", id);
        return reply(message, {refused});
    }
    // The reply sets the client's clock, so it tells the present time.
    Json again = Json::parse(kept["text"].asString()).value_or(Json());
    return again.set("time", now()).write();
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

void Sessions::forgetReplies(int account, int last)
{
    database.run("DELETE FROM reply WHERE account = ? AND msg_id <= ?", account, last);
    database.run("UPDATE account SET msg_floor = max(msg_floor, ?) WHERE id = ?", last, account);
}

// Undoes what a refused message began.
Sessions::Outcome Sessions::runWhole(Transaction& transaction, Call& call, const Message& message)
{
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
        transaction.undo();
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
    answer();
    Transaction transaction(database);
    Call call = callOf(account);
    Message message;
    message.header = Json::object().append("cmd", command);
    message.data = data;
    const Outcome outcome = runWhole(transaction, call, message);
    transaction.commit();
    return Json::object().append("code", int(outcome.code)).append("data", outcome.data);
}

} // namespace server
