#pragma once

#include <string_view>
#include <vector>

/// A range of characters in a text.
struct TextPiece
{
    size_t from, to;
    bool isWord; // false: blanks or punctuation
};

/// Splits `text` into grapheme clusters: letters with their accents, and whole emoji.
std::vector<TextPiece> lettersOf(std::u32string_view text);
/// Splits `text` into words and what separates them, also in scripts without blanks, such as Chinese.
std::vector<TextPiece> wordsOf(std::u32string_view text);
