#pragma once

// Enumerations whose names are needed at run time:
//
//     ENUM(eCLASS, int32_t, CLASS_NONE = -1, CLASS_SWORD, CLASS_BOW)      // in a namespace
//     MEMBER_ENUM(State, int32_t, Start, Notice, Login)                   // in a class
//
//     enumName(eCLASS::CLASS_SWORD)               "CLASS_SWORD", or "7" for a number without a name
//     enumValue<eCLASS>("CLASS_SWORD")            an optional value; also of a number
//     enumEntries<eCLASS>()                       all names and values, in order
//
// fromJson rejects unknown values. A value that a newer service may extend, and that is only stored or compared, needs a plain
// integer, as in Service::store.
//
// Unary plus converts every scoped enumeration to its number: points[+ePOINT::GOLD].

#include "engine/Fields.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

template <class E>
concept ScopedEnum = std::is_enum_v<E> && !std::is_convertible_v<E, std::underlying_type_t<E>>;

template <ScopedEnum E> constexpr auto operator+(E value) { return static_cast<std::underlying_type_t<E>>(value); }

template <class E> struct EnumEntry
{
    std::string_view name;
    E value;
};

namespace enum_detail
{
/// Wrapper of an enumerator for ENUM_ENTRY: in an entry such as `A = 3`, its operator= ignores the 3, and `value` stays A.
template <class E> struct Entry
{
    E value;
    constexpr explicit Entry(E v) : value(v) {}
    template <class T> constexpr Entry operator=(T) const { return *this; }
};

constexpr std::string_view nameOf(std::string_view entry) { return entry.substr(0, entry.find_first_of(" =")); }

template <class E> inline constexpr auto entries = enumEntriesOf(E{});
} // namespace enum_detail

#define ENUM(Name, Underlying, ...) ENUM_DECLARE(, Name, Underlying, __VA_ARGS__)
#define MEMBER_ENUM(Name, Underlying, ...) ENUM_DECLARE(friend, Name, Underlying, __VA_ARGS__)

#define ENUM_DECLARE(Friend, Name, Underlying, ...)                                                                    \
    enum class Name : Underlying { __VA_ARGS__ };                                                                      \
    [[maybe_unused]] Friend constexpr auto enumEntriesOf(Name)                                                         \
    {                                                                                                                  \
        using E = Name;                                                                                                \
        using enum Name;                                                                                               \
        return std::array{FOR_EACH(ENUM_ENTRY, __VA_ARGS__)};                                                          \
    }
#define ENUM_ENTRY(entry) EnumEntry<E>{enum_detail::nameOf(#entry), ((enum_detail::Entry<E>)entry).value},

/// An enumeration declared with ENUM or MEMBER_ENUM.
template <class E>
concept NamedEnum = ScopedEnum<E> && requires { enumEntriesOf(E{}); };

template <NamedEnum E> constexpr std::span<const EnumEntry<E>> enumEntries() { return enum_detail::entries<E>; }

template <NamedEnum E> std::string enumName(E value)
{
    for (const auto& entry : enumEntries<E>())
        if (entry.value == value) return std::string(entry.name);
    return std::to_string(+value);
}

template <NamedEnum E> constexpr std::optional<E> enumValue(std::string_view name)
{
    for (const auto& entry : enumEntries<E>())
        if (entry.name == name) return entry.value;
    return std::nullopt;
}

template <NamedEnum E> constexpr std::optional<E> enumValue(int64_t number)
{
    for (const auto& entry : enumEntries<E>())
        if (+entry.value == number) return entry.value;
    return std::nullopt;
}
