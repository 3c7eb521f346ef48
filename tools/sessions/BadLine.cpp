#include "tools/sessions/BadLine.h"

#include "engine/base/Clock.h"

using engine::Json;

// The server's view of one connection.
class BadLine::Way : public server::Client {
public:
    explicit Way(const engine::WebSocketFarEnd& end) : end(end) {}

    void send(const std::string& text) override
    {
        if (replies)
            replies(text);
        else
            end.send(text);
    }
    void close() override { end.close(); }

    const engine::WebSocketFarEnd end;
    // Takes what is sent while a request is served.
    std::function<void(const std::string& text)> replies;
};

BadLine::BadLine(server::Sessions& sessions, unsigned seed) : sessions(sessions), luck(seed)
{
    engine::setWebSocketStandIn(
        {.connecting = [this](const auto& end) { connect(end); },
         .received = [this](const auto& end, const std::string& text) { carry(end.id, text); },
         .closed =
             [this](const auto& end) {
                 if (const auto way = ways.find(end.id); way != ways.end()) {
                     this->sessions.closed(*way->second);
                     ways.erase(way);
                 }
             }});
}

BadLine::~BadLine()
{
    engine::setWebSocketStandIn({});
    for (auto& [id, way] : ways)
        sessions.closed(*way);
}

int BadLine::draw(int below)
{
    return int(luck() % unsigned(below));
}

void BadLine::after(double seconds, std::function<void()> work)
{
    due.emplace(engine::secondsSince1970() + seconds, std::move(work));
}

void BadLine::turn()
{
    while (!due.empty() && due.begin()->first <= engine::secondsSince1970()) {
        const auto work = std::move(due.begin()->second);
        due.erase(due.begin());
        work();
    }
}

void BadLine::connect(const engine::WebSocketFarEnd& end)
{
    if (draw(100) < mishaps) {
        end.fail(engine::WebSocket::Problem::noConnection);
        end.close();
        return;
    }
    ways[end.id] = std::make_unique<Way>(end);
    end.open();
}

void BadLine::serve(int id, const std::string& text,
                    const std::function<void(const std::string&)>& reply)
{
    const auto way = ways.find(id);
    if (way == ways.end())
        return;
    if (refused.contains(text)) {
        refuse(id, text);
        return;
    }
    served.insert(text);
    const auto work = [&] {
        std::string last;
        way->second->replies = [&](const std::string& answer) {
            last = answer;
            reply(answer);
        };
        sessions.received(*way->second, text);
        return last;
    };
    if (watched)
        watched(text, work);
    else
        work();
    // It may have gone meanwhile.
    if (const auto still = ways.find(id); still != ways.end())
        still->second->replies = nullptr;
}

void BadLine::reply(int id, const std::string& text)
{
    if (const auto way = ways.find(id); way != ways.end())
        way->second->end.send(text);
}

// Puts something else in one place of the reply's data.
std::string BadLine::spoil(const std::string& text)
{
    Json reply = Json::parse(text).value_or(Json());
    Json data = reply["data"];
    int place = draw(int(std::min<std::size_t>(text.size() / 8 + 1, 500)));
    while (place >= 0)
        spoil(data, place);
    return reply.set("data", data).write();
}

void BadLine::spoil(Json& value, int& place)
{
    if (place-- == 0) {
        const Json others[] = {Json(),
                               -1,
                               2'000'000'000,
                               -2'000'000'000,
                               1e300,
                               true,
                               "",
                               "word",
                               std::string(5000, '9'),
                               Json::array(),
                               Json::object(),
                               Json::Array(3000, value)};
        value = others[draw(int(std::size(others)))];
        return;
    }
    if (value.isArray()) {
        Json::Array elements = value.elements();
        for (Json& element : elements)
            if (place >= 0)
                spoil(element, place);
        value = elements;
    } else if (value.isObject()) {
        Json members = Json::object();
        for (auto [name, member] : value.members()) {
            if (place >= 0)
                spoil(member, place);
            members.append(name, member);
        }
        value = members;
    }
}

void BadLine::close(int id)
{
    if (const auto way = ways.find(id); way != ways.end())
        way->second->end.close();
}

// As a server does that can't or won't do it.
void BadLine::refuse(int id, const std::string& text)
{
    refused.insert(text);
    const Json request = Json::parse(text).value_or(Json());
    const int code = draw(2) ? int(server::refused) : int(server::databaseBusy);
    const auto refusal = [code](const Json& header) {
        return Json::object().append("header", header).append("code", code);
    };
    Json data = Json::object();
    if (request["header"]["cmd"] == Json("801")) {
        data = Json::array();
        for (const Json& each : request["data"].elements())
            data.add(refusal(each["header"]).append("data", Json::object()));
    }
    Json answer = refusal(request["header"]);
    answer.append("time", static_cast<long long>(engine::secondsSince1970()));
    if (request.has("msgId"))
        answer.append("msgId", request["msgId"]);
    reply(id, answer.append("data", data).write());
}

void BadLine::carry(int id, const std::string& text)
{
    const auto nothing = [](const std::string&) {};
    const auto back = [this, id](const std::string& answer) {
        reply(id, draw(100) < lies ? spoil(answer) : answer);
    };
    if (draw(100) >= mishaps) {
        serve(id, text, back);
        return;
    }
    constexpr double delays[] = {1, 7, 9, 17, 20};
    const double delay = delays[draw(5)];
    switch (draw(9)) {
    case 0: // lost on the way there
        break;
    case 1: // or back
        serve(id, text, nothing);
        break;
    case 2:
        close(id);
        break;
    case 3:
        serve(id, text, nothing);
        close(id);
        break;
    case 4:
        after(delay, [this, id, text, back] { serve(id, text, back); });
        break;
    case 5:
        serve(id, text, [this, id, delay](const std::string& answer) {
            after(delay, [this, id, answer] { reply(id, answer); });
        });
        break;
    case 6:
        serve(id, text, [this, id, delay](const std::string& answer) {
            reply(id, answer);
            reply(id, answer);
            after(delay, [this, id, answer] { reply(id, answer); });
        });
        break;
    case 7:
        serve(id, text, [this, id](const std::string& answer) {
            reply(id, answer.substr(0, std::size_t(draw(int(answer.size())))));
        });
        break;
    case 8:
        if (served.contains(text))
            serve(id, text, back);
        else
            refuse(id, text);
        break;
    }
}
