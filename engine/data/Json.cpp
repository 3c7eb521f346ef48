/*
 * Turns JSON text into a tree of values and back, and looks up and changes what the tree holds.
 * RapidJSON's reader reports the text piece by piece to a handler, which keeps the unfinished
 * containers on a stack and moves each finished value into the one around it. Writing walks the
 * tree recursively and gives up at the first value that can't be written. Lookups that find
 * nothing return a default or a shared empty value, and changes to a value of the wrong kind do
 * nothing.
 */
#include "engine/data/Json.h"

#include <cmath>
#include <limits>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

namespace engine {

namespace {
// Deeper values are refused: destroying or writing them could use up a thread's stack.
constexpr std::size_t deepest = 500;

// Receives the reader's events; a false result stops the parse. For {"a":[1]} the key a is stored,
// the array is opened above the object, 1 goes into the array, and at its end the array is
// appended to the object under a.
struct Builder : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
    Json result;
    // Containers still being filled, the outermost first.
    std::vector<Json> open;
    std::vector<std::string> names;

    bool put(Json value)
    {
        if (open.empty())
            result = std::move(value);
        else if (open.back().isArray())
            open.back().add(std::move(value));
        else {
            // The last name belongs to this object, since an inner object has used up its own
            // names by the time it ends. Appending keeps repeated names and spares a search for
            // each member.
            open.back().append(std::move(names.back()), std::move(value));
            names.pop_back();
        }
        return true;
    }
    bool start(Json container)
    {
        open.push_back(std::move(container));
        // 500 levels pass, and the 501st ends the parse.
        return open.size() <= deepest;
    }
    bool end()
    {
        // Taken off the stack before put, which then finds the surrounding container on top, or
        // none for the outermost.
        Json done = std::move(open.back());
        open.pop_back();
        return put(std::move(done));
    }

    bool Null() { return put(Json()); }
    bool Bool(bool value) { return put(value); }
    bool Int(int value) { return put(value); }
    // The reader reports numbers without a minus as unsigned. The constructors store them as
    // signed where they fit, so a parsed 5 equals Json(5).
    bool Uint(unsigned value) { return put(value); }
    bool Int64(std::int64_t value) { return put(value); }
    bool Uint64(std::uint64_t value) { return put(value); }
    bool Double(double value) { return put(value); }
    bool String(const char* text, rapidjson::SizeType length, bool)
    {
        return put(std::string(text, length));
    }
    bool Key(const char* text, rapidjson::SizeType length, bool)
    {
        names.emplace_back(text, length);
        return true;
    }
    bool StartObject() { return start(Json::object()); }
    bool EndObject(rapidjson::SizeType) { return end(); }
    bool StartArray() { return start(Json::array()); }
    bool EndArray(rapidjson::SizeType) { return end(); }
};

using Writer = rapidjson::Writer<rapidjson::StringBuffer>;

bool writeText(Writer& writer, const std::string& text)
{
    return writer.String(text.data(), static_cast<rapidjson::SizeType>(text.size()));
}
} // namespace

std::optional<Json> Json::parse(std::string_view text)
{
    Builder builder;
    // Bounded by the size, because a string_view need not end in a NUL.
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    // The iterative parser keeps nesting off the call stack. Anything but blanks after the value
    // is an error as well.
    if (!reader.Parse<rapidjson::kParseIterativeFlag>(stream, builder))
        return std::nullopt;
    return std::move(builder.result);
}

std::string Json::write() const
{
    rapidjson::StringBuffer buffer;
    Writer writer(buffer);
    // A lambda can't call itself by name, so it is handed to itself as the first argument.
    const auto put = [&writer](const auto& put, const Json& json) -> bool {
        return std::visit(
            [&](const auto& value) {
                using T = std::decay_t<decltype(value)>;
                if constexpr (std::is_same_v<T, std::monostate>) {
                    return writer.Null();
                } else if constexpr (std::is_same_v<T, bool>) {
                    return writer.Bool(value);
                } else if constexpr (std::is_same_v<T, std::int64_t>) {
                    return writer.Int64(value);
                } else if constexpr (std::is_same_v<T, std::uint64_t>) {
                    return writer.Uint64(value);
                } else if constexpr (std::is_same_v<T, double>) {
                    // False for infinity and NaN, which JSON has no form for.
                    return writer.Double(value);
                } else if constexpr (std::is_same_v<T, std::string>) {
                    return writeText(writer, value);
                } else if constexpr (std::is_same_v<T, Array>) {
                    bool good = writer.StartArray();
                    // After a failure the remaining elements are passed over without being
                    // written.
                    for (const Json& element : value)
                        good = good && put(put, element);
                    return good && writer.EndArray();
                } else {
                    bool good = writer.StartObject();
                    for (const auto& [name, member] : value)
                        good = good && writeText(writer, name) && put(put, member);
                    return good && writer.EndObject();
                }
            },
            json.held);
    };
    // What the buffer holds by then is incomplete and is dropped.
    if (!put(put, *this))
        return "";
    return std::string(buffer.GetString(), buffer.GetSize());
}

