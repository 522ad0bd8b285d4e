#pragma once

// JSON and BSON documents as values, and their mapping to classes with a field list:
//
//     const Json reply = Json::parse(text);            // throws JsonError
//     for (const Json& row : reply["list"].items()) …  // a missing or mistyped member reads as empty
//     UserSetting setting = fromJson<UserSetting>(reply);
//     settings.setText("UserSetting", toJson(setting).text());

#include "engine/DateTime.h"
#include "engine/Enum.h"
#include "engine/FixedText.h"
#include "engine/Slots.h"

#include <cmath>
#include <concepts>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

/// Invalid JSON, or JSON with unexpected contents.
struct JsonError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

class Json
{
public:
    using Bytes = std::vector<uint8_t>;
    using Items = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>; // in document order

    Json() noexcept; // null
    Json(std::nullptr_t) : Json() {}
    Json(bool value);
    Json(int64_t value);
    Json(double value);
    template <std::integral T>
        requires(!std::same_as<T, bool> && !std::same_as<T, int64_t>)
    Json(T value) : Json(static_cast<int64_t>(value))
    {
    }
    Json(float value) : Json(static_cast<double>(value)) {}
    Json(std::string value);
    Json(std::string_view value);
    Json(const char* value);
    Json(Bytes value);
    Json(Items value);
    // Defined in the source, like everything that visits the variant: otherwise each user compiles it again.
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();
    /// Creates an object: Json::object({{"account", id}, {"type", 3}}).
    static Json object(Members members = {});
    static Json array(Items items = {});

    static Json parse(std::string_view text);
    static Json parseBson(std::span<const uint8_t> document);
    /// Serializes the value. `indentation`: spaces per level; -1: all on one line, without spaces between values. Invalid UTF-8
    /// is replaced.
    std::string text(int indentation = -1) const;
    Bytes bson() const; // for objects only

    bool isNull() const;
    bool isBool() const;
    bool isInteger() const;
    bool isNumber() const;
    bool isText() const;
    bool isArray() const;
    bool isObject() const;

    // Return the value, or `fallback` for another type. Numbers, and texts that contain a number or truth value, are converted.
    int64_t toInt(int64_t fallback = 0) const;
    double toDouble(double fallback = 0) const;
    bool toBool(bool fallback = false) const;
    std::string toText(std::string fallback = {}) const; // a number becomes its digits
    const Bytes& bytes() const;
    const Items& items() const;
    const Members& members() const;

    size_t size() const;
    bool has(std::string_view key) const;
    const Json& operator[](std::string_view key) const;
    template <std::integral Index> const Json& operator[](Index index) const { return at(static_cast<size_t>(index)); }

    // Add a member or an element. Null becomes an object or array.
    void set(std::string_view key, Json value);
    void add(Json value);

    friend bool operator==(const Json& a, const Json& b);

private:
    const Json& at(size_t index) const;

    std::variant<std::monostate, bool, int64_t, double, std::string, Bytes, Items, Members> value_;
};

// ---- Mapping: a member without a key keeps its value, an unknown key is ignored, a value of another type throws a JsonError
// that names the member.

template <class T> Json toJson(const T& value);
template <class T> void fromJson(const Json& json, T& value);
template <class T> T fromJson(const Json& json)
{
    T value{};
    fromJson(json, value);
    return value;
}

namespace json_detail
{
[[noreturn]] void wrongKind(const Json& json, const char* wanted);
[[noreturn]] void failedAt(const std::string& place, const JsonError& error);
/// Reads a date: ticks, as toJson() writes them, or a text such as "2024-05-31" or "2024-05-31T12:00:00Z".
DateTime readDate(const Json& json);

template <class T>
concept Pointer = requires(T& p) {
    *p;
    p.reset();
};
template <class T>
concept Map = requires { typename T::mapped_type; };
template <class T>
concept Growing = requires(T& list) {
    list.emplace_back();
    list.clear();
};
template <class F> void at(const std::string& place, F&& function)
{
    try {
        function();
    } catch (const JsonError& error) {
        failedAt(place, error);
    }
}
} // namespace json_detail

