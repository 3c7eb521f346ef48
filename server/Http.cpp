#include "server/Http.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace server {

namespace {

constexpr int netCodeVersion = 101;
constexpr std::size_t longestHost = 255;

const char* const onlineParameters = R"({"rateSwitch":"off","showRateMatchWinCnt":7,
"interstitialEnableFromMatchWinCnt":7,
"InterstitialControl":{"interval":60,"pause":0,"profile":1,"achievement":1,"setting":1,"success":2,
"fail":2,"home":1},
"VideoControl":{"openChest":5,"summaryChest":2,"shopChest":[0,5,30,120,240],"RetryVideoMax":1},
"displayNameAndAvatar":true})";

// A plain orange square
constexpr unsigned char picture[] = {
    0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0x00, 0x00, 0x00, 0x0d, 0x49, 0x48,
    0x44, 0x52, 0x00, 0x00, 0x00, 0x20, 0x00, 0x00, 0x00, 0x20, 0x08, 0x02, 0x00, 0x00,
    0x00, 0xfc, 0x18, 0xed, 0xa3, 0x00, 0x00, 0x00, 0x29, 0x49, 0x44, 0x41, 0x54, 0x78,
    0xda, 0xed, 0xcd, 0x41, 0x09, 0x00, 0x00, 0x08, 0x04, 0xb0, 0xeb, 0x64, 0x5a, 0xd3,
    0x6a, 0x0a, 0x1f, 0xc2, 0x60, 0xff, 0x65, 0xba, 0x4e, 0x45, 0x20, 0x10, 0x08, 0x04,
    0x02, 0x81, 0x40, 0x20, 0x10, 0x7c, 0x09, 0x16, 0x88, 0xa0, 0x2c, 0x6a, 0x5a, 0x62,
    0xc6, 0xfa, 0x00, 0x00, 0x00, 0x00, 0x49, 0x45, 0x4e, 0x44, 0xae, 0x42, 0x60, 0x82};

// The client must reach the socket the way it reached this service, whatever stands between.
std::string addressFor(const std::string& host, int port)
{
    const bool usable = !host.empty() && host.size() <= longestHost &&
                        std::all_of(host.begin(), host.end(), [](unsigned char c) {
                            return std::isalnum(c) || std::string_view(".-_:[]").find(char(c)) !=
                                                          std::string_view::npos;
                        });
    return "ws://" + (usable ? host : "127.0.0.1:" + std::to_string(port));
}

// Form data. Older clients send it as it was typed, so that a lone % is a character.
std::string formValue(const std::string& body, const std::string& name)
{
    const std::string start = name + "=";
    std::size_t at = body.starts_with(start) ? 0 : body.find("&" + start);
    if (at == std::string::npos)
        return "";
    std::string value;
    for (at = body.find('=', at) + 1; at < body.size(); ++at) {
        const auto hex = [&body](std::size_t place) {
            return place < body.size() && std::isxdigit(static_cast<unsigned char>(body[place]));
        };
        if (body[at] == '%' && hex(at + 1) && hex(at + 2)) {
            value += char(std::stoi(body.substr(at + 1, 2), nullptr, 16));
            at += 2;
        } else {
            value += body[at] == '+' ? ' ' : body[at];
        }
    }
    return value;
}

} // namespace

HttpAnswer answerHttp(const HttpQuestion& question, Database& database, const std::string& country,
                      int port)
{
    if (question.path == "/avatar.png")
        return {200, "image/png", std::string(std::begin(picture), std::end(picture))};
    if (question.service == addressService) {
        Json answer = Json::object();
        answer.append("address", addressFor(question.host, port))
            .append("countryCode", country)
            .append("netCodeVersion", netCodeVersion)
            .append("param", Json::parse(onlineParameters).value_or(Json()));
        return {200, "application/json", answer.write()};
    }
    if (question.service == "Server_FeedBack.Index") {
        try {
            database.run("INSERT INTO feedback VALUES(?, ?)",
                         std::int64_t(engine::secondsSince1970()),
                         formValue(question.body, "feedback"));
        } catch (const DatabaseError& error) {
            engine::log("server: %s", error.what());
        }
        return {};
    }
    return {404, "application/json", "{}"};
}

} // namespace server
