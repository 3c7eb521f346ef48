#pragma once

#include <cstdint>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

// Declares the members that a model is written and read by, in the order in which they are written:
//
//     struct Header {
//         std::string cmd, event_name;
//         MODEL_FIELDS(cmd, event_name)
//     };
#define MODEL_FIELDS(...) MODEL_FIELDS_AS(#__VA_ARGS__, __VA_ARGS__)

// The same where the JSON keys, listed in one text with commas between, differ from the members.
#define MODEL_FIELDS_AS(KEYS, ...)                                                                 \
    static const std::vector<std::string>& modelKeys()                                             \
    {                                                                                              \
        static const std::vector<std::string> keys = ::engine::splitModelKeys(KEYS);               \
        return keys;                                                                               \
    }                                                                                              \
    auto modelFields()                                                                             \
    {                                                                                              \
        return std::tie(__VA_ARGS__);                                                              \
    }                                                                                              \
    auto modelFields() const                                                                       \
    {                                                                                              \
        return std::tie(__VA_ARGS__);                                                              \
    }

namespace engine {

std::vector<std::string> splitModelKeys(std::string_view list);

template <class T>
concept Model = requires
{
    T::modelKeys();
};

// What readModel throws: "error at line :2 col :7 msg:..."
class ModelError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Writes a model as the server and the message checksum want it: no blanks, members in declared
// order, bools as 1 and 0, floats rounded to whole numbers with halves to even, map keys in byte
// order, a text up to its first NUL. A field is a bool, a whole number, an enumeration, a float or
// double, a text, a model, or a vector or map of these.
class ModelWriter {
public:
    std::string text;

    void write(bool value) { text += value ? '1' : '0'; }
    void write(double value);
    void write(const std::string& value);
    template <class T>
    requires std::is_integral_v<T>
    void write(T value) { text += std::to_string(value); }
    template <class T>
    requires std::is_enum_v<T>
    void write(T value) { text += std::to_string(static_cast<std::uint32_t>(value)); }
    template <class T> void write(const std::vector<T>& values)
    {
        text += '[';
        for (const T& value : values) {
            separate();
            write(value);
        }
        text += ']';
    }
    template <class T> void write(const std::map<std::string, T>& values)
    {
        text += '{';
        for (const auto& [key, value] : values)
            writeMember(key, value);
        text += '}';
    }
    template <Model T> void write(const T& model)
    {
        text += '{';
        std::apply(
            [&](const auto&... fields) {
                std::size_t i = 0;
                (writeMember(T::modelKeys().at(i++), fields), ...);
            },
            model.modelFields());
        text += '}';
    }

private:
    void separate()
    {
        if (text.back() != '[' && text.back() != '{')
            text += ',';
    }
    template <class T> void writeMember(const std::string& key, const T& value)
    {
        separate();
        write(key);
        text += ':';
        write(value);
    }
};

// Reads a model back, forgivingly: unknown members are skipped, absent ones keep their value, and
// numbers may stand in quotes. Throws ModelError where the text has no reading at all.
class ModelReader {
public:
    explicit ModelReader(std::string_view text) : text(text) {}

    void read(bool& value);
    void read(float& value);
    void read(double& value);
    void read(std::string& value);
    template <class T>
    requires std::is_integral_v<T>
    void read(T& value) { value = static_cast<T>(readInteger(sizeof(T) * 8, std::is_signed_v<T>)); }
    template <class T>
    requires std::is_enum_v<T>
    void read(T& value) { value = static_cast<T>(readInteger(32, true)); }
    template <class T> void read(std::vector<T>& values)
    {
        values.clear();
        enter('[', "read array must start with [!");
        while (nextElement(']')) {
            T value{};
            read(value);
            values.push_back(std::move(value));
        }
    }
    template <class T> void read(std::map<std::string, T>& values)
    {
        values.clear();
        enter('{', "read object must start with {!");
        while (nextElement('}'))
            read(values[readKey()]);
    }
    template <Model T> void read(T& model)
    {
        enter('{', "read object must start with {!");
        while (nextElement('}')) {
            const std::string key = readKey();
            const bool known = std::apply(
                [&](auto&... fields) {
                    std::size_t i = 0;
                    return ((key == T::modelKeys().at(i++) && (read(fields), true)) || ...);
                },
                model.modelFields());
            if (!known)
                skipValue();
        }
    }

private:
    struct Scalar {
        enum { quoted, word, number } kind;
        std::string text;
    };

    [[noreturn]] void fail(const std::string& why) const;
    char peek();
    void enter(char opening, const char* otherwise);
    bool nextElement(char closing);
    std::string readKey();
    std::string readQuoted();
    Scalar readScalar();
    std::int64_t readInteger(int bits, bool isSigned);
    void skipValue();

    std::string_view text;
    std::size_t at = 0;
    int depth = 0;
    bool first = false; // right after an opening bracket
};

template <Model T> std::string writeModel(const T& model)
{
    ModelWriter writer;
    writer.write(model);
    return std::move(writer.text);
}

template <Model T> T readModel(std::string_view text)
{
    T model;
    ModelReader(text).read(model);
    return model;
}

} // namespace engine
