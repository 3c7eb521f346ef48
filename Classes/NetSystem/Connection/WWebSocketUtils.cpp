#include "Classes/NetSystem/Connection/WWebSocketUtils.h"

#include "Classes/Core/Answer.h"
#include "Classes/NetSystem/Connection/EncryptionUtils.h"
#include "Classes/NetSystem/Connection/MutilMsgCollect.h"
#include "Classes/NetSystem/Connection/NetErrorAnalyticUtils.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_forceLogout.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/NetSystem/Connection/NetSessionManager.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/net/WebSocket.h"

#include <algorithm>
#include <list>
#include <memory>
#include <optional>
#include <utility>

using namespace engine;
using NetModelSpace::BasicDetailModel;
using NetModelSpace::Header;

namespace {

constexpr float patience = 8;
constexpr const char *timeCommand = "16", *loginCommand = "201", *logoutCommand = "299";

// All that belongs to one account: the next one gets a new object, and what an answer was about to
// reach is gone.
struct Connection {
    Ptr<WebSocket> socket;
    std::function<void(bool open)> onConnected;
    std::function<void()> endSpinner; // while it connects
    // Before that there is nothing to come back to.
    bool connectedOnce = false;
    std::list<Message> messages; // without an answer
    MutilMsgCollect collector;
    bool quiet = false;         // a batch without a spinner is put together
    bool answersUnseen = false; // of a message without one are given
    int lastId = 0, lastReceivedId = 0;
    std::string lastTextWithId;
    int resends = 0; // in a row
};

std::shared_ptr<Connection>& current()
{
    // Never destroyed: the network may end before it.
    static auto* connection = new std::shared_ptr(std::make_shared<Connection>());
    return *connection;
}

bool isOpen()
{
    const auto& socket = current()->socket;
    return socket && socket->getState() == WebSocket::State::open;
}

// The line comes back for something that nobody waits for.
bool reconnectsUnseen()
{
    return NetSessionManager::isReconnecting() && !WWebSocketUtils::isPlayerWaiting();
}

void startSpinner(Request& request, bool wanted)
{
    if (wanted && !current()->quiet && request.answered && current()->connectedOnce)
        request.endSpinner = NetRequestAnim_singleton::getInstance().startRequestAnim(
            EN_REQUEST_ANIM_TYPE::sendingMessage);
}

void reportTime(const Message& message, int code)
{
    const int seconds = int(NetTimerCenter::getTimeSince1970InSeconds() - message.start);
    const auto report = [&](const Request& request) {
        if (request.answered)
            NetErrorAnalyticUtils::sendEvent_socketRequestTime(
                request.header.cmd, request.header.event_name, code, seconds, message.timeOuts);
    };
    std::for_each(message.batch.begin(), message.batch.end(), report);
    report(message.request);
}

// Gives answers, until one of them ends the account.
class Answers {
public:
    void give(const Request& request, int code, const std::string& data) const
    {
        if (account == current() && request.answered)
            request.answered(code, data);
        if (account == current())
            answer(request.endSpinner);
    }

private:
    const std::shared_ptr<Connection> account = current();
};

void fail(const Message& message)
{
    const Answers answers;
    for (const Request& request : message.batch)
        answers.give(request, BasicDetailModel::noCode, "");
    answers.give(message.request, BasicDetailModel::noCode, "");
}

std::string dataOf(const Json& reply)
{
    return reply["data"].isNull() ? "" : reply["data"].write();
}

// A batch answers each of its requests by an element of its own. What the server left out has
// failed, and so has everything when the whole did.
void answerBatch(const Message& message, int code, const Json& elements)
{
    std::vector<std::pair<BasicDetailModel, const Json*>> replies;
    for (const Json& element : elements.elements()) {
        try {
            replies.emplace_back(readModel<BasicDetailModel>(element.write()), &element);
        } catch (const ModelError& error) {
            log("An answer in a batch has no header: %s", error.what());
        }
    }
    const Answers answers;
    bool complete = true;
    for (const Request& request : message.batch) {
        const auto found = std::find_if(replies.begin(), replies.end(), [&](const auto& reply) {
            return reply.first.header == request.header;
        });
        const bool answered = found != replies.end() && (code == 0 || found->first.code != 0);
        complete = complete && answered;
        if (answered)
            answers.give(request, found->first.code, dataOf(*found->second));
        else
            answers.give(request, BasicDetailModel::noCode, "");
    }
    answers.give(message.request, code == 0 && !complete ? BasicDetailModel::noCode : code, "");
}

// Sending

void transmit(Message& message)
{
    Connection& connection = *current();
    if (message.text.empty()) {
        const auto data = Json::parse(message.data);
        std::string& text = message.text;
        text = messageText(message.request.header, message.data);
        text.pop_back();
        if (message.options.withMessageId) {
            message.id = ++connection.lastId;
            text += ",\"msgId\":" + std::to_string(message.id);
        }
        text += ",\"cs\":\"" +
                EncryptionUtils::encryptWithMd5_checkSum(writeModel(message.request.header),
                                                         data ? data->write() : "") +
                "\",\"roll\":" +
                std::to_string(NetRequestAnim_singleton::getInstance().getCountOfRequest()) + "}";
        if (message.id)
            connection.lastTextWithId = text;
    }
    message.secondsPassed = 0;
    connection.socket->send(message.text);
}

// While another message with an id has no answer, the server's next answer could be its.
bool mayLeave(const Message& message)
{
    if (!message.options.withMessageId || message.id)
        return true;
    const auto& messages = current()->messages;
    return std::none_of(messages.begin(), messages.end(), [](const Message& m) { return m.id; });
}

// After the login only, unless it needs none.
bool mayLeaveNow(const Message& message)
{
    const std::string& command = message.request.header.cmd;
    return isOpen() && mayLeave(message) &&
           (command == loginCommand || command == timeCommand ||
            !NetSessionManager::isReconnecting());
}

void sendWaiting()
{
    for (Message& message : current()->messages)
        if (message.text.empty() && mayLeaveNow(message))
            transmit(message);
}

void reconnect(int code, const std::string& where)
{
    if (!current()->messages.empty())
        NetSessionManager::reconnectToSend(code, where);
}

std::optional<Message> take(std::function<bool(const Message&)> wanted)
{
    auto& messages = current()->messages;
    const auto found = std::find_if(messages.begin(), messages.end(), wanted);
    if (found == messages.end())
        return {};
    std::optional<Message> message = std::move(*found);
    messages.erase(found);
    return message;
}

bool isPatient(const Message& message)
{
    return message.options.style == SendOptions::whenever;
}

bool isLogin(const Message& message)
{
    return message.request.header.cmd == loginCommand;
}

void send(Message message)
{
    const bool patient = isPatient(message);
    if (!isOpen() && (patient || !current()->connectedOnce)) {
        fail(message);
        return;
    }
    // An old question of these kinds would wait for ever, or log in twice.
    if (const auto older = take([&](const Message& m) {
            return isLogin(message) ? isLogin(m)
                                    : patient && m.request.header == message.request.header;
        }))
        fail(*older);
    message.start = NetTimerCenter::getTimeSince1970InSeconds();
    current()->messages.push_back(std::move(message));
    if (isOpen())
        sendWaiting();
    else
        reconnect(1070, "originalWebSocketSend");
}

// Receiving

void receive(const std::string& text)
{
    const auto json = Json::parse(text);
    BasicDetailModel reply;
    try {
        reply = readModel<BasicDetailModel>(json ? text : "");
    } catch (const ModelError&) {
        // The text itself may hold what belongs to the player alone.
        NetErrorAnalyticUtils::sendEvent(2030, "WWebSocketUtils::isReceivedMessageValid",
                                         std::to_string(text.size()) + " bytes");
        return;
    }
    if (reply.code == BasicDetailModel::noCode)
        return;
    if (reply.time != BasicDetailModel::noTime)
        NetTimerCenter::getInstance().startOrResumeTimerWithTimeFromNet(double(reply.time));

    const std::shared_ptr<Connection> account = current();
    if (reply.msgId != BasicDetailModel::noId) {
        if (reply.msgId != account->lastId) {
            NetErrorAnalyticUtils::sendEvent_wrongMsgId(reply.header.cmd, reply.header.event_name,
                                                        reply.msgId, account->lastId,
                                                        account->lastReceivedId);
            return;
        }
        account->lastReceivedId = reply.msgId;
        account->resends = 0;
    }
    if (reply.header.cmd.empty()) {
        NetErrorAnalyticUtils::sendEvent(2050, "WWebSocketUtils::onMessage");
        return;
    }
    if (reply.header == Header{logoutCommand, ""}) {
        NetExceptionHandler_forceLogout::setIsForcedLogoutByOthersLogedIn(true);
        return;
    }
    const auto message = take([&](const Message& m) {
        return !m.text.empty() && m.request.header == reply.header &&
               (reply.msgId == BasicDetailModel::noId || reply.msgId == m.id);
    });
    if (!message)
        return;
    reportTime(*message, 0);
    account->answersUnseen = !message->options.spinner;
    if (message->batch.empty())
        Answers().give(message->request, reply.code, dataOf(*json));
    else
        answerBatch(*message, reply.code, (*json)["data"]);
    account->answersUnseen = false;
    if (account == current())
        sendWaiting();
}

// The connection

void finishConnecting(bool open)
{
    answer(std::exchange(current()->endSpinner, nullptr));
    answer(std::exchange(current()->onConnected, nullptr), open);
}

void opened()
{
    NetTimerCenter::getInstance().startTimerLocally();
    current()->connectedOnce = true;
    finishConnecting(true);
}

void failed(WebSocket::Problem problem)
{
    constexpr const char* texts[] = {"TIME OUT", "CONNECTION FAILURE", "UNKNOWN"};
    NetSessionManager::reportClosed("WWebSocketUtils::onError==>" +
                                    std::string(texts[int(problem)]));
}

void closed()
{
    const std::shared_ptr<Connection> account = current();
    account->socket.reset();
    if (account->onConnected) {
        finishConnecting(false);
        return;
    }
    if (NetExceptionHandler_forceLogout::getIsForcedLogoutByOthersLogedIn()) {
        WWebSocketUtils::cleanSomeDataWhenRelogin();
        NetExceptionHandler_forceLogout::setIsForcedLogoutByOthersLogedIn(true);
        NetExceptionHandler_forceLogout::handleException_forceLogoutByOthersLoggedIn();
        return;
    }
    NetSessionManager::reportClosed("handleException_connectionHasBeenClosed");
    account->messages.remove_if(isPatient);
    // Whoever logs in next does it on a connection of his own.
    if (const auto login = take(isLogin))
        fail(*login);
}

} // namespace

