#include "server/Accounts.h"

#include <algorithm>

namespace server {

namespace {

Json::Array talents(Call& call)
{
    return call.database.rows("SELECT talent.*, Type FROM talent JOIN design.TalentInfo t "
                              "ON t.ID = talent.id WHERE account = ? ORDER BY talent.id",
                              call.account);
}

void mark(Call& call, const Json& id, const Json& active)
{
    if (call.database.run("UPDATE talent SET active = ? WHERE account = ? AND id = ?",
                          truth(active), call.account, number(id, 0, INT32_MAX)) == 0)
        throw Refusal{badData};
}

Json all(Call& call, const Json&)
{
    call.database.run("UPDATE talent SET seq = 0 WHERE account = ?", call.account);
    Json pairs = Json::array();
    for (const Json& talent : talents(call))
        pairs.add(Json::array().add(talent["active"]).add(talent["owned"]));
    return pairs;
}

Json learn(Call& call, const Json& data)
{
    const Json talent =
        call.database.row("SELECT * FROM talent JOIN design.TalentInfo t ON t.ID = talent.id "
                          "WHERE account = ? AND talent.id = ?",
                          call.account, number(data["talent_id"], 0, INT32_MAX));
    if (talent.isNull())
        throw Refusal{badData};
    if (talent["owned"].asInt())
        throw Refusal{refused};
    const Json account = call.database.row("SELECT level FROM account WHERE id = ?", call.account);
    if (account["level"].asInt() < talent["UnlockValue"].asInt())
        throw Refusal{levelTooLow};
    const bool takesDiamonds = talent["BuyType"].asInt() == 1;
    const int price = talent["BuyValue"].asInt();
    addMoney(call, takesDiamonds ? "diamonds" : "tickets", -price);
    call.database.run("UPDATE talent SET owned = 1, active = 0, seq = "
                      "(SELECT max(seq) + 1 FROM talent WHERE account = ?1) "
                      "WHERE account = ?1 AND id = ?2",
                      call.account, talent["id"]);
    return Json::object()
        .append("talentID", talent["id"])
        .append("talent", Json::array())
        .append("cost", Json::object()
                            .append("coinsNum", 0)
                            .append("ticketsNum", takesDiamonds ? 0 : price)
                            .append("diamondsNum", takesDiamonds ? price : 0));
}

Json markSome(Call& call, const Json& data)
{
    for (const Json& pair : data["talents"].elements())
        mark(call, pair[0], pair[1]);
    return status();
}

// These marks come in the order of the client's menu: the player's own talents grouped by type, a
// type where its first one stands, and each as he got it; then the others.
Json markAll(Call& call, const Json& data)
{
    Json::Array order = talents(call);
    if (data["talents"].size() != order.size())
        throw Refusal{badData};
    std::stable_sort(order.begin(), order.end(), [](const Json& a, const Json& b) {
        const bool mine = a["owned"].asInt() != 0, yours = b["owned"].asInt() != 0;
        return mine != yours ? mine : mine && a["seq"].asInt() < b["seq"].asInt();
    });
    std::map<int, std::size_t> places;
    for (std::size_t i = 0; i < order.size() && order[i]["owned"].asInt(); ++i)
        places.try_emplace(order[i]["Type"].asInt(), i);
    std::stable_sort(order.begin(), order.end(), [&places](const Json& a, const Json& b) {
        const auto place = [&places](const Json& talent) {
            return talent["owned"].asInt() ? places.at(talent["Type"].asInt()) : SIZE_MAX;
        };
        return place(a) < place(b);
    });
    for (std::size_t i = 0; i < order.size(); ++i)
        mark(call, order[i]["id"], data["talents"][i]);
    return status();
}

constexpr Command commands[] = {
    {"501", all},
    {"502", markAll},
    {"503", markSome},
    {"504", learn, true},
};

} // namespace

std::span<const Command> talentCommands()
{
    return commands;
}

} // namespace server
