#pragma once

#include <string_view>
#include <vector>

/// A part of a text, in numbers of characters.
struct TextPiece
{
    size_t from, to;
    bool isWord; // and no blank or stop
};

/// What a reader takes for one letter: it may have accents, and an emoji can be a whole family.
std::vector<TextPiece> lettersOf(std::u32string_view text);
/// Words and what stands between them, also in scripts without blanks, such as Chinese.
std::vector<TextPiece> wordsOf(std::u32string_view text);