void WWebSocketUtils::connectWithIpAndPort(const std::string& address,
                                           std::function<void(bool open)> done)
{
    if (isOpen()) {
        done(true);
        return;
    }
    Connection& connection = *current();
    const bool connecting = bool(connection.onConnected);
    connection.onConnected = std::move(done);
    if (connecting)
        return;
    if (!reconnectsUnseen())
        connection.endSpinner = NetRequestAnim_singleton::getInstance().startRequestAnim(
            EN_REQUEST_ANIM_TYPE::connecting);
    connection.socket = WebSocket::connect(address);
    connection.socket->opened = opened;
    connection.socket->received = receive;
    connection.socket->failed = failed;
    connection.socket->closed = closed;
}

void WWebSocketUtils::initMsgIdWhenLoginSucceed(int id)
{
    // No account comes that far. Counting on from such a number would make the server keep it.
    constexpr int mostBelieved = 1'000'000'000;
    current()->lastId = id > 0 && id <= mostBelieved ? id : 0;
}

void WWebSocketUtils::cleanSomeDataWhenRelogin()
{
    const std::shared_ptr<Connection> old =
        std::exchange(current(), std::make_shared<Connection>());
    NetSessionManager::reset();
    NetExceptionHandler_forceLogout::setIsForcedLogoutByOthersLogedIn(false);
    for (const Message& message : old->messages) {
        for (const Request& request : message.batch)
            answer(request.endSpinner);
        answer(message.request.endSpinner);
    }
    answer(old->endSpinner);
}

