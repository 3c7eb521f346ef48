#include "server/Accounts.h"

#include <algorithm>

namespace server {

namespace {

constexpr std::size_t longestName = 64, longestValue = 1024;
constexpr std::size_t mostValues = 300;

// Whoever asks for a truth gets one, though some writers send 1.
Json asAsked(const Json& stored, const Json& sent)
{
    if (sent.isBool() && stored.isNumber())
        return stored.asDouble() != 0;
    if (sent.isNumber() && stored.isBool())
        return int(stored.asBool());
    return stored;
}

void check(const Json& data)
{
    if (!data.isObject() || data.size() > mostValues)
        throw Refusal{badData};
    for (const auto& [name, given] : data.members()) {
        const bool plain = given.isBool() || given.isNumber() || given.isString();
        if (name.empty() || name.size() > longestName || !plain ||
            given.write().size() > longestValue)
            throw Refusal{badData};
    }
}

// A delivery of what was paid in the store has a number of its own. It counts once, on whatever
// phone and for whatever account: another player may use the phone by now.
bool isDelivery(const std::string& name)
{
    return name.starts_with("delivered_");
}

bool hasArrived(Call& call, const std::string& name, const Json& number)
{
    return !call.database.row("SELECT number FROM delivery WHERE number = ?", number).isNull() ||
           // Older servers kept the last one of each product.
           value(call, name, Json()) == number;
}

void put(Call& call, const std::string& name, const Json& given)
{
    if (isDelivery(name)) {
        if (hasArrived(call, name, given))
            throw Refusal{refused};
        call.database.run("INSERT INTO delivery VALUES(?, ?, ?)", given, call.account, name);
        return;
    }
    // The server keeps this one itself, and it never falls.
    if (name == "highRankNum" && given.asInt() <= value(call, name, 0).asInt())
        return;
    setValue(call, name, given);
}

void checkCount(Call& call)
{
    const Json row =
        call.database.row("SELECT count(*) AS n FROM kv WHERE account = ?", call.account);
    if (row["n"].asInt() > int(mostValues))
        throw Refusal{badData};
}

Json set(Call& call, const Json& data)
{
    check(data);
    for (const auto& [name, given] : data.members())
        put(call, name, given);
    checkCount(call);
    return status();
}

// Each question brings the value that stands for a missing one.
Json get(Call& call, const Json& data)
{
    check(data);
    Json found = Json::object();
    for (const auto& [name, sent] : data.members())
        if (isDelivery(name))
            found.set(name, hasArrived(call, name, sent) ? sent : Json(""));
        else if (!found.has(name))
            found.append(name, asAsked(value(call, name, sent), sent));
    return found;
}

Json add(Call& call, const Json& data)
{
    check(data);
    Json sums = Json::object();
    for (const auto& [name, given] : data.members()) {
        const Json old = value(call, name, 0);
        put(call, name,
            given.isInteger() && old.isInteger() ? Json(old.asInt() + std::int64_t(given.asInt()))
                                                 : given);
        sums.set(name, value(call, name, given));
    }
    checkCount(call);
    return sums;
}

constexpr Command commands[] = {
    {"401", set}, {"402", get}, {"403", get},       {"404", get},
    {"405", get}, {"406", get}, {"407", add, true},
};

} // namespace

bool delivers(const std::string& number, const Json& data)
{
    const Command* command = findCommand(number);
    return command && (command->run == set || command->run == add) &&
           std::ranges::any_of(data.members(),
                               [](const auto& member) { return isDelivery(member.first); });
}

std::span<const Command> valueCommands()
{
    return commands;
}

} // namespace server
