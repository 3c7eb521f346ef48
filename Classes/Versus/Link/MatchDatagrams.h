#pragma once

#include "Classes/SocketLib/Bytes.h"
#include "Classes/Versus/Rules/InputCmd.h"

#include <optional>

// What two phones send each other during a match: their commands, and the newest frame that they
// know of the other one's. A record that was read is sound.
struct MatchDatagram {
    static constexpr std::size_t longest = 512;

    std::vector<InputCmd_Multi> commands; // frames without a gap
    std::optional<int> acknowledged;

    // As many of the first commands as fit
    static Bytes write(const std::vector<InputCmd_Multi>& commands);
    static Bytes writeAcknowledgement(int frame);
    // None for bytes that no game sends.
    static std::optional<MatchDatagram> read(std::span<const std::uint8_t> bytes);
};
