#pragma once

// String formatting with numbered placeholders:
//
//     StringMng::Format("{0}/{1}", 3, 10)            "3/10"
//     StringMng::Format(table.text(717), level)      an argument is a number, text, truth value, date, enumeration,
//                                                    Json, or anything with a ToString()
//     StringMng::Format("{0} {1}", values)           all of a vector; of various kinds: a Json::Items
//
//     {0}                            the argument as it is; an enumeration by its name
//     {0,5} {0,-5}                   at least five characters wide, to the right or to the left
//     {0:F1} {0:0.00}                a number with exactly so many decimals
//     {0:N0} {0:0,0} {0:#,0.##}      in groups of thousands; the last has at most two decimals
//     {0:D2} {0:00}                  with zeros in front
//     {0:x} {0:X8}                   hexadecimal
//     {0:+0;-0;0}                    one pattern each for more than, less than, and exactly zero
//     {0:C} {0:t}                    money; the time of day, short
//     {{ }}                          a brace
//
// Formats come from tables and translations: a placeholder that cannot be filled stays unchanged, and is logged once. Can be
// used on any thread.

#include "engine/DateTime.h"
#include "engine/Enum.h"

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class Culture;
class Json;

class StringMng
{
public:
    class Value;

    template <class... Args> static std::string Format(std::string_view format, const Args&... args);
    template <class T> static std::string Format(std::string_view format, const std::vector<T>& args);
    /// Formats with this culture instead of the player's.
    template <class... Args>
    static std::string Format(const Culture& culture, std::string_view format, const Args&... args);

    /// Whether the text is empty or "null", ignoring case.
    static bool IsEmpty(std::string_view str);
    static bool IsValid(std::string_view str) { return !IsEmpty(str); }

    /// Copies `str` to the start of `strbyte`. Drops the rest of `str` if `strbyte` is too short.
    static void StringToByte(std::string_view str, std::span<uint8_t> strbyte);
    /// Returns the text up to the first NUL.
    static std::string ByteToString(std::span<const uint8_t> strbyte);
    /// Returns the text in UTF-16, little-endian.
    static std::vector<uint8_t> GetBytes(std::string_view str);

private:
    class Writer;
    static std::string fill(const Culture* culture, std::string_view format, std::span<const Value> args);
};

/// An argument of Format(). May refer to the original value, which must live as long.
class StringMng::Value
{
public:
    Value(const Json& json);

    template <class T> Value(const T& value)
    {
        if constexpr (std::same_as<T, bool>) {
            text = value ? "True" : "False";
        } else if constexpr (std::same_as<T, char>) {
            text = std::string_view(&value, 1);
        } else if constexpr (std::integral<T>) {
            setInteger(value);
        } else if constexpr (std::floating_point<T>) {
            kind = std::same_as<T, float> ? Kind::Float : Kind::Double;
            number = value;
        } else if constexpr (std::is_enum_v<T>) {
            setInteger(static_cast<std::underlying_type_t<T>>(value));
            if constexpr (NamedEnum<T>) writeLater(value, [](const T& named) { return enumName(named); });
        } else if constexpr (std::is_pointer_v<T> && std::convertible_to<T, std::string_view>) {
            if (value) text = value;
        } else if constexpr (std::convertible_to<const T&, std::string_view>) {
            text = value;
        } else if constexpr (std::same_as<T, DateTime> || std::same_as<T, TimeSpan>) {
            kind = std::same_as<T, DateTime> ? Kind::Date : Kind::Span;
            integer = static_cast<uint64_t>(value.ticks);
        } else {
            static_assert(
                requires { std::string(value.ToString()); }, "for a text, give this class a ToString()");
            writeLater(value, [](const T& object) { return std::string(object.ToString()); });
        }
    }

private:
    friend class StringMng;
    enum class Kind : uint8_t { Text, Integer, Float, Double, Date, Span };

    template <std::integral T> void setInteger(T value)
    {
        kind = Kind::Integer;
        bytes = sizeof(T);
        negative = value < T(0);
        integer = static_cast<uint64_t>(value);
    }
    /// Stores a function that creates the text only when it is needed.
    template <class T, class ToText> void writeLater(const T& value, ToText)
    {
        object = &value;
        write = [](const void* it) -> std::string { return ToText()(*static_cast<const T*>(it)); };
    }

    Kind kind = Kind::Text;
    uint8_t bytes = 0; // size of an integer
    bool negative = false;
    uint64_t integer = 0; // two's complement; for a date or time span, its ticks
    double number = 0;
    std::string_view text;
    const void* object = nullptr;
    std::string (*write)(const void* object) = nullptr;
};

template <class... Args> std::string StringMng::Format(std::string_view format, const Args&... args)
{
    return fill(nullptr, format, std::initializer_list<Value>{Value(args)...});
}

template <class T> std::string StringMng::Format(std::string_view format, const std::vector<T>& args)
{
    return fill(nullptr, format, std::vector<Value>(args.begin(), args.end()));
}

template <class... Args>
std::string StringMng::Format(const Culture& culture, std::string_view format, const Args&... args)
{
    return fill(&culture, format, std::initializer_list<Value>{Value(args)...});
}
