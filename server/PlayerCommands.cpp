#include "server/Accounts.h"

namespace server {

namespace {

struct Balance {
    const char* member;
    const char* column;
};
constexpr Balance balances[] = {
    {"CoinsNum", "coins"},
    {"DiamondsNum", "diamonds"},
    {"TicketsNum", "tickets"},
    {"BlocksNum", "pieces"},
};

void set(Call& call, const std::string& column, const Json& value)
{
    call.database.run("UPDATE account SET " + column + " = ? WHERE id = ?", value, call.account);
}

Json store(Call& call, const Json& data)
{
    struct Number {
        const char* member;
        const char* column;
        int least, most;
    };
    static constexpr Number numbers[] = {
        {"Level", "level", 1, 10000},
        {"LevelExp", "exp", 0, mostMoney},
        {"RanksNum", "ranks", 0, mostMoney},
        {"Sex", "sex", 1, 2},
    };
    static constexpr const char* texts[][2] = {{"Name", "name"},
                                               {"HairColor", "hair"},
                                               {"BodyColor", "body"},
                                               {"googleUserName", "google_name"}};
    constexpr std::size_t longestName = 64;

    for (const Number& member : numbers)
        if (data.has(member.member))
            set(call, member.column, number(data[member.member], member.least, member.most));
    for (const Balance& balance : balances)
        if (data.has(balance.member))
            set(call, balance.column, number(data[balance.member], 0, mostMoney));
    for (const auto& [member, column] : texts)
        if (data.has(member))
            set(call, column, text(data[member], longestName));
    // The client raises this one in its own copy only.
    if (const int ranks = data["RanksNum"].asInt(); ranks > value(call, "highRankNum", 0).asInt())
        setValue(call, "highRankNum", ranks);
    return status();
}

Json record(Call& call, const Json&)
{
    return basicUserInfo(call);
}

Json startAnew(Call& call, const Json&)
{
    if (!call.development)
        throw Refusal{refused};
    resetAccount(call);
    return status();
}

Json change(Call& call, const Json& data)
{
    bool known = false;
    for (const Balance& balance : balances) {
        if (!data.has(balance.member))
            continue;
        known = true;
        addMoney(call, balance.column, number(data[balance.member], -mostMoney, mostMoney));
    }
    if (!known)
        throw Refusal{badData};
    return status();
}

constexpr Command commands[] = {
    {"203", store},
    {"204", record},
    {"205", startAnew},
    {"206", change, true},
};

} // namespace

std::span<const Command> playerCommands()
{
    return commands;
}

} // namespace server