void WWebSocketUtils::sendMessageWithCallback(const Header& header, const std::string& data,
                                              OnReply answered, SendOptions options)
{
    Request request{header, std::move(answered), {}};
    startSpinner(request, options.spinner && !(header.cmd == loginCommand && reconnectsUnseen()));
    if (MutilMsgCollect& collector = current()->collector; collector.isInCollectState())
        collector.add(std::move(request), data);
    else
        send({std::move(request), data, options});
}

void WWebSocketUtils::sendTogether(const std::string& batch, const std::function<void()>& ask,
                                   std::function<void(bool success)> done, SendOptions options)
{
    // Nor does any of its requests show one.
    const std::shared_ptr<Connection> account = current();
    const bool before = account->quiet;
    account->quiet = before || !options.spinner;
    startCollect(batch);
    ask();
    account->quiet = before;
    endCollect(std::move(done), options);
}

void WWebSocketUtils::startCollect(const std::string& batch)
{
    current()->collector.startCollect(batch);
}

void WWebSocketUtils::endCollect(std::function<void(bool success)> done, SendOptions options)
{
    auto message = current()->collector.endCollect(std::move(done), options);
    if (!message)
        return;
    if (!message->batch.empty()) {
        startSpinner(message->request, options.spinner);
        send(std::move(*message));
        return;
    }
    if (options.spinner && !isOpen() && current()->connectedOnce)
        NetExceptionHandler_common::popUpExceptionTips_badNetworkConditionAndDoNothing(
            1050, "NetExceptionHandler::handleException_badNetworkingCondition_innerUseV2");
    Answers().give(message->request, isOpen() ? 0 : BasicDetailModel::noCode, "");
}

