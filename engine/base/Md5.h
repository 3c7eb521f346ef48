#pragma once

#include <string>
#include <string_view>

namespace engine {

// 32 lower-case hexadecimal characters. For checksums that others fixed, never for secrets.
std::string md5(std::string_view bytes);

} // namespace engine
