#pragma once

#include "Classes/Versus/Rooms/RoomMessages.h"

// Rooms of another version can't be joined: their matches would run differently.
constexpr int versusVersion = 202;

// The text that a host calls out.
struct NetMessageWithProtocol {
    static constexpr const char* open = "anyonewanttoplay_versus";
    static constexpr const char* closed = "canceldroom_versus";
    static constexpr std::size_t longest = 256;

    std::string protocol; // one of these words
    NetMessageOfPlayer player;
};

class UdpSocketUtils_MsgCoder {
public:
    // The name gives way where it doesn't fit.
    static std::string createStringFromModel(const NetMessageWithProtocol& message);
    // Without a word for what is no such text.
    static NetMessageWithProtocol createModelFromString(const std::string& text);
};
