/*
 * Converts texts and validates dates for the packet reader and writer, which advance without
 * bounds checks and rely on one room check for the whole object beforehand.
 */
#include "net/BinaryConverter.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <string>

namespace binary_detail
{
/// Reads a text up to the first zero byte. Invalid UTF-8 becomes U+FFFD. Removes leading whitespace, and trailing whitespace if
/// there is no zero byte.
void readText(const uint8_t* bytes, char* text, size_t size)
{
    const void* zero = std::memchr(bytes, 0, size);
    const size_t length = zero ? static_cast<size_t>(static_cast<const uint8_t*>(zero) - bytes) : size;

    // Without a zero byte, whitespace advances only `written`: "ab" and two spaces in 4 bytes end
    // with 4 and 2, so the last two bytes are cleared.
    size_t written = 0, kept = 0;
    for (size_t i = 0; i < length;) {
        UChar32 character;
        U8_NEXT_OR_FFFD(bytes, i, length, character);
        const bool white = u_isUWhiteSpace(character);
        if (white && written == 0) continue;
        // U+FFFD takes three bytes but can replace a single one, so the text can outgrow its
        // field.
        if (written + U8_LENGTH(character) > size) break;
        U8_APPEND_UNSAFE(text, written, character);
        if (!white || zero) kept = written;
    }
    std::memset(text + kept, 0, size - kept);
}

void writeText(uint8_t* bytes, std::string_view text, size_t size)
{
    // Leaves room for the final zero.
    text = cutText(text, size - 1);
    std::memcpy(bytes, text.data(), text.size());
    std::memset(bytes + text.size(), 0, size - text.size());
}

DateTime readDateTime(const uint8_t* bytes)
{
    DateTime value;
    std::memcpy(&value.ticks, bytes, sizeof value.ticks);
    if (value < DateTime::min() || value > DateTime::max())
        throw BinaryError("no date has " + std::to_string(value.ticks) + " ticks");
    return value;
}

void checkRoom(size_t available, size_t offset, size_t size)
{
    // Tests the offset first, because the unsigned difference would otherwise wrap around.
    if (offset > available || available - offset < size)
        throw BinaryError("needs " + std::to_string(size) + " bytes, but there are " +
                          std::to_string(offset > available ? 0 : available - offset));
}
} // namespace binary_detail
