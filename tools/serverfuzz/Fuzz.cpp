#include "tools/serverfuzz/Fuzz.h"

#include "engine/base/Clock.h"
#include "server/Accounts.h"
#include "server/Http.h"
#include "server/Sessions.h"

using namespace server;

namespace {

struct Question {
    const char* command;
    const char* data;
};

// One good question for each thing that a client asks.
const Question questions[] = {
    {"16", R"({"time_interval":180})"},
    {"201", R"({"dbVersion":376,"netCodeVersion":101,"cid":0,"imei":"phone","extraInfo":"",
        "plat_account":"EmptyGuest","platform_token":"android","login_type":0,"osType":1})"},
    {"201", R"({"cid":1,"imei":"phone","extraInfo":"","login_type":2,
        "plat_account":"0123456789abcdef0123456789abcdef"})"},
    {"203", R"({"Level":12,"LevelExp":15,"RanksNum":21,"Name":"Zoë","HairColor":"black","Sex":2})"},
    {"203", R"({"googleUserName":"a"})"},
    {"204", R"({"empty_member":0})"},
    {"205", "{}"},
    {"206", R"({"CoinsNum":-50})"},
    {"206", R"({"CoinsNum":5000,"DiamondsNum":500,"TicketsNum":9,"BlocksNum":9})"},
    {"301", R"({"chestId":49})"},
    {"302", R"({"holderId":0,"openChestType":0})"},
    {"303", R"({"chestId":0})"},
    {"304", R"({"holderId":0,"openChestType":0})"},
    {"305", R"({"holderId":2,"openChestType":0})"},
    {"306", R"({"empty_member":0})"},
    {"307", R"({"holderId":0,"tSeconds":1800})"},
    {"401", R"({"SignDay_5":1,"noAD":true,"DailyTaskDay":"1700000000","highRankNum":7})"},
    {"406", R"({"SignDay_5":0,"noAD":false,"DailyTaskDay":"","tournamentPlayRound":-1})"},
    {"407", R"({"SignDay_5":1})"},
    {"501", R"({"emptyName":0})"},
    {"502", R"({"talents":[1,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,1]})"},
    {"503", R"({"talents":[[3, 1],[7, 0]]})"},
    {"504", R"({"talent_id":0})"},
    {"601", "{}"},
    {"602", R"({"dataVec":[{"ID":0,"value":512,"name":"AiID"},{"ID":0,"value":7,"name":"Pos"}]})"},
    {"603", "{}"},
    {"604", R"({"dataVec":[{"ID":4,"value":9}]})"},
    {"701", "{}"},
    {"702", R"({"id":5, "area":"EAST"})"},
    {"711", R"({"req_name":"UserSkillInfo"})"},
    {"712", R"({"UserSocksInfo":{"opt_type":4,"ID":1,"Level":1,"UseState":0,"ActiveState":1,
        "OwnState":1,"UnlockState":1,"BuyState":1}})"},
    {"712", R"({"UserSkillInfo":{"opt_type":0,"ID":0,"SkillPoints":5}})"},
    {"712", R"({"UserSkinInfo":{"opt_type":2,"ID":3,"UseState":1}})"},
    {"713", R"({"UserSocksInfo":[2,3],"UserHeadInfo":[]})"},
    {"714", R"({"UserRacketInfo":[{"opt_type":4,"ID":2,"OwnState":1}]})"},
    {"720", R"({"empty_member":0})"},
    {"901", R"({"isNewDay":1})"},
    {"902", R"({"updateTaskInfoModels":[{"taskType":1,"num":3,"isAdd":1}]})"},
    {"903", R"({"taskType":2})"},
    {"1001", "{}"},
    {"1002", "{}"},
    {"1003", R"({"tournamentInfoModels":[{"teamId":3,"nameId":40,"rank":7,"male":1,"enemyId":4,
        "scoreRounds":[1,2,3,0,0,0,0]}]})"},
    {"1004", R"({"tournamentTeamInfoModels":[{"team":8,"ID":1,"teamid":30}]})"},
    {"1101", R"({"tables":[{"table":"UserInfo","matchKey":"ID","data":[{"ID":0,"Name":"Zoë",
        "Level":12,"CoinsNum":7000}]}]})"},
    {"1101", R"({"tables":[{"table":"UserChestInfo","matchKey":"holderId","data":[{"holderId":1,
        "isUnlocked":1,"diamondNum":0,"hasChest":1,"chestId":2,"startOpenTime":5}]}]})"},
    {"1101", R"({"tables":[{"table":"UserSocksInfo","matchKey":"ID","data":[{"ID":4,"Level":3,
        "UseState":1,"OwnState":1}]}]})"},
    {"1103", R"({"imei":"phone","extraInfo":""})"},
    {"1201", R"({"localDBVersion":376})"},
    {"1202", R"({"AIBehaviourID":1,"AIPropertyID":1,"AIPropertyDressID":1})"},
    {"1501", R"({"reqType":1})"},
    {"1502", R"({"ID":26,"deltaCount":7,"deltaStage":1})"},
    {"1601", R"({"reqType":0,"tableName":"UserLevelActivity_SF2020"})"},
    {"1602", R"({"tableName":"UserLevelActivity_SF2020","reqType":0,
        "userLevelInfos":[{"ID":2,"FinishState":2,"ProgressReward":1}]})"},
};

