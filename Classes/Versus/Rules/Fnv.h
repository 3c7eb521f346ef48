#pragma once

#include <cstdint>

// 64-bit FNV-1a over whole numbers, lowest byte first: the same on every device.
class Fnv {
public:
    void add(std::int64_t number)
    {
        for (int byte = 0; byte < 8; ++byte) {
            hash ^= static_cast<std::uint64_t>(number) >> (8 * byte) & 0xff;
            hash *= 0x100000001b3;
        }
    }
    std::uint64_t get() const { return hash; }

private:
    std::uint64_t hash = 0xcbf29ce484222325;
};
