/*
 * Splits text into consecutive pieces with ICU break iterators, one for letters and one for words,
 * each made on first use and kept. piecesOf() sets the text anew on each call, so calls that share
 * an iterator must not overlap.
 */
#include "engine/text/TextPieces.h"

#include <memory>
#include <unicode/brkiter.h>

namespace
{
using Breaks = std::unique_ptr<icu::BreakIterator>;

std::vector<TextPiece> piecesOf(std::u32string_view text, const Breaks& breaks)
{
    const auto units =
        icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), static_cast<int32_t>(text.size()));
    std::vector<TextPiece> pieces;
    // ICU keeps a reference to `units`, which must therefore outlive the loop.
    breaks->setText(units);
    int32_t unit = breaks->first();
    size_t from = 0;
    for (int32_t next = breaks->next(); next != icu::BreakIterator::DONE; next = breaks->next()) {
        // ICU counts in UTF-16 units, the pieces in characters: with an emoji of two units between
        // two letters, the breaks 1, 3, 4 become 1, 2, 3.
        const size_t to = from + static_cast<size_t>(units.countChar32(unit, next - unit));
        pieces.push_back({from, to, breaks->getRuleStatus() >= UBRK_WORD_NONE_LIMIT});
        unit = next;
        from = to;
    }
    return pieces;
}
} // namespace

std::vector<TextPiece> lettersOf(std::u32string_view text)
{
    UErrorCode error = U_ZERO_ERROR;
    static const Breaks breaks(icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), error));
    return piecesOf(text, breaks);
}

std::vector<TextPiece> wordsOf(std::u32string_view text)
{
    UErrorCode error = U_ZERO_ERROR;
    static const Breaks breaks(icu::BreakIterator::createWordInstance(icu::Locale::getRoot(), error));
    return piecesOf(text, breaks);
}
