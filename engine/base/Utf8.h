#pragma once

#include <string>
#include <string_view>

namespace engine {

// Bytes or halves that stand for no character become U+FFFD.
std::u16string toUtf16(std::string_view utf8);
std::string toUtf8(std::u16string_view utf16);

void appendUtf8(std::string& text, char32_t character);
// As much of its beginning as fits into so many bytes, cut between two characters.
std::string cutToBytes(std::string_view utf8, std::size_t most);

} // namespace engine