template <class T> Json toJson(const T& value)
{
    using namespace json_detail;
    if constexpr (std::same_as<T, Json> || std::same_as<T, Json::Bytes>) {
        return value;
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<std::underlying_type_t<T>>(value);
    } else if constexpr (std::is_arithmetic_v<T>) {
        return value;
    } else if constexpr (AnyText<T>) {
        return viewOf(value);
    } else if constexpr (std::same_as<T, DateTime> || std::same_as<T, TimeSpan>) {
        return value.ticks;
    } else if constexpr (WithFields<T>) {
        Json json = Json::object();
        forEachField(value, [&](const char* name, const auto& field) { json.set(name, toJson(field)); });
        return json;
    } else if constexpr (Pointer<T>) {
        return value ? toJson(*value) : Json();
    } else if constexpr (Map<T>) {
        Json json = Json::object();
        for (const auto& [key, item] : value) json.set(key, toJson(item));
        return json;
    } else {
        Json json = Json::array();
        for (const auto& item : value) json.add(toJson(item));
        return json;
    }
}

template <class T> void fromJson(const Json& json, T& value)
{
    using namespace json_detail;
    if constexpr (std::same_as<T, Json>) {
        value = json;
    } else if constexpr (std::same_as<T, Json::Bytes>) {
        value = json.bytes();
    } else if constexpr (std::is_enum_v<T>) {
        if constexpr (NamedEnum<T>) {
            auto found = json.isText() ? enumValue<T>(json.toText()) : std::nullopt;
            if (!found) found = enumValue<T>(fromJson<int64_t>(json));
            if (!found) wrongKind(json, "a value that there is");
            value = *found;
        } else {
            value = static_cast<T>(fromJson<std::underlying_type_t<T>>(json));
        }
    } else if constexpr (std::same_as<T, bool>) {
        if (!json.isBool() && !json.isNumber()) wrongKind(json, "true or false");
        value = json.toBool();
    } else if constexpr (std::is_arithmetic_v<T>) {
        const double number = json.toDouble(NAN);
        if (number != number) wrongKind(json, "a number");
        if constexpr (std::integral<T>)
            value = static_cast<T>(json.toInt());
        else if (const T real = static_cast<T>(number); std::isfinite(real))
            value = real;
        else
            wrongKind(json, "a smaller number");
    } else if constexpr (AnyText<T>) {
        if (json.isArray() || json.isObject()) wrongKind(json, "a text");
        value = T(json.toText());
    } else if constexpr (std::same_as<T, DateTime>) {
        value = readDate(json);
    } else if constexpr (std::same_as<T, TimeSpan>) {
        value.ticks = json.toInt();
    } else if constexpr (WithFields<T>) {
        if (json.isNull()) return;
        if (!json.isObject()) wrongKind(json, "an object");
        forEachField(value, [&](const char* name, auto& field) {
            if (json.has(name)) at(name, [&] { fromJson(json[name], field); });
        });
    } else if constexpr (Pointer<T>) {
        if (json.isNull()) return value.reset();
        using Element = std::remove_cvref_t<decltype(*value)>;
        if constexpr (requires { value.emplace(); })
            value.emplace();
        else
            value = T(new Element());
        fromJson(json, *value);
    } else if constexpr (Map<T>) {
        if (!json.isObject() && !json.isNull()) wrongKind(json, "an object");
        value.clear();
        for (const auto& [key, item] : json.members())
            at(key, [&] { fromJson(item, value[typename T::key_type(key)]); });
    } else {
        if (!json.isArray() && !json.isNull()) wrongKind(json, "an array");
        const auto& items = json.items();
        if constexpr (Growing<T>) value = T(items.size());
        for (size_t i = 0; i < items.size() && i < std::size(value); ++i)
            at(std::to_string(i), [&] { fromJson(items[i], value[i]); });
    }
}
