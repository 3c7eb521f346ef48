#pragma once

#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "engine/base/Clock.h"
#include "engine/data/Json.h"
#include "engine/net/WebSocket.h"
#include "tests/Classes/Screens.h"

#include <map>

// Answers whatever is asked: with what the test gave for that command, else "done", or the values
// that the question brought. It answers the requests of a batch one by one, and fails the batch
// when one of them fails.
class AnsweringServer {
public:
    AnsweringServer()
    {
        engine::setWebSocketStandIn(
            {.connecting = [](const auto& end) { end.open(); },
             .received = [this](const auto& end,
                                const std::string& text) { end.send(replyTo(text).write()); },
             .closed = [](const auto&) {}});
    }
    ~AnsweringServer() { engine::setWebSocketStandIn({}); }

    void answer(const std::string& command, const std::string& data, int code = 0)
    {
        answers[command] = {data, code};
    }
    // The "data" of each such request so far.
    const std::vector<std::string>& asked(const std::string& command) { return questions[command]; }
    // The player's first lesson comes first.
    bool isNewcomer = false;
    // The event names of the batches so far, without their requests' numbers.
    std::vector<std::string> batches;

private:
    struct Answer {
        std::string data = R"({"status":true})";
        int code = 0;
    };

    engine::Json replyTo(const std::string& text)
    {
        const engine::Json request = engine::Json::parse(text).value();
        engine::Json reply = answerTo(request);
        reply.set("time", static_cast<long long>(engine::secondsSince1970()));
        if (request.has("msgId"))
            reply.set("msgId", request["msgId"]);
        return reply;
    }
    engine::Json answerTo(const engine::Json& request)
    {
        const std::string command = request["header"]["cmd"].asString();
        engine::Json reply, data;
        int code = 0;
        if (command == "801") {
            batches.push_back(request["header"]["event_name"].asString());
            data = engine::Json::array();
            for (const engine::Json& each : request["data"].elements()) {
                data.add(answerTo(each));
                if (const int own = data[data.size() - 1]["code"].asInt(); own != 0)
                    code = own;
            }
        } else {
            questions[command].push_back(request["data"].write());
            if (command == "406" && !answers.contains(command)) {
                engine::Json values = request["data"];
                // He has had his first lesson.
                if (values.has("tutorial2019Finished"))
                    values.set("tutorial2019Finished", !isNewcomer);
                return reply.set("header", request["header"]).set("code", 0).set("data", values);
            }
            const Answer& given = answers[command];
            data = engine::Json::parse(given.data).value_or(engine::Json());
            code = given.code;
        }
        reply.set("header", request["header"]).set("code", code).set("data", data);
        return reply;
    }

    std::map<std::string, Answer> answers;
    std::map<std::string, std::vector<std::string>> questions;
};

// A new player who is connected to such a server.
struct Answered : Screens {
    AnsweringServer server;

    void SetUp() override
    {
        Screens::SetUp();
        WWebSocketUtils::connectWithIpAndPort("stand-in", [](bool open) { ASSERT_TRUE(open); });
        pass(0.1f);
    }
    void TearDown() override
    {
        WWebSocketUtils::cleanSomeDataWhenRelogin();
        Screens::TearDown();
    }
};
