#pragma once

#include "Classes/Versus/Rules/VersusRules.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>

// What a hostile device in the same network may send. Each says what was wrong; "" when nothing
// was.

// Bytes as they come in: a match's datagram, a guest's or a host's words over a connection, which
// the first byte cuts, an announcement.
std::string tryDatagram(std::span<const std::uint8_t> bytes);
std::string tryGuest(std::span<const std::uint8_t> bytes);
std::string tryHost(std::span<const std::uint8_t> bytes);
std::string tryAnnouncement(std::span<const std::uint8_t> bytes);
// So many of each, good ones spoilt in some places.
std::string fuzzMessages(int count, unsigned seed);

// A few seconds of such devices around rooms, guests and matches that run.
std::string fuzzDevices(const std::shared_ptr<const VersusRules>& rules, unsigned seed);
