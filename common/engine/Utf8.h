#pragma once

#include <string>
#include <string_view>

/// The characters of a UTF-8 text, to work on them one by one.
std::u32string toCharacters(std::string_view utf8);
std::string toUtf8(std::u32string_view characters);

/// What a text file says, without the mark that some editors begin it with.
std::string_view withoutMark(std::string_view file);
/// Texts in other encodings are none.
bool isUtf8(std::string_view text);

/// As many characters as before, each in lower case.
std::u32string lowerCase(std::u32string characters);
std::string lowerCase(std::string_view utf8);

/// Neither a blank of any script nor a control character.
bool isVisible(char32_t character);
/// Controls what stands around it: breaks the line, turns its direction, and the like.
bool isControl(char32_t character);
/// A letter of a script without capitals, such as a Chinese or Thai one.
bool isLetterWithoutCase(char32_t character);