class Fuzzer : public Client {
public:
    Fuzzer(const std::string& folder, const std::string& designData, unsigned seed)
        : database(folder + "/server.db", designData), sessions(database, {salts, "cn", true}),
          luck(seed)
    {
        sessions.luck.seed(seed);
    }

    void send(const std::string& text) override { replies.push_back(text); }
    void close() override { sessions.closed(*this); }

    std::string play(int messages)
    {
        logIn();
        for (int i = 0; i < messages; ++i) {
            const std::string text = any(20) ? message() : garbage(message());
            replies.clear();
            sessions.received(*this, text);
            engine::advanceWallClock(int(any(900)));
            rememberUser();
            std::string wrong = checkReplies();
            if (wrong.empty())
                wrong = checkAccounts();
            if (!wrong.empty())
                return wrong + " after " + text;
            if (any(200) == 0)
                logIn();
        }
        return "";
    }

private:
    std::size_t any(std::size_t count) { return luck() % count; }

    void logIn()
    {
        const Json data = *Json::parse(questions[1].data);
        replies.clear();
        sessions.received(*this, sign("201", data, 0));
        rememberUser();
    }

    // Whoever a login gave.
    void rememberUser()
    {
        const auto reply = Json::parse(replies.empty() ? "" : replies.back());
        if (!reply || !(*reply)["data"].has("basicUserInfo"))
            return;
        user = (*reply)["data"]["basicUserInfo"]["ID"].asInt();
        lastId = std::max(lastId, (*reply)["data"]["initMsgId"].asInt());
    }

    std::string sign(const std::string& command, const Json& data, int id) const
    {
        const Json header = Json::object().append("cmd", command).append("event_name", "a0");
        Json message = Json::object().append("header", header).append("data", data);
        if (id)
            message.append("msgId", id);
        return message.append("cs", checksumOf(header.write(), user, data.write(), salts)).write();
    }

    Json question(std::string& command)
    {
        const Question& question = questions[any(std::size(questions))];
        command = question.command;
        Json data = *Json::parse(question.data);
        for (std::size_t spoilt = any(3); spoilt > 0; --spoilt)
            data = spoil(data);
        return data;
    }

    std::string message()
    {
        std::string command;
        Json data = question(command);
        if (any(4) == 0) {
            Json batch = Json::array();
            for (std::size_t count = any(6); count > 0; --count) {
                data = question(command);
                Json part = Json::object();
                part.append("header",
                            Json::object().append("cmd", command).append("event_name", "a"));
                part.append("data", data);
                batch.add(any(20) ? part : spoil(part));
            }
            command = "801";
            data = batch;
        }
        // Sometimes the last one again, or none.
        const std::size_t kind = any(20);
        return sign(command, data, kind == 0 ? 0 : kind == 1 ? lastId : ++lastId);
    }

