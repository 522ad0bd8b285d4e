/*
 * Describes a C++ type at run time, so that generic code can walk, create, copy and fill objects
 * through void pointers. The first call of valueType<T>() builds the description: describe<T>
 * picks one branch by the kind of T and fills in the parts that apply to it. Records and
 * containers call valueType again for their members and elements, so a nested type is described on
 * the way to the outer one. Descriptions refer to each other by pointer and live until the program
 * ends.
 */
#pragma once

// Runtime type information of a row class, from its field list: offsets and types of the members. Used by the SQLite mapper,
// the JSON conversion and the tool that creates "Table.db". Keeps the compile time of row classes low.
//
//     const ValueType& items = valueType<_TABLE_ITEM>();

#include "engine/DateTime.h"
#include "engine/Enum.h"
#include "tables/rows/Row.h"

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

struct ValueType
{
    // numberKind calculates with these values: Int8 to UInt64 must stay together, in order of
    // width, with each signed kind directly before its unsigned one.
    enum Kind : uint8_t {
        Bool,
        Int8,
        UInt8,
        Int16,
        UInt16,
        Int32,
        UInt32,
        Int64,
        UInt64,
        Float,
        Double,
        Text,
        Date,
        Span,
        Record,
        Array, // fixed length
        List   // variable length
    };
    struct Member
    {
        // Does not own its characters, so the name passed to MemberList must outlive the
        // description.
        std::string_view name;
        size_t offset;
        const ValueType* type;
    };

    Kind kind{};
    size_t size = 0;

    // ---- For records
    std::vector<Member> members;
    std::span<const ColumnName> columnNames;
    void* (*create)() = nullptr;
    void (*destroy)(void* record) = nullptr;
    void (*copy)(void* to, const void* from) = nullptr;

    // ---- For arrays and lists
    const ValueType* element = nullptr;
    size_t length = 0; // length of an array, or of a list in a new record
    // Gives the elements as raw bytes: divide the size of the span by element->size for their
    // number. Resizing a list can move its elements, so fetch the span again afterwards.
    std::span<std::byte> (*entries)(void* list) = nullptr;
    // Stays null for arrays, whose length is part of their type.
    void (*resize)(void* list, size_t length) = nullptr;

    // ---- For enumerations
    std::optional<int64_t> (*named)(std::string_view name) = nullptr;

    // ---- For texts
    bool isTerm = false;

    explicit ValueType(void (*describe)(ValueType& type));
    const Member* find(std::string_view name) const;
};

template <class T> const ValueType& valueType();

namespace value_detail
{
template <class T> struct List : std::false_type
{
};
template <class T, size_t N> struct List<Entries<T, N>> : std::true_type
{
    using Vector = std::vector<T>;
    static constexpr size_t length = N;
};
template <class T> struct Array : std::false_type
{
};
template <class T, size_t N> struct Array<std::array<T, N>> : std::true_type
{
    static constexpr size_t length = N;
};

// Integers are placed by width and sign. For uint16_t, bytes is 1, so the result is Int8 + 2 * 1 +
// 1 = 1 + 3 = 4, which is UInt16.
template <class T> constexpr ValueType::Kind numberKind()
{
    if constexpr (std::same_as<T, bool>) return ValueType::Bool;
    if constexpr (std::same_as<T, float>) return ValueType::Float;
    if constexpr (std::same_as<T, double>) return ValueType::Double;
    constexpr int bytes = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
    return static_cast<ValueType::Kind>(ValueType::Int8 + 2 * bytes + std::is_unsigned_v<T>);
}

/// Visitor for forEachField that collects the members of a record type. A class, because a closure would be compiled again for
/// each record type.
struct MemberList
{
    std::vector<ValueType::Member>& members;
    const void* record;

    template <class Field> void operator()(const char* name, const Field& field) const
    {
        add(name, &field, valueType<Field>());
    }
    void add(const char* name, const void* field, const ValueType& type) const;
};

// Typed operations behind the void pointers of ValueType. Each pointer must refer to an object of
// exactly type T, and a record from create must be released with destroy.
template <class T> struct RecordSteps
{
    static void* create() { return new T; }
    static void destroy(void* record) { delete static_cast<T*>(record); }
    static void copy(void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); }
};

template <class T> void describe(ValueType& type)
{
    type.size = sizeof(T);
    // Tested first, so a type with a field list is a record even if it would also match a later
    // branch.
    if constexpr (WithFields<T>) {
        type.kind = ValueType::Record;
        if constexpr (requires { T::columnNames; }) type.columnNames = T::columnNames;
        type.create = RecordSteps<T>::create;
        type.destroy = RecordSteps<T>::destroy;
        type.copy = RecordSteps<T>::copy;
        // The fields of a real object are visited, because MemberList needs the address of each
        // field along with that of the record. T must therefore be default constructible, and the
        // sample must live until the visit ends.
        void* const sample = type.create();
        forEachField(*static_cast<const T*>(sample), MemberList{type.members, sample});
        type.destroy(sample);
    } else if constexpr (std::is_enum_v<T>) {
        // An enumeration has the kind of its underlying integer, such as Int32 for int32_t. Only
        // `named` tells it from a plain number, and it stays null if the enumeration has no names.
        type.kind = numberKind<std::underlying_type_t<T>>();
        if constexpr (NamedEnum<T>)
            type.named = [](std::string_view name) -> std::optional<int64_t> {
                if (auto value = enumValue<T>(name)) return static_cast<int64_t>(*value);
                return std::nullopt;
            };
    } else if constexpr (std::is_arithmetic_v<T>) {
        type.kind = numberKind<T>();
    } else if constexpr (std::derived_from<T, std::string>) {
        type.kind = ValueType::Text;
        type.isTerm = std::same_as<T, Term>;
    } else if constexpr (std::same_as<T, DateTime>) {
        type.kind = ValueType::Date;
    } else if constexpr (std::same_as<T, TimeSpan>) {
        type.kind = ValueType::Span;
    } else if constexpr (Array<T>::value) {
        type.kind = ValueType::Array;
        type.element = &valueType<typename T::value_type>();
        type.length = Array<T>::length;
        type.entries = [](void* list) -> std::span<std::byte> {
            return std::as_writable_bytes(std::span(*static_cast<T*>(list)));
        };
    } else {
        static_assert(List<T>::value, "no column can fill this");
        using Vector = typename List<T>::Vector;
        type.kind = ValueType::List;
        type.element = &valueType<typename T::value_type>();
        type.length = List<T>::length;
        type.entries = [](void* list) -> std::span<std::byte> {
            // The cast selects the underlying vector, whose current size, not `length`, determines
            // the span.
            return std::as_writable_bytes(std::span(static_cast<Vector&>(*static_cast<T*>(list))));
        };
        type.resize = [](void* list, size_t length) { static_cast<T*>(list)->resize(length); };
    }
}
} // namespace value_detail

template <class T> const ValueType& valueType()
{
    // Initialised once, even if several threads ask at the same time. A record must not contain
    // itself, not even through a list, since describing it would enter this initialisation again.
    static const ValueType type(&value_detail::describe<T>);
    return type;
}