bool WWebSocketUtils::isWaitingFor(const std::string& batch)
{
    // Batches within it add their names.
    return std::ranges::any_of(current()->messages, [&](const Message& message) {
        return !message.batch.empty() && message.request.header.event_name.starts_with(batch);
    });
}

bool WWebSocketUtils::isPlayerWaiting()
{
    return std::ranges::any_of(current()->messages, [](const Message& message) {
        return message.options.spinner && !isLogin(message);
    });
}

bool WWebSocketUtils::isAnswerAwaited()
{
    return !current()->answersUnseen;
}

void WWebSocketUtils::updateByOutSide(float seconds)
{
    const std::shared_ptr<Connection> account = current();
    // The notice may have gone with its screen.
    if (!account->connectedOnce &&
        NetExceptionHandler_forceLogout::getIsForcedLogoutByOthersLogedIn())
        NetExceptionHandler_forceLogout::handleException_forceLogoutByOthersLoggedIn();
    std::vector<std::string> late;
    std::list<Message> dropped;
    for (auto next = account->messages.begin(); next != account->messages.end();) {
        const auto message = next++;
        // Its time begins when it leaves; after a lost connection, when the player is back.
        const bool waits = isOpen() && !mayLeaveNow(*message);
        message->secondsPassed += waits ? 0 : seconds;
        if (message->secondsPassed < patience || isPatient(*message))
            continue;
        message->secondsPassed = 0;
        ++message->timeOuts;
        reportTime(*message, 2060);
        if (message->options.style == SendOptions::once)
            dropped.splice(dropped.end(), account->messages, message);
        else
            late.push_back(message->text);
    }
    for (const Message& message : dropped) {
        if (message.options.handleErrors)
            NetExceptionHandler_common::popUpExceptionTips_badNetworkConditionAndDoNothing(
                2060, "WWebSocketUtils::updateTimeForMap");
        fail(message);
        if (account != current())
            return;
    }
    if (late.empty())
        return;
    if (!isOpen()) {
        reconnect(1080, "WWebSocketUtils_updateTimeForMap");
    } else if (++account->resends == 1) {
        for (const std::string& text : late)
            account->socket->send(text);
    } else {
        // Twice in a row: this connection is dead, whatever it says.
        account->resends = 0;
        account->socket->close();
        if (account == current())
            reconnect(1070, "originalWebSocketSend");
    }
}

void WWebSocketUtils::sendAgain()
{
    for (Message& message : current()->messages)
        if (!message.text.empty())
            transmit(message);
    sendWaiting();
}

std::string WWebSocketUtils::getLastMsgWithIdSended()
{
    return current()->lastTextWithId;
}
