/*
 * Turns a host's call into text and back: the word, name, bet, ranks, version and user id, parted
 * by '#'. A text that ends before the version comes back without a word, so it matches neither
 * open nor closed.
 */
#include "Classes/Versus/Rooms/UdpSocketUtils_MsgCoder.h"

#include <cstdlib>
#include <limits>
#include <sstream>

namespace {

constexpr int unknownUser = -111;

// Text without a number gives 0, and what an int can't hold stops at its limit: 3000000000 becomes
// 2147483647.
int readNumber(const std::string& text)
{
    constexpr long long most = std::numeric_limits<int>::max();
    return int(std::clamp(std::strtoll(text.c_str(), nullptr, 10), -most, most));
}

} // namespace

std::string UdpSocketUtils_MsgCoder::createStringFromModel(const NetMessageWithProtocol& message)
{
    const NetMessageOfPlayer& player = message.player;
    std::ostringstream rest;
    rest << '#' << player.bet << '#' << player.ranks << '#' << player.version << '#'
         << player.uniqueUserId;
    const std::string start = message.protocol + '#', end = rest.str();
    std::string name = player.name;
    std::ranges::replace(name, '#', ' ');
    // With the open word and the end #100#5#202#7 this leaves 256 - 24 - 12 = 220 bytes. Four ints
    // take at most 48, so for both words it stays positive.
    const std::size_t room = NetMessageWithProtocol::longest - start.size() - end.size();
    // A letter cut in two would be left out anyway.
    return start + cleanName(name.substr(0, room)) + end;
}

NetMessageWithProtocol UdpSocketUtils_MsgCoder::createModelFromString(const std::string& text)
{
    std::vector<std::string> fields;
    std::istringstream stream(text.substr(0, text.find('\0')));
    for (std::string field; std::getline(stream, field, '#');)
        fields.push_back(field);
    if (fields.size() < 5)
        return {};
    return {fields[0],
            {.name = cleanName(fields[1]),
             .bet = readNumber(fields[2]),
             .ranks = readNumber(fields[3]),
             .version = readNumber(fields[4]),
             .uniqueUserId = fields.size() > 5 ? readNumber(fields[5]) : unknownUser}};
}
