#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

namespace engine {

class Value;
using ValueVector = std::vector<Value>;
using ValueMap = std::map<std::string, Value>;
using ValueMapIntKey = std::map<int, Value>;

// A value that knows its kind. Scalars convert into each other: the text "12" is the int 12, the
// int 0 is the text "0", the texts "0" and "false" are false.
class Value {
public:
    // The numbers are stored and sent.
    enum class Kind {
        none,
        byte,
        integer,
        unsignedInteger,
        real,
        doubleReal,
        boolean,
        text,
        vector,
        map,
        intKeyMap
    };

    Value() = default;
    explicit Value(unsigned char value) : held(value) {}
    explicit Value(int value) : held(value) {}
    explicit Value(unsigned value) : held(value) {}
    explicit Value(float value) : held(value) {}
    explicit Value(double value) : held(value) {}
    explicit Value(bool value) : held(value) {}
    explicit Value(const char* value) : held(std::string(value)) {}
    explicit Value(std::string value) : held(std::move(value)) {}
    explicit Value(ValueVector value) : held(std::move(value)) {}
    explicit Value(ValueMap value) : held(std::move(value)) {}
    explicit Value(ValueMapIntKey value) : held(std::move(value)) {}

    Kind getType() const { return static_cast<Kind>(held.index()); }
    bool isNull() const { return getType() == Kind::none; }

    int asInt() const;
    unsigned asUnsignedInt() const;
    float asFloat() const;
    double asDouble() const;
    bool asBool() const;
    // Integers in decimal, float with 7 and double with 16 decimals, "true" or "false".
    std::string asString() const;

    // Empty for any other kind.
    const ValueVector& asVector() const;
    const ValueMap& asMap() const;

    bool operator==(const Value&) const = default;

private:
    std::variant<std::monostate, unsigned char, int, unsigned, float, double, bool, std::string,
                 ValueVector, ValueMap, ValueMapIntKey>
        held;
};

} // namespace engine