    Json odd()
    {
        switch (any(14)) {
        case 0:
            return {};
        case 1:
            return true;
        case 2:
            return -1;
        case 3:
            return 0;
        case 4:
            return INT64_MAX;
        case 5:
            return std::int64_t(INT32_MIN);
        case 6:
            return 1e300;
        case 7:
            return 0.5;
        case 8:
            return "";
        case 9:
            return std::string(any(3000), 'x');
        case 10:
            return std::string("a\0'\";--\xff", 9);
        case 11:
            return Json::array();
        case 12:
            return Json::object().append("ID", Json::array().add(1));
        default:
            return int(any(1000));
        }
    }

    // Another value, or one less or more, somewhere inside.
    Json spoil(const Json& value)
    {
        if (value.size() == 0 || any(5) == 0)
            return odd();
        const std::size_t place = any(value.size()), how = any(6);
        Json result = value.isArray() ? Json::array() : Json::object();
        for (std::size_t i = 0; i < value.size(); ++i) {
            const Json& old = value.isArray() ? value[i] : value.members()[i].second;
            const auto add = [&](const Json& item) {
                if (value.isArray())
                    result.add(item);
                else
                    result.append(value.members()[i].first, item);
            };
            if (i != place || how == 0)
                add(old);
            if (i == place && how != 1)
                add(how == 2 ? odd() : spoil(old));
        }
        return result;
    }

    std::string garbage(std::string text)
    {
        for (std::size_t count = 1 + any(4); count > 0 && !text.empty(); --count) {
            const std::size_t place = any(text.size());
            if (any(3) == 0)
                text.resize(place);
            else if (any(2) == 0)
                text[place] = char(luck());
            else
                text.insert(place, std::string(any(600), "[{\"0"[any(4)]));
        }
        return text;
    }

    static bool hasNull(const Json& value)
    {
        if (value.isNull())
            return true;
        for (const Json& item : value.elements())
            if (hasNull(item))
                return true;
        for (const auto& [name, item] : value.members())
            if (name != "header" && hasNull(item)) // a copy of what was sent
                return true;
        return false;
    }

    std::string checkReplies() const
    {
        for (const std::string& text : replies) {
            const auto reply = Json::parse(text);
            if (!reply || !reply->has("header") || !(*reply)["code"].isInteger() ||
                !(*reply)["time"].isInteger() || hasNull((*reply)["data"]))
                return "an unreadable reply: " + text.substr(0, 1000);
            if ((*reply)["code"] == Json(int(databaseBusy)))
                return "a statement that failed";
        }
        return "";
    }

    std::string checkAccounts()
    {
        struct Rule {
            const char* broken;
            const char* statement;
        };
        static const Rule rules[] = {
            {"a debt", "SELECT 1 FROM account WHERE min(coins, diamonds, tickets, pieces) < 0 OR "
                       "max(coins, diamonds, tickets, pieces) > 2000000000"},
            {"not one item in use",
             "SELECT 1 FROM item GROUP BY account, kind HAVING sum(used) <> 1"},
            {"an owned item that is locked",
             "SELECT 1 FROM item WHERE owned AND NOT unlocked AND kind <> 7"},
            {"lost slots", "SELECT 1 FROM slot GROUP BY account HAVING count(*) <> 5"},
            {"an impossible slot", "SELECT 1 FROM slot WHERE started > 0 AND chest IS NULL"},
            {"too many replies", "SELECT 1 FROM reply GROUP BY account HAVING count(*) > 128"},
            {"too many values", "SELECT 1 FROM kv GROUP BY account HAVING count(*) > 301"},
        };
        for (const Rule& rule : rules)
            if (!database.row(rule.statement).isNull())
                return rule.broken;
        return "";
    }

    const Salts salts{"one", "two"};
    Database database;
    Sessions sessions;
    std::mt19937 luck;
    std::vector<std::string> replies;
    int user = -5566, lastId = 0;
};

} // namespace

std::string fuzzServer(const std::string& folder, const std::string& designData, int messages,
                       unsigned seed)
{
    engine::setWallClock(1'700'000'000);
    std::string wrong = Fuzzer(folder, designData, seed).play(messages);
    engine::useSystemWallClock();
    return wrong;
}