Json Json::object()
{
    Json json;
    json.held = Members();
    return json;
}

void Json::setUnsigned(std::uint64_t value)
{
    // One number must have one form, because values of different alternatives never compare equal.
    // 9223372036854775807 is still signed, and 9223372036854775808 is the first to be unsigned.
    if (value <= std::uint64_t(std::numeric_limits<std::int64_t>::max()))
        held = static_cast<std::int64_t>(value);
    else
        held = value;
}

bool Json::isInteger() const
{
    return std::holds_alternative<std::int64_t>(held) ||
           std::holds_alternative<std::uint64_t>(held);
}

bool Json::asBool(bool otherwise) const
{
    const bool* value = std::get_if<bool>(&held);
    // Nothing is converted: the number 1 gives the default.
    return value ? *value : otherwise;
}

std::int64_t Json::asInt64(std::int64_t otherwise) const
{
    if (const auto* value = std::get_if<std::int64_t>(&held))
        return *value;
    // This is 2^63, which a double holds exactly, while the largest int64 would be rounded up to
    // it. Hence the upper test is strict and the lower one is not. NaN fails both. A value held as
    // unsigned is too large by the rule of setUnsigned and so gets the default.
    constexpr double limit = 9223372036854775808.0;
    const auto* value = std::get_if<double>(&held);
    return value && *value >= -limit && *value < limit ? static_cast<std::int64_t>(*value)
                                                       : otherwise;
}

int Json::asInt(int otherwise) const
{
    const std::int64_t value = asInt64(otherwise);
    // The way through int and back shows a loss: 4294967297 turns into 1, which differs, so the
    // default is given.
    return value == static_cast<int>(value) ? static_cast<int>(value) : otherwise;
}

double Json::asDouble(double otherwise) const
{
    if (const auto* value = std::get_if<double>(&held))
        return *value;
    // Whole numbers beyond 2^53 may be rounded: 9007199254740993 becomes 9007199254740992.
    if (const auto* value = std::get_if<std::int64_t>(&held))
        return static_cast<double>(*value);
    if (const auto* value = std::get_if<std::uint64_t>(&held))
        return static_cast<double>(*value);
    return otherwise;
}

std::string Json::asString(const std::string& otherwise) const
{
    const auto* value = std::get_if<std::string>(&held);
    return value ? *value : otherwise;
}

std::size_t Json::size() const
{
    // Kinds other than object and array have size 0, since elements() is empty for them.
    return isObject() ? members().size() : elements().size();
}

const Json::Array& Json::elements() const
{
    // Static, so that the reference stays good after the return.
    static const Array none;
    const auto* value = std::get_if<Array>(&held);
    return value ? *value : none;
}

const Json::Members& Json::members() const
{
    static const Members none;
    const auto* value = std::get_if<Members>(&held);
    return value ? *value : none;
}

namespace {
// Returned by reference for whatever is missing, so json["a"]["b"][0] can be read even when there
// is no "a".
const Json nothing;
}

const Json& Json::operator[](std::size_t index) const
{
    // A negative int arrives here as a huge index and finds nothing.
    return index < elements().size() ? elements()[index] : nothing;
}

const Json& Json::operator[](std::string_view name) const
{
    for (const auto& [key, value] : members())
        if (key == name)
            return value;
    return nothing;
}

bool Json::has(std::string_view name) const
{
    // Tells a member that holds null from one that is missing, which operator[] can't.
    for (const auto& member : members())
        if (member.first == name)
            return true;
    return false;
}

Json& Json::append(std::string name, Json value)
{
    if (isNull())
        held = Members();
    if (auto* own = std::get_if<Members>(&held))
        own->emplace_back(std::move(name), std::move(value));
    return *this;
}

Json& Json::set(std::string_view name, Json value)
{
    // A new value takes the old one's place in the order, and of repeated names just the first is
    // changed. Append deals with a null value and a new name.
    if (auto* own = std::get_if<Members>(&held))
        for (auto& [key, old] : *own)
            if (key == name) {
                old = std::move(value);
                return *this;
            }
    return append(std::string(name), std::move(value));
}

Json& Json::add(Json value)
{
    if (isNull())
        held = Array();
    if (auto* own = std::get_if<Array>(&held))
        own->push_back(std::move(value));
    return *this;
}

} // namespace engine
