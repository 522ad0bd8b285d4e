#pragma once

#include <string>
#include <string_view>

/// Converts UTF-8 to code points. Invalid bytes become U+FFFD.
std::u32string toCharacters(std::string_view utf8);
/// Converts code points to UTF-8.
std::string toUtf8(std::u32string_view characters);

/// Skips a UTF-8 byte order mark (BOM) at the beginning of `file`, the content of a text file.
std::string_view withoutMark(std::string_view file);
/// Whether the text is valid UTF-8, without NUL characters.
bool isUtf8(std::string_view text);

/// Converts each character to lower case; the number of characters stays the same.
std::u32string lowerCase(std::u32string characters);
std::string lowerCase(std::string_view utf8);

/// Whether the character is drawn: neither whitespace nor a control or invisible character.
bool isVisible(char32_t character);
/// Whether the character is a control character, a line or paragraph separator, or a bidirectional control, such as the
/// right-to-left mark.
bool isControl(char32_t character);
/// Whether the character is in the Unicode category "other letter" (Lo): letters without upper and lower case, such as Chinese
/// characters.
bool isLetterWithoutCase(char32_t character);
