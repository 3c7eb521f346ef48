#include "engine/files/PropertyList.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <expat.h>
#include <memory>

namespace engine {

namespace {
// Builds the value from the parser's events. Open dictionaries and arrays stand on a stack.
struct Builder {
    struct Level {
        bool isMap;
        ValueMap map;
        ValueVector vector;
        std::string key;
    };
    std::vector<Level> levels;
    std::string text;
    Value result;
    bool broken = false;

    void open(std::string_view element)
    {
        text.clear();
        // Deeper than any list of ours; a value that deep could not be destroyed safely either.
        if (levels.size() > 200)
            broken = true;
        else if (element == "dict" || element == "array")
            levels.push_back({element == "dict", {}, {}, {}});
    }

    void close(std::string_view element)
    {
        if (broken || element == "plist")
            return;
        if (element == "key") {
            if (!levels.empty())
                levels.back().key = text;
        } else if (element == "dict" || element == "array") {
            Level done = std::move(levels.back());
            levels.pop_back();
            put(done.isMap ? Value(std::move(done.map)) : Value(std::move(done.vector)));
        } else if (element == "integer") {
            put(Value(Value(text).asInt()));
        } else if (element == "real") {
            put(Value(Value(text).asDouble()));
        } else if (element == "true" || element == "false") {
            put(Value(element == "true"));
        } else {
            put(Value(text));
        }
        text.clear();
    }

    void put(Value value)
    {
        if (levels.empty())
            result = std::move(value);
        else if (levels.back().isMap)
            levels.back().map.insert_or_assign(levels.back().key, std::move(value));
        else
            levels.back().vector.push_back(std::move(value));
    }
};
} // namespace

Value parsePropertyList(std::string_view xml)
{
    Builder builder;
    std::unique_ptr<XML_ParserStruct, void (*)(XML_Parser)> parser(XML_ParserCreate("UTF-8"),
                                                                   XML_ParserFree);
    XML_SetUserData(parser.get(), &builder);
    XML_SetElementHandler(
        parser.get(),
        [](void* data, const XML_Char* name, const XML_Char**) {
            static_cast<Builder*>(data)->open(name);
        },
        [](void* data, const XML_Char* name) { static_cast<Builder*>(data)->close(name); });
    XML_SetCharacterDataHandler(parser.get(), [](void* data, const XML_Char* text, int length) {
        static_cast<Builder*>(data)->text.append(text, length);
    });
    const auto status = XML_Parse(parser.get(), xml.data(), static_cast<int>(xml.size()), true);
    if (status != XML_STATUS_OK) {
        log("broken property list, line %lu: %s", XML_GetCurrentLineNumber(parser.get()),
            XML_ErrorString(XML_GetErrorCode(parser.get())));
        return Value();
    }
    return builder.broken ? Value() : std::move(builder.result);
}

Value readPropertyList(const std::string& name)
{
    const std::string text = files().readText(name);
    if (text.empty())
        return Value();
    Value value = parsePropertyList(text);
    if (value.isNull())
        log("no property list in %s", name.c_str());
    return value;
}

std::string escapeXml(const std::string& text)
{
    std::string result;
    for (const char c : text) {
        switch (c) {
        case '&':
            result += "&amp;";
            break;
        case '<':
            result += "&lt;";
            break;
        case '>':
            result += "&gt;";
            break;
        case '"':
            result += "&quot;";
            break;
        case '\t':
        case '\n':
        case '\r':
            result += "&#" + std::to_string(int(c)) + ";";
            break;
        default:
            result += c;
        }
    }
    return result;
}

std::map<std::string, std::string> readTexts(const std::string& name)
{
    std::map<std::string, std::string> texts;
    const Value list = readPropertyList(name);
    for (const auto& [key, value] : list.asMap())
        texts.emplace(key, value.asString());
    return texts;
}

} // namespace engine
