/*
 * Converts bytes to Base64 and back, both by shifting bits through an integer: three bytes become
 * four letters of six bits each.
 */
#include "engine/Base64.h"

#include <cstdint>
#include <stdexcept>

namespace
{
constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string toBase64(std::string_view bytes, size_t lineLength)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    size_t inLine = 0;
    for (size_t i = 0; i < bytes.size(); i += 3) {
        // Breaks only between groups of four, so a `lineLength` of 10 gives lines of 8.
        if (lineLength && inLine && inLine + 4 > lineLength) {
            text += "\r\n";
            inLine = 0;
        }
        const std::string_view three = bytes.substr(i, 3);
        auto byte = [&](size_t n) { return n < three.size() ? static_cast<uint8_t>(three[n]) : 0u; };
        const uint32_t bits = byte(0) << 16 | byte(1) << 8 | byte(2);
        // One byte fills two letters and two bytes fill three; '=' pads the rest: "M" becomes
        // "TQ==".
        for (size_t n = 0; n < 4; ++n) text += n <= three.size() ? letters[bits >> (18 - 6 * n) & 63] : '=';
        inLine += 4;
    }
    return text;
}

std::string fromBase64(std::string_view text)
{
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int count = 0; // bits not written yet
    for (const char letter : text) {
        if (std::string_view("\t\n\r =").find(letter) != std::string_view::npos) continue;
        const size_t value = letters.find(letter);
        if (value == std::string_view::npos) throw std::invalid_argument("this is not valid Base64");
        bits = bits << 6 | static_cast<uint32_t>(value);
        count += 6;
        // Bits already written stay above the low eight, and the cast drops them. Fewer than eight
        // bits left at the end are ignored.
        if (count >= 8) bytes += static_cast<char>(bits >> (count -= 8));
    }
    return bytes;
}
