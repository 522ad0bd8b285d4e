#pragma once

#include "engine/Fields.h"
#include "engine/FixedText.h"

#include <algorithm>
#include <array>
#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <type_traits>

namespace server
{
/// Change detection: a hash over all serialized fields of a value. Needs no copy, and is much faster than serialization.
///
///     const uint64_t before = Digest().add(guilds).value();
class Digest
{
public:
    template <class T> void operator()(const char*, const T& field) { add(field); }

    template <class T> Digest& add(const T& value)
    {
        if constexpr (std::has_unique_object_representations_v<T> || std::is_floating_point_v<T>) {
            addBytes(&value, sizeof value);
        } else if constexpr (AnyText<T>) {
            const std::string_view text = viewOf(value);
            addWord(text.size());
            addBytes(text.data(), text.size());
        } else if constexpr (WithFields<T>) {
            forEachField(value, *this);
        } else {
            addWord(std::size(value));
            for (const auto& element : value) add(element);
        }
        return *this;
    }

    uint64_t value() const { return value_; }

private:
    void addWord(uint64_t word)
    {
        ++place_;
        if (word == 0) return; // `place_` accounts for it
        for (const uint64_t part : {word, place_}) value_ = (std::rotl(value_, 5) ^ part) * 0x9E37'79B9'7F4A'7C15;
    }

    void addBytes(const void* bytes, size_t size)
    {
        static constexpr std::array<char, 256> zeros{};
        for (const char* at = static_cast<const char*>(bytes); size > 0;) {
            const size_t count = std::min(size, zeros.size());
            if (std::memcmp(at, zeros.data(), count) == 0) { // fast path: most of a character record is zero
                place_ += (count + 7) / 8;
            } else {
                for (size_t i = 0; i < count; i += sizeof(uint64_t)) {
                    uint64_t word = 0;
                    std::memcpy(&word, at + i, std::min(count - i, sizeof word));
                    addWord(word);
                }
            }
            at += count;
            size -= count;
        }
    }

    uint64_t value_ = 1, place_ = 0;
};
} // namespace server
