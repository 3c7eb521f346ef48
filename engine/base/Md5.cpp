/*
 * Computes an MD5 digest in one call and returns it as hexadecimal text. The input is copied and
 * padded to whole 64-byte blocks, addBlock folds these into four running words, and the words are
 * then written out. Each block starts from the words that the one before it left, so their order
 * matters.
 */
#include "engine/base/Md5.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>

namespace engine {

namespace {

using Words = std::array<std::uint32_t, 4>;

void addBlock(Words& digest, const unsigned char* block)
{
    static const auto constants = [] {
        std::array<std::uint32_t, 64> values{};
        for (std::size_t i = 0; i < values.size(); ++i)
            values[i] = std::uint32_t(std::abs(std::sin(double(i + 1))) * 4294967296.0);
        return values;
    }();
    constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

    std::array<std::uint32_t, 16> words;
    for (std::size_t i = 0; i < words.size(); ++i)
        words[i] = std::uint32_t(block[4 * i]) | std::uint32_t(block[4 * i + 1]) << 8 |
                   std::uint32_t(block[4 * i + 2]) << 16 | std::uint32_t(block[4 * i + 3]) << 24;

    // Copies, not references: the rounds change these four, while digest keeps its old words for
    // the additions at the end.
    auto [a, b, c, d] = digest;
    for (unsigned i = 0; i < 64; ++i) {
        std::uint32_t mixed = 0;
        unsigned word = 0;
        switch (i / 16) {
        case 0:
            mixed = (b & c) | (~b & d);
            word = i;
            break;
        case 1:
            mixed = (d & b) | (~d & c);
            word = 5 * i + 1;
            break;
        case 2:
            mixed = b ^ c ^ d;
            word = 3 * i + 5;
            break;
        default:
            mixed = c ^ (b | ~d);
            word = 7 * i;
        }
        const std::uint32_t sum = a + mixed + constants[i] + words[word % 16];
        a = d;
        d = c;
        c = b;
        b += std::rotl(sum, turns[i / 16][i % 4]);
    }
    digest[0] += a;
    digest[1] += b;
    digest[2] += c;
    digest[3] += d;
}

} // namespace

std::string md5(std::string_view bytes)
{
    std::string padded(bytes);
    padded += char(0x80);
    // Zeros fill up to 8 bytes short of a block's end, where the bit count goes: 55 bytes of input
    // make one block (56 + 8), 56 bytes need two (120 + 8).
    padded.resize((padded.size() + 8 + 63) / 64 * 64 - 8);
    const std::uint64_t bits = std::uint64_t(bytes.size()) * 8;
    for (int i = 0; i < 8; ++i)
        padded += char(bits >> (8 * i));

    Words digest = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    for (std::size_t at = 0; at < padded.size(); at += 64)
        addBlock(digest, reinterpret_cast<const unsigned char*>(padded.data()) + at);

    std::string text;
    // The lowest byte of a word comes first, but within a byte the high half does: 0x67452301
    // would give "01234567".
    for (const std::uint32_t word : digest)
        for (int i = 0; i < 4; ++i)
            for (const int shift : {4, 0})
                text += "0123456789abcdef"[word >> (8 * i + shift) & 15];
    return text;
}

} // namespace engine
