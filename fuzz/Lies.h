/*
 * Walks a JSON document depth-first and spends the input bytes in that order, so that the same
 * input gives the same document and an early byte can shift the meaning of those after it.
 */
#pragma once

#include "engine/Json.h"

/// Mutator for structure-aware fuzzing: the input bytes determine how the values of a valid JSON document change. After the
/// last byte, the values remain as they are.
class Lies
{
public:
    Lies(const uint8_t* data, size_t size) : rest_(data, size) {}

    Json in(const Json& honest)
    {
        const uint8_t choice = take();
        if (choice == 1) return nullptr;
        // The next byte is the length: 0 gives an empty array, 255 as many unchanged copies.
        if (choice == 2) return Json::array(Json::Items(take(), honest));
        if (honest.isArray()) {
            Json items = Json::array();
            for (const Json& item : honest.items()) items.add(in(item));
            return items;
        }
        if (honest.isObject()) {
            Json members = Json::object();
            for (const auto& [name, value] : honest.members()) members.set(name, in(value));
            return members;
        }
        static const Json odd[] = {
            0,          -1,   1,     2,     255,   65'536,        2'147'483'647, INT32_MIN,
            INT64_MAX,  3e38, -3e38, 1e39,  1e300, 1e-45,         1e9,           -1e9,
            0.5,        1e5,  -1e-4, "",    ".",   "Sprite",      "#12",         "[b]",
            "\xF0\x9F", true, false, 1'000, 77,    "../scenes/A", "gold 1e9%",   std::string(50'000, 'x')};
        // There are 32 entries, so 35 picks number 3, which is 2. The entries 1 and 2 need 33 and
        // 34, as the bytes 1 and 2 are taken above.
        return choice == 0 ? honest : odd[choice % std::size(odd)];
    }

private:
    uint8_t take()
    {
        if (rest_.empty()) return 0;
        const uint8_t byte = rest_.front();
        rest_ = rest_.subspan(1);
        return byte;
    }

    // Not owned: the input must outlive this object.
    std::span<const uint8_t> rest_;
};
