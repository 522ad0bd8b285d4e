/*
 * Converts between UTF-8 and code points, and classifies characters by their Unicode properties,
 * both with ICU. Lower case for UTF-8 takes the way through code points and back, so invalid bytes
 * come out as U+FFFD.
 */
#include "engine/Utf8.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

std::u32string toCharacters(std::string_view utf8)
{
    std::u32string characters;
    // Enough for any text, since each character takes at least one byte.
    characters.reserve(utf8.size());
    for (size_t i = 0; i < utf8.size();) {
        UChar32 character;
        U8_NEXT_OR_FFFD(utf8.data(), i, utf8.size(), character);
        characters += static_cast<char32_t>(character);
    }
    return characters;
}

std::string toUtf8(std::u32string_view characters)
{
    std::string utf8;
    for (char32_t character : characters) {
        char bytes[U8_MAX_LENGTH];
        int length = 0;
        // This macro does not check its input: `characters` must hold valid code points.
        U8_APPEND_UNSAFE(bytes, length, static_cast<UChar32>(character));
        utf8.append(bytes, length);
    }
    return utf8;
}

std::string_view withoutMark(std::string_view file)
{
    constexpr std::string_view mark = "\uFEFF";
    return file.substr(file.starts_with(mark) ? mark.size() : 0);
}

bool isUtf8(std::string_view text)
{
    for (size_t i = 0; i < text.size();) {
        UChar32 character;
        U8_NEXT(text.data(), i, text.size(), character);
        // U8_NEXT yields a negative value for an invalid sequence, so one comparison finds both
        // this and NUL.
        if (character <= 0) return false; // UTF-16 has a zero byte in each Latin letter
    }
    return true;
}

std::u32string lowerCase(std::u32string characters)
{
    for (char32_t& character : characters) character = u_tolower(static_cast<UChar32>(character));
    return characters;
}

std::string lowerCase(std::string_view utf8) { return toUtf8(lowerCase(toCharacters(utf8))); }

bool isVisible(char32_t character)
{
    const auto c = static_cast<UChar32>(character);
    constexpr UChar32 emptyBraille = 0x2800;
    // u_isgraph() alone accepts some characters that draw nothing, such as the Hangul filler
    // U+3164, which counts as a letter, and the empty Braille pattern, which counts as a symbol.
    return u_isgraph(c) && !u_hasBinaryProperty(c, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) && c != emptyBraille;
}
bool isControl(char32_t character)
{
    const auto c = static_cast<UChar32>(character);
    constexpr uint32_t controls = U_GC_CC_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK;
    // Bidirectional controls belong to the format category (Cf), which the mask leaves out, so
    // they need their own test.
    return (U_MASK(u_charType(c)) & controls) != 0 || u_hasBinaryProperty(c, UCHAR_BIDI_CONTROL);
}
bool isLetterWithoutCase(char32_t character) { return u_charType(static_cast<UChar32>(character)) == U_OTHER_LETTER; }
