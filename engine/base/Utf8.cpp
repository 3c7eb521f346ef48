/*
 * Converts text between UTF-8 and UTF-16 and shortens UTF-8 without splitting a character. Both
 * conversions go through single code points: nextCharacter decodes one from bytes, appendUtf8
 * encodes one into bytes. Malformed input doesn't stop them; it turns into a replacement character
 * and reading goes on behind it.
 */
#include "engine/base/Utf8.h"

#include <algorithm>

namespace engine {

namespace {
constexpr char32_t unreadable = 0xFFFD;

// Needs at to be inside the text, and moves it on by at least one byte, so that the caller's loop
// ends.
char32_t nextCharacter(std::string_view text, std::size_t& at)
{
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char lead = byte(at++);
    if (lead < 0x80)
        return lead;
    const int more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    if (lead < 0xC2 || lead > 0xF4)
        return unreadable;
    // Keeps the payload bits of the lead byte: 5, 4 or 3 of them for 1, 2 or 3 further bytes.
    char32_t character = lead & (0x3F >> more);
    for (int i = 0; i < more; ++i, ++at) {
        // The byte that doesn't fit is not consumed, as it may start a character itself: C3 41
        // gives U+FFFD and then "A".
        if (at == text.size() || (byte(at) & 0xC0) != 0x80)
            return unreadable;
        character = character << 6 | (byte(at) & 0x3F);
    }
    // The smallest character for each length, by the number of further bytes; a smaller one was
    // written longer than needed and is refused, as are surrogates.
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    const bool valid = character >= smallest[more] && character <= 0x10FFFF &&
                       !(character >= 0xD800 && character < 0xE000);
    return valid ? character : unreadable;
}
} // namespace

std::u16string toUtf16(std::string_view utf8)
{
    std::u16string result;
    result.reserve(utf8.size());
    for (std::size_t at = 0; at < utf8.size();) {
        const char32_t character = nextCharacter(utf8, at);
        if (character < 0x10000) {
            result += static_cast<char16_t>(character);
            continue;
        }
        // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves a subtraction: U+1F600 becomes D83D
        // DE00.
        result += static_cast<char16_t>(0xD7C0 + (character >> 10));
        result += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
    }
    return result;
}

std::string toUtf8(std::u16string_view utf16)
{
    std::string result;
    result.reserve(utf16.size());
    for (std::size_t i = 0; i < utf16.size(); ++i) {
        char32_t character = utf16[i];
        const bool high = character >= 0xD800 && character < 0xDC00;
        const bool low = character >= 0xDC00 && character < 0xE000;
        if (high && i + 1 < utf16.size() && utf16[i + 1] >= 0xDC00 && utf16[i + 1] < 0xE000)
            character = 0x10000 + ((character - 0xD800) << 10) + (utf16[++i] - 0xDC00);
        else if (high || low)
            character = unreadable;
        appendUtf8(result, character);
    }
    return result;
}

std::string cutToBytes(std::string_view utf8, std::size_t most)
{
    std::size_t end = std::min(most, utf8.size());
    // Steps back while the first byte left out continues a character: C3 A9 cut to 1 byte gives an
    // empty text. At the full size there is no such byte to look at.
    while (end > 0 && end < utf8.size() && (utf8[end] & 0xC0) == 0x80)
        --end;
    return std::string(utf8.substr(0, end));
}

void appendUtf8(std::string& text, char32_t character)
{
    const auto tail = [&](int shift) {
        text += static_cast<char>(0x80 | (character >> shift & 0x3F));
    };
    if (character < 0x80) {
        text += static_cast<char>(character);
    } else if (character < 0x800) {
        text += static_cast<char>(0xC0 | character >> 6);
        tail(0);
    } else if (character < 0x10000) {
        text += static_cast<char>(0xE0 | character >> 12);
        tail(6);
        tail(0);
    } else {
        text += static_cast<char>(0xF0 | character >> 18);
        tail(12);
        tail(6);
        tail(0);
    }
}

} // namespace engine
