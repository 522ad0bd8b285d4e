#pragma once

// Binary serialization of packets. A packet is the sequence of its fields, each in a fixed number of bytes, without tags,
// lengths or padding. Each class has a fixed size, which is known at compile time.
//
//   numbers, enumerations    as in memory, little-endian
//   bool                     one byte; any value except 0 is true
//   DateTime                 its ticks
//   FixedText<N>,            N bytes of UTF-8, padded with zeros; the last byte is zero
//   FixedUserText<N>
//   std::array, Slots        their elements
//   a class with a field list, its fields

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "engine/Slots.h"
#include "engine/text/UserText.h"

#include <array>
#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <type_traits>

static_assert(std::endian::native == std::endian::little, "numbers are copied as they are in memory");

/// Invalid or too few bytes.
struct BinaryError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

namespace binary_detail
{
template <class T> inline constexpr bool isText = false;
template <size_t N> inline constexpr bool isText<FixedText<N>> = true;
template <size_t N> inline constexpr bool isText<FixedUserText<N>> = true;

template <class T> struct ArrayTraits
{
    static constexpr size_t count = 0;
};
template <class T, size_t N> struct ArrayTraits<std::array<T, N>>
{
    static constexpr size_t count = N;
    using Element = T;
};
template <class T, size_t N> struct ArrayTraits<Slots<T, N>> : ArrayTraits<std::array<T, N>>
{
};

template <class T> constexpr size_t sizeOf();

struct Sum
{
    size_t size = 0;
    template <class Field> constexpr void operator()(const char*) { size += sizeOf<Field>(); }
};

template <class T> constexpr size_t sizeOf()
{
    if constexpr (isText<T>) {
        return T::capacity;
    } else if constexpr (ArrayTraits<T>::count > 0) {
        return ArrayTraits<T>::count * sizeOf<typename ArrayTraits<T>::Element>();
    } else if constexpr (WithFields<T>) {
        Sum sum;
        forEachFieldType<T>(sum);
        return sum.size;
    } else {
        static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, DateTime>);
        return sizeof(T);
    }
}
} // namespace binary_detail

/// Size in bytes of a serialized object of this class.
template <class T> inline constexpr size_t encodedSize = binary_detail::sizeOf<T>();

namespace binary_detail
{
template <class T> constexpr bool sameInMemory();

struct SameInMemory
{
    bool same = true;
    const void* previous;

    template <class Field> constexpr void operator()(const char*, const Field& field)
    {
        same = same && sameInMemory<Field>();
#ifndef __clang__ // Clang cannot compare addresses at compile time
        same = same && previous <= &field;
#endif
        previous = &field;
    }
};

/// Whether a single memcpy can both serialize and deserialize an object of this class.
template <class T> constexpr bool sameInMemory()
{
    if constexpr (isText<T> || std::is_same_v<T, bool> || std::is_same_v<T, DateTime>) {
        return false;
    } else if constexpr (!std::is_trivially_copyable_v<T> || sizeof(T) != encodedSize<T>) {
        return false;
    } else if constexpr (ArrayTraits<T>::count > 0) {
        return sameInMemory<typename ArrayTraits<T>::Element>();
    } else if constexpr (WithFields<T>) {
        constexpr T object{};
        SameInMemory check{.previous = &object};
        forEachField(object, check);
        return check.same;
    } else {
        return true;
    }
}

void readText(const uint8_t* bytes, char* text, size_t size);
void writeText(uint8_t* bytes, std::string_view text, size_t size);
DateTime readDateTime(const uint8_t* bytes);
void checkRoom(size_t available, size_t offset, size_t size);

// Classes instead of closures, which would be compiled again for each packet.

struct Reader
{
    const uint8_t* at;

    template <class T> void operator()(const char*, T& value) { read(value); }

    template <class T> void read(T& value)
    {
        if constexpr (sameInMemory<T>()) {
            std::memcpy(&value, take(sizeof value), sizeof value);
        } else if constexpr (isText<T>) {
            readText(take(T::capacity), value.data(), T::capacity);
        } else if constexpr (ArrayTraits<T>::count > 0) {
            for (auto& element : value) read(element);
        } else if constexpr (WithFields<T>) {
            forEachField(value, *this);
        } else if constexpr (std::is_same_v<T, DateTime>) {
            value = readDateTime(take(sizeof value));
        } else {
            value = *take(1) != 0;
        }
    }

    const uint8_t* take(size_t size)
    {
        at += size;
        return at - size;
    }
};

struct Writer
{
    uint8_t* at;

    template <class T> void operator()(const char*, const T& value) { write(value); }

    template <class T> void write(const T& value)
    {
        if constexpr (isText<T>) {
            writeText(take(T::capacity), value.view(), T::capacity);
        } else if constexpr (sameInMemory<T>() || (!WithFields<T> && ArrayTraits<T>::count == 0)) {
            std::memcpy(take(sizeof value), &value, sizeof value);
        } else if constexpr (ArrayTraits<T>::count > 0) {
            for (const auto& element : value) write(element);
        } else {
            forEachField(value, *this);
        }
    }

    uint8_t* take(size_t size)
    {
        at += size;
        return at - size;
    }
};
} // namespace binary_detail

/// Binary serialization of packets and records. Read() and Write() return the number of bytes used, and throw BinaryError if
/// `bytes` is too short.
struct BinaryConverter
{
    /// Reads an object from the bytes at `offset`. After an error, the object can be partly filled.
    template <WithFields T> static size_t Read(std::span<const uint8_t> bytes, size_t offset, T& o)
    {
        binary_detail::checkRoom(bytes.size(), offset, encodedSize<T>);
        binary_detail::Reader{bytes.data() + offset}.read(o);
        return encodedSize<T>;
    }

    template <WithFields T> static size_t Write(std::span<uint8_t> bytes, size_t offset, const T& o)
    {
        binary_detail::checkRoom(bytes.size(), offset, encodedSize<T>);
        binary_detail::Writer{bytes.data() + offset}.write(o);
        return encodedSize<T>;
    }
};
