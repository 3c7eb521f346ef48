/*
 * Reads and writes typed members as JSON directly, with no tree in between. The writer appends to
 * a single text. The reader has one position that moves only forward: peek skips blanks, enter
 * takes an opening bracket, nextElement leads to the next element or takes the closing bracket,
 * and a read then takes one value. Errors are thrown from where they are found, so a model may be
 * filled in part by then.
 */
#include "engine/data/Model.h"

#include "engine/base/Utf8.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <limits>
#include <utility>

namespace engine {

std::vector<std::string> splitModelKeys(std::string_view list)
{
    // Starts with one empty key, so an empty list gives one key and not none. Blanks are dropped
    // because the macro's member list has them after its commas: "cmd, event_name" gives cmd and
    // event_name.
    std::vector<std::string> keys(1);
    for (const char c : list) {
        if (c == ',')
            keys.emplace_back();
        else if (!std::isspace(static_cast<unsigned char>(c)))
            keys.back() += c;
    }
    return keys;
}

void ModelWriter::write(double value)
{
    // The largest double has 309 digits before the point, so a sign and the NUL fit as well.
    char digits[400];
    std::snprintf(digits, sizeof digits, "%.0f", value);
    text += digits;
}

void ModelWriter::write(const std::string& value)
{
    text += '"';
    for (const char c : value) {
        if (c == '\0')
            break;
        // The two lists run in parallel: a newline is at index 4 of the first, and index 4 of the
        // second is n.
        constexpr std::string_view special = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
        if (const auto i = special.find(c); i != special.npos) {
            text += '\\';
            text += letters[i];
        } else if (static_cast<unsigned char>(c) < 0x20) {
            char code[8];
            std::snprintf(code, sizeof code, "\\u%04X", c);
            text += code;
        } else {
            text += c;
        }
    }
    text += '"';
}

namespace {
bool isBlank(char c)
{
    return c == ' ' || c == '\t' || c == '\n' || c == '\r';
}
bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

bool isTrueWord(const std::string& text)
{
    constexpr std::string_view word = "true";
    return text.size() == word.size() &&
           std::equal(text.begin(), text.end(), word.begin(),
                      [](unsigned char a, char b) { return std::tolower(a) == b; });
}

// The number that the text starts with, or 0.
double asNumber(const std::string& text)
{
    // Stays 0 when from_chars finds no number. Text after the number is ignored, so "12abc" gives
    // 12.
    double number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}
} // namespace

void ModelReader::fail(const std::string& why) const
{
    const std::string_view before = text.substr(0, at);
    const auto line = 1 + std::count(before.begin(), before.end(), '\n');
    const auto column = before.size() - (before.rfind('\n') + 1) + 1;
    throw ModelError("error at line :" + std::to_string(line) + " col :" + std::to_string(column) +
                     " msg:" + why);
}

char ModelReader::peek()
{
    while (at < text.size() && isBlank(text[at]))
        ++at;
    // The NUL stands for the end of the text. It matches no bracket, quote or comma, so the
    // callers' own checks turn it into an error.
    return at < text.size() ? text[at] : '\0';
}

void ModelReader::enter(char opening, const char* otherwise)
{
    if (peek() != opening)
        fail(otherwise);
    ++at;
    // Tells nextElement that no comma is due yet.
    first = true;
    // Nested values are read by recursion, so this bounds the stack. The closing bracket lowers
    // the depth again in nextElement.
    if (++depth > 500)
        fail("too deep");
}

bool ModelReader::nextElement(char closing)
{
    // Cleared before the element is read, as an inner container uses the same flag. That one
    // leaves it false when it closes, so the outer one then asks for a comma.
    const bool atStart = std::exchange(first, false);
    const char next = peek();
    if (next == closing) {
        ++at;
        --depth;
        return false;
    }
    if (atStart)
        return true;
    if (next != ',')
        fail(std::string("need , or ") + closing);
    // What follows isn't looked at here: in [1,] the next read meets the bracket and fails.
    ++at;
    return true;
}

std::string ModelReader::readKey()
{
    if (peek() != '"')
        fail("object key must be string");
    std::string key = readQuoted();
    if (peek() != ':')
        fail("need : after object key");
    ++at;
    return key;
}

std::string ModelReader::readQuoted()
{
    const auto readUnit = [this] {
        unsigned unit = 0;
        // Close to the end of the text there may be fewer than four characters. Then, or at a
        // character that is no hex digit, from_chars stops early and the escape is refused.
        const char* end = text.data() + std::min(at + 4, text.size());
        const auto done = std::from_chars(text.data() + at, end, unit, 16);
        if (done.ptr != text.data() + at + 4)
            fail("wrong \\u escape");
        at += 4;
        return static_cast<char16_t>(unit);
    };

    std::string result;
    // Steps over the opening quote, which the callers have seen already.
    ++at;
    while (at < text.size() && text[at] != '"') {
        if (text[at] != '\\') {
            result += text[at++];
            continue;
        }
        const char code = ++at < text.size() ? text[at++] : '\0';
        constexpr std::string_view letters = "\"\\/bfnrt", characters = "\"\\/\b\f\n\r\t";
        if (code == 'u') {
            std::u16string units(1, readUnit());
            // The other half of a character outside the basic plane follows as an escape of its
            // own.
            if (units[0] >= 0xD800 && units[0] < 0xDC00 && text.substr(at, 2) == "\\u") {
                at += 2;
                units += readUnit();
            }
            result += toUtf8(units);
        } else if (const auto i = letters.find(code); code && i != letters.npos) {
            result += characters[i];
        } else {
            fail("wrong escape");
        }
    }
    if (at == text.size())
        fail("string without end");
    ++at;
    return result;
}

ModelReader::Scalar ModelReader::readScalar()
{
    const char start = peek();
    if (start == '"')
        return {Scalar::quoted, readQuoted()};
    const std::size_t from = at;
    while (at < text.size() && !isBlank(text[at]) &&
           std::string_view(",:{}[]\"").find(text[at]) == std::string_view::npos)
        ++at;
    // Happens at the end of the text, and where a comma, colon or bracket stands in place of a
    // value.
    if (at == from)
        fail("need a value");
    std::string word(text.substr(from, at - from));
    if (start != '-' && !isDigit(start))
        return {Scalar::word, std::move(word)};
    double number;
    // Just checks that the number fills the whole word, so a bare 12abc is refused. The text is
    // kept, because a double would round 9007199254740993 before readInteger saw it.
    const auto done = std::from_chars(word.data(), word.data() + word.size(), number);
    if (done.ptr != word.data() + word.size())
        fail("wrong number");
    return {Scalar::number, std::move(word)};
}

std::int64_t ModelReader::readInteger(int bits, bool isSigned)
{
    const Scalar scalar = readScalar();
    // True gives 1 with or without quotes; false, null and other words give 0 below.
    if (scalar.kind != Scalar::number && isTrueWord(scalar.text))
        return 1;
    // A sign counts before a real number only.
    if (scalar.kind != Scalar::number && !(scalar.text.size() && isDigit(scalar.text[0])))
        return 0;

    const char* end = scalar.text.data() + scalar.text.size();
    // Integer from_chars would stop at the e and make 1 of 1e3, so such numbers go through double.
    // A fraction needs no such care: 2.9 stops at the point and gives 2.
    const bool exponent =
        scalar.kind == Scalar::number && scalar.text.find_first_of("eE") != std::string::npos;
    if (!isSigned && bits == 64 && !exponent) {
        std::uint64_t value = 0;
        if (std::from_chars(scalar.text.data(), end, value).ec == std::errc::result_out_of_range)
            value = std::numeric_limits<std::uint64_t>::max();
        // The upper half of the range travels as negative numbers, 18446744073709551615 as -1, and
        // the caller's cast to the unsigned type restores it.
        return static_cast<std::int64_t>(value);
    }

    using Limits = std::numeric_limits<std::int64_t>;
    std::int64_t value = 0;
    if (exponent) {
        const double number = asNumber(scalar.text);
        // The bounds lie a little inside the int64 range, which ends near 9.223e18, so the
        // conversion can't overflow.
        value = number >= 9.2e18    ? Limits::max()
                : number <= -9.2e18 ? Limits::min()
                                    : std::int64_t(number);
    } else if (std::from_chars(scalar.text.data(), end, value).ec ==
               std::errc::result_out_of_range) {
        value = scalar.text[0] == '-' ? Limits::min() : Limits::max();
    }
    // Must come before the shift below, which 64 bits would overflow.
    if (bits == 64)
        return value;
    // For 8 bits this is 128 when signed, giving -128 to 127, and 256 when unsigned, giving 0 to
    // 255. So 300 read into an unsigned byte becomes 255, and -5 becomes 0.
    const std::int64_t span = std::int64_t(1) << (isSigned ? bits - 1 : bits);
    return std::clamp<std::int64_t>(value, isSigned ? -span : 0, span - 1);
}

void ModelReader::read(bool& value)
{
    const Scalar scalar = readScalar();
    value = scalar.kind == Scalar::number ? asNumber(scalar.text) != 0 : isTrueWord(scalar.text);
}

void ModelReader::read(double& value)
{
    // Takes a number in quotes too, and gives 0 for null.
    value = asNumber(readScalar().text);
}

void ModelReader::read(float& value)
{
    value = static_cast<float>(asNumber(readScalar().text));
}

void ModelReader::read(std::string& value)
{
    Scalar scalar = readScalar();
    // A bare word does pass, so null is read as the text "null".
    if (scalar.kind == Scalar::number)
        fail("need a string, not a number");
    value = std::move(scalar.text);
}

void ModelReader::skipValue()
{
    // Goes through the same checks as a value that is wanted, so a malformed unknown member throws
    // too. The bracket is known when enter is called, so its empty message never appears.
    const char next = peek();
    if (next == '{') {
        enter('{', "");
        while (nextElement('}')) {
            readKey();
            skipValue();
        }
    } else if (next == '[') {
        enter('[', "");
        while (nextElement(']'))
            skipValue();
    } else {
        readScalar();
    }
}

} // namespace engine
