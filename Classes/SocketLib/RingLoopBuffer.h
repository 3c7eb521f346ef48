#pragma once

#include <cstdint>
#include <vector>

// A queue of bytes. It grows when a write doesn't fit, and never shrinks.
class RingLoopBuffer {
public:
    // Gives the number of bytes held.
    int writeModelToDataArray(const void* bytes, std::uint16_t length);
    // The oldest bytes, which stay if it only peeks. False, and nothing read, when there are fewer.
    bool readModelFromDataArray(void* bytes, std::uint16_t length, bool peek = false);
    int getValidDataLength() const { return int(held); }
    void resetData() { start = held = 0; }

private:
    static constexpr std::size_t block = 2048;

    void grow(std::size_t least);

    std::vector<std::uint8_t> storage = std::vector<std::uint8_t>(block);
    std::size_t start = 0, held = 0; // the oldest byte, and how many follow it around the end
};
