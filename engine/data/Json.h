#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

// A JSON value. Reading never fails: a member or element that is missing, or of another kind, gives
// the default. Whole numbers keep all their 64 bits, and objects the order of their members.
class Json {
public:
    using Array = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>;

    // Nothing when the text is not one valid JSON value.
    static std::optional<Json> parse(std::string_view text);
    // Compact. Gives "" for a value that JSON can't hold, such as an infinite number.
    std::string write() const;

    Json() = default;
    Json(bool value) : held(value) {}
    Json(int value) : held(std::int64_t(value)) {}
    Json(unsigned value) : held(std::int64_t(value)) {}
    Json(long value) : held(std::int64_t(value)) {}
    Json(long long value) : held(std::int64_t(value)) {}
    Json(unsigned long value) { setUnsigned(value); }
    Json(unsigned long long value) { setUnsigned(value); }
    Json(double value) : held(value) {}
    Json(const char* value) : held(std::string(value)) {}
    Json(std::string value) : held(std::move(value)) {}
    Json(Array values) : held(std::move(values)) {}
    static Json array() { return Json(Array()); }
    static Json object();

    bool isNull() const { return held.index() == 0; }
    bool isBool() const { return std::holds_alternative<bool>(held); }
    bool isNumber() const { return isInteger() || std::holds_alternative<double>(held); }
    bool isInteger() const;
    bool isString() const { return std::holds_alternative<std::string>(held); }
    bool isArray() const { return std::holds_alternative<Array>(held); }
    bool isObject() const { return std::holds_alternative<Members>(held); }

    // A number out of the type's range also gives the default; a fraction is cut off toward zero.
    bool asBool(bool otherwise = false) const;
    int asInt(int otherwise = 0) const;
    std::int64_t asInt64(std::int64_t otherwise = 0) const;
    double asDouble(double otherwise = 0) const;
    std::string asString(const std::string& otherwise = "") const;

    // Elements or members.
    std::size_t size() const;
    const Array& elements() const;
    const Members& members() const;
    // A null value when there is none. Of two members with one name, the first.
    const Json& operator[](std::size_t index) const;
    const Json& operator[](int index) const { return (*this)[std::size_t(index)]; }
    const Json& operator[](std::string_view name) const;
    const Json& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    bool has(std::string_view name) const;

    // Turn a null value into an object or array. A new member goes to the end.
    Json& set(std::string_view name, Json value);
    // Doesn't look whether the object has that name already.
    Json& append(std::string name, Json value);
    Json& add(Json value);

    bool operator==(const Json&) const = default;

private:
    void setUnsigned(std::uint64_t value);
    // Unsigned only where the signed type is too small.
    std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string, Array,
                 Members>
        held;
};

} // namespace engine
