#pragma once

#include "engine/base/Value.h"

#include <map>
#include <string>
#include <string_view>

namespace engine {

// Reads an XML property list: dictionaries become maps, arrays vectors, <integer> int, <real>
// double, <true/> and <false/> bool, everything else text. A broken text gives an empty value.
Value parsePropertyList(std::string_view xml);

// The file of that name; an empty value when it is missing or broken, which is logged.
Value readPropertyList(const std::string& name);
// For files that are one flat dictionary of texts, such as languages.
std::map<std::string, std::string> readTexts(const std::string& name);

// A text as it stands between tags or quotes.
std::string escapeXml(const std::string& text);

} // namespace engine
