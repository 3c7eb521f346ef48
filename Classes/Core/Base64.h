#pragma once

#include <string>
#include <string_view>

// Bytes as text: letters, digits, "+" and "/", filled up with "=".
std::string base64_encode(std::string_view bytes);
// Reads up to the first other character.
std::string base64_decode(std::string_view text);
