/*
 * Converts the scalar held in a Value into whichever type the caller asks for. Numeric reads
 * mostly go through asDouble, which parses texts and gives 0 for containers and for nothing; the
 * narrower types then limit its result to their range. Ints and unsigned values skip that step
 * between each other and keep their bits instead. A read of the wrong kind yields a neutral
 * result, not an error.
 */
#include "engine/base/Value.h"

#include <charconv>
#include <cstdint>
#include <cstdio>
#include <limits>

namespace engine {

namespace {
// The number that a text starts with; "true" counts as 1.
double leadingNumber(const std::string& text)
{
    if (text == "true")
        return 1;
    std::size_t start = text.find_first_not_of(" \t\r\n");
    if (start == std::string::npos)
        return 0;
    // from_chars accepts neither leading blanks nor a plus sign, so both are skipped here.
    start += text[start] == '+';
    // Words such as "info" would read as infinity.
    if (text.find_first_of("0123456789", start) > start + 2)
        return 0;
    // Stays 0 if nothing can be read or the number is out of range. What follows the number is
    // ignored: "12abc" gives 12.
    double number = 0;
    std::from_chars(text.data() + start, text.data() + text.size(), number);
    return number;
}

// Limits before it casts, because casting a double that the integer type can't hold is undefined.
// Not-a-number, the one value unequal to itself, becomes 0.
template <class Number> Number limited(double number)
{
    using Limits = std::numeric_limits<Number>;
    if (number != number)
        return 0;
    if (number <= static_cast<double>(Limits::lowest()))
        return Limits::lowest();
    if (number >= static_cast<double>(Limits::max()))
        return Limits::max();
    return static_cast<Number>(number);
}

std::string fixed(double number, int decimals)
{
    // Room for the largest double: a sign, 309 digits, the point, 16 decimals and the closing
    // zero.
    char text[400];
    std::snprintf(text, sizeof text, "%.*f", decimals, number);
    return text;
}
} // namespace

double Value::asDouble() const
{
    return std::visit(
        [](const auto& value) -> double {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_arithmetic_v<T>)
                return value;
            else if constexpr (std::is_same_v<T, std::string>)
                return leadingNumber(value);
            else
                return 0;
        },
        held);
}

int Value::asInt() const
{
    // Unsigned values that are too big wrap, as colours stored in ints rely on it.
    if (const auto* value = std::get_if<unsigned>(&held))
        return static_cast<int>(*value);
    return limited<int>(asDouble());
}

unsigned Value::asUnsignedInt() const
{
    // The int -1 becomes 4294967295, the reverse of asInt, whereas a double or a text of -1 is
    // limited to 0.
    if (const auto* value = std::get_if<int>(&held))
        return static_cast<unsigned>(*value);
    return limited<unsigned>(asDouble());
}

float Value::asFloat() const
{
    return static_cast<float>(asDouble());
}

bool Value::asBool() const
{
    // Texts are not read as numbers here: "no" and "0.0" are true, though asDouble gives 0 for
    // both.
    if (const auto* text = std::get_if<std::string>(&held))
        return !text->empty() && *text != "0" && *text != "false";
    return asDouble() != 0;
}

std::string Value::asString() const
{
    switch (getType()) {
    case Kind::none:
    case Kind::vector:
    case Kind::map:
    case Kind::intKeyMap:
        return "";
    case Kind::byte:
    case Kind::integer:
    case Kind::unsignedInteger:
        // 64 bits hold the whole unsigned range, and a double carries each 32-bit integer exactly.
        return std::to_string(static_cast<std::int64_t>(asDouble()));
    case Kind::real:
        return fixed(asDouble(), 7);
    case Kind::doubleReal:
        return fixed(asDouble(), 16);
    case Kind::boolean:
        return asBool() ? "true" : "false";
    case Kind::text:
        return std::get<std::string>(held);
    }
    return "";
}

const ValueVector& Value::asVector() const
{
    // Outlives the call, so that a reference to it can be returned for the other kinds.
    static const ValueVector none;
    const auto* value = std::get_if<ValueVector>(&held);
    return value ? *value : none;
}

const ValueMap& Value::asMap() const
{
    static const ValueMap none;
    const auto* value = std::get_if<ValueMap>(&held);
    return value ? *value : none;
}

} // namespace engine
