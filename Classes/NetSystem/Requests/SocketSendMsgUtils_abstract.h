#pragma once

#include "Classes/Core/Answer.h"
#include "Classes/NetSystem/Connection/SendOptions.h"
#include "engine/data/Json.h"
#include "engine/data/Model.h"

#include <functional>
#include <string>

namespace NetModelSpace {

// The reply of commands that only confirm.
struct FromServerDefaultModel {
    bool status = false;
    MODEL_FIELDS(status)
};

// The question of commands that need none.
struct EmptyModel {
    int empty_member = 0;
    MODEL_FIELDS(empty_member)
};

// Some want it under this name.
struct EmptyNameModel {
    int emptyName = 0;
    MODEL_FIELDS(emptyName)
};

struct RequestNameModel {
    std::string req_name;
    MODEL_FIELDS(req_name)
};

} // namespace NetModelSpace

// The base of every feature's requests, which are one static function and one `ask` each. A
// question is a model, a map of them, or JSON where the members' names are chosen by the caller.
class SocketSendMsgUtils_abstract {
public:
    // `done` runs once: with false and an empty reply for whatever went wrong, and never after the
    // account that asked is gone.
    template <class Reply, class Question>
    static void ask(const std::string& command, const std::string& event, const Question& question,
                    std::function<void(bool success, const Reply& reply)> done,
                    SendOptions options = {})
    {
        askWithText<Reply>(command, event, textOf(question), std::move(done), options);
    }

    // For commands that only confirm: `done` hears whether the server did it.
    template <class Question>
    static void tell(const std::string& command, const std::string& event, const Question& question,
                     const std::function<void(bool success)>& done, SendOptions options = {})
    {
        ask<NetModelSpace::FromServerDefaultModel>(
            command, event, question,
            [done](bool success, const auto& reply) { answer(done, success && reply.status); },
            options);
    }

    template <class Reply>
    static void askWithText(const std::string& command, const std::string& event,
                            const std::string& question,
                            std::function<void(bool success, const Reply& reply)> done,
                            SendOptions options = {})
    {
        askForText(
            command, event, question,
            [done = std::move(done)](bool success, const std::string& data) {
                Reply reply;
                try {
                    if (success)
                        engine::ModelReader(data).read(reply);
                } catch (const engine::ModelError& error) {
                    refuse(data, error);
                    reply = {};
                    success = false;
                }
                answer(done, success, reply);
            },
            options);
    }

    // The reply's "data", as compact JSON.
    static void askForText(const std::string& command, const std::string& event,
                           const std::string& question,
                           std::function<void(bool success, const std::string& data)> done,
                           SendOptions options = {});

    // The server's code for the request whose `done` runs now.
    static int getCode();
    // The last code that was a refusal, since this was asked; in a batch others follow it.
    static int takeProblem();

private:
    template <class Question> static std::string textOf(const Question& question)
    {
        engine::ModelWriter writer;
        writer.write(question);
        return std::move(writer.text);
    }
    static std::string textOf(const engine::Json& question) { return question.write(); }
    static void refuse(const std::string& data, const engine::ModelError& error);
};
