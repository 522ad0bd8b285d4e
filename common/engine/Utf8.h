#pragma once

#include <string>
#include <string_view>

/// Converts UTF-8 to code points. Invalid bytes become U+FFFD.
std::u32string toCharacters(std::string_view utf8);
/// Converts code points to UTF-8.
std::string toUtf8(std::u32string_view characters);

/// Returns the content of a file without the byte order mark (BOM) that some editors write at its beginning.
std::string_view withoutMark(std::string_view file);
/// Whether the text is valid UTF-8, without NUL characters.
bool isUtf8(std::string_view text);

/// Converts each character to lower case; the number of characters stays the same.
std::u32string lowerCase(std::u32string characters);
std::string lowerCase(std::string_view utf8);

/// Whether the character is drawn: neither whitespace nor a control or invisible character.
bool isVisible(char32_t character);
/// Whether the character is a control character, a line or paragraph separator, or changes the text direction.
bool isControl(char32_t character);
/// Whether the character is a letter of a script without case, such as Chinese or Thai.
bool isLetterWithoutCase(char32_t character);
