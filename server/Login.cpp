#include "server/Accounts.h"
#include "server/Sessions.h"

#include "engine/base/Log.h"

#include <algorithm>

namespace server {

using engine::log;

namespace {

// The id that signs what is sent before a login.
constexpr int nobody = -5566;
constexpr int guest = 0;
enum LoginType { newLogin = 0, sameAgain = 1, binding = 2 };
constexpr std::size_t longestDeviceId = 200;
// Clients take a higher message id for damage and count from 0, so that nothing of theirs would be
// done any more.
constexpr int mostBelieved = 1'000'000'000;

std::string deviceOf(const Json& data)
{
    const std::string phone = text(data["imei"], longestDeviceId);
    const std::string more = text(data["extraInfo"], longestDeviceId);
    // All devices that tell nothing would share one player.
    if (phone.empty() && more.empty())
        throw Refusal{noAccount};
    return phone + "|" + more;
}

// Command 1602's data for somebody who is so far on the season's map, its rewards taken.
Json finishedLevels(int count)
{
    Json levels = Json::array();
    for (int id = 0; id < count; ++id)
        levels.add(
            Json::object().append("ID", id).append("FinishState", 2).append("ProgressReward", 0));
    return Json::object()
        .append("tableName", "UserLevelActivity_SF2020")
        .append("userLevelInfos", std::move(levels));
}

} // namespace

struct Sessions::Visitor {
    int type, cid;
    std::string device, key;

    explicit Visitor(const Json& data)
        : type(number(data["login_type"], newLogin, binding)), cid(number(data["cid"], 0, 2)),
          device(deviceOf(data)), key(device)
    {
        if (type == binding && cid == guest)
            throw Refusal{badData};
        if (cid == guest)
            return;
        key = text(data["plat_account"], 32);
        const bool digest = key.size() == 32 && std::all_of(key.begin(), key.end(), [](char c) {
                                return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f');
                            });
        if (!digest)
            throw Refusal{badData};
    }
};

void Sessions::logIn(Client& client, const Message& message)
{
    if (heard)
        heard("201", message.header["event_name"].asString(), message.data);
    try {
        const Visitor visitor(message.data);
        Transaction transaction(database);
        Call call = callOf(findAccount(client, message, visitor));
        if (!call.account) {
            // It was away when another device took its place.
            dismiss(client);
            return;
        }
        addNewRows(call);
        if (visitor.type == newLogin)
            beginSession(call.account);
        database.run("UPDATE account SET login_time = ?, updated = ?, holder = ? WHERE id = ?",
                     call.now, call.now, visitor.device, call.account);
        const std::string text = reply(message, {done, welcome(call)});
        transaction.commit();
        takeOver(client, call.account, visitor.type == newLogin);
        client.send(text);
    } catch (const Refusal& refusal) {
        client.send(reply(message, {refusal.code}));
    }
}

// What was on its way in an earlier session must not count in this one.
void Sessions::beginSession(int account)
{
    int last = lastMessage(account);
    if (last > mostBelieved) {
        log("server: player %d counts his messages anew after %d", account, last);
        database.run("DELETE FROM reply WHERE account = ?", account);
        last = 0;
    }
    database.run("UPDATE account SET msg_floor = ? WHERE id = ?", last, account);
}

// 0 for a device that has lost its place to another one.
int Sessions::findAccount(const Client& client, const Message& message, const Visitor& visitor)
{
    const Json known = database.row("SELECT id, holder FROM account WHERE cid = ? AND key = ?",
                                    visitor.cid, visitor.key);
    const int account = known["id"].asInt();
    // A program that comes again still signs with the id that it had.
    if (!signedByVisitor(client, message) && !(account && signedBy(account, message))) {
        log("server: wrong checksum of a login");
        throw Refusal{checksum};
    }
    switch (visitor.type) {
    case newLogin: {
        if (account)
            return account;
        Call call = callOf(newId());
        createAccount(call, visitor.cid, visitor.key);
        findCommand("203")->run(call, settings.newPlayer);
        // Who starts further on is not greeted with the day's gift and the season's letter, unless
        // his values say so.
        if (settings.newPlayer.has("Level"))
            findCommand("401")->run(call, Json()
                                              .append("DailyGiftGetted", true)
                                              .append("countOfGetRewardsFromHalloween2019Mail", 1));
        for (std::size_t i = 0; i < settings.newPlayer["chests"].size(); ++i)
            findCommand("303")->run(call,
                                    Json().append("chestId", settings.newPlayer["chests"][i]));
        if (const int finished = settings.newPlayer["season"].asInt())
            findCommand("1602")->run(call, finishedLevels(finished));
        if (settings.newPlayer.has("values"))
            findCommand("401")->run(call, settings.newPlayer["values"]);
        return call.account;
    }
    case sameAgain:
        if (!account)
            throw Refusal{noAccount};
        return known["holder"].asString(visitor.device) == visitor.device ? account : 0;
    default:
        // The same question may come twice.
        if (account && account != client.account)
            throw Refusal{alreadyBound};
        if (!account && database.run("UPDATE account SET cid = ?, key = ? WHERE id = ? AND cid = 0",
                                     visitor.cid, visitor.key, client.account) == 0)
            throw Refusal{noAccount};
        return client.account;
    }
}

bool Sessions::signedByVisitor(const Client& client, const Message& message) const
{
    return signedBy(nobody, message) || (client.account && signedBy(client.account, message));
}

Json Sessions::welcome(Call& call)
{
    const Json account = database.row("SELECT * FROM account WHERE id = ?", call.account);
    return Json::object()
        .append("basicUserInfo", basicUserInfo(call))
        .append("userChestInfoModels", chestSlots(call))
        .append("country_name", settings.country)
        .append("Create_time", account["created"])
        .append("Login_time", account["login_time"])
        .append("update_at", account["updated"])
        .append("initMsgId", account["msg_floor"]);
}

// One device at a time. The same program's dead connection isn't told: it would take that for
// somebody else's login.
void Sessions::takeOver(Client& client, int account, bool tells)
{
    closed(client);
    if (const auto other = loggedIn.find(account); other != loggedIn.end()) {
        Client& old = *other->second;
        if (tells)
            dismiss(old);
        else
            old.close();
        closed(old);
    }
    client.account = account;
    client.lastMessage = lastMessage(account);
    loggedIn[account] = &client;
}

void Sessions::dismiss(Client& client) const
{
    client.send(Json::object()
                    .append("header", Json::object().append("cmd", "299").append("event_name", ""))
                    .append("code", 0)
                    .append("time", now())
                    .append("data", Json::object())
                    .write());
    client.close();
}

Sessions::Outcome Sessions::countAccounts(const Client& client, const Message& message)
{
    if (!signedByVisitor(client, message))
        return {checksum};
    try {
        const std::string device = deviceOf(message.data);
        return {done, database.row("SELECT count(CASE WHEN cid = 0 THEN 1 END) AS guestCnt, "
                                   "count(CASE WHEN cid > 0 THEN 1 END) AS socialCnt "
                                   "FROM account WHERE key = ?1 OR holder = ?1",
                                   device)};
    } catch (const Refusal& refusal) {
        return {refusal.code};
    }
}

// Unlike those of other servers: phones on one local network must tell each other apart.
int Sessions::newId()
{
    const auto taken = [this](int id) {
        return !database.row("SELECT 1 FROM account WHERE id = ?", id).isNull();
    };
    int id = std::exchange(nextAccount, 0);
    while (!id || taken(id))
        id = std::uniform_int_distribution(1'000'000, 999'999'999)(luck);
    return id;
}

} // namespace server
