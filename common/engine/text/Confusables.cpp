/*
 * Reduces texts to forms that can be compared for likeness, and tidies marks and blanks. For a
 * comparison, a text is normalized with NFKC and then passes through lower-casing and the skeleton
 * in both orders; two texts match if either form agrees. The skeleton is built run by run, so that
 * ideographs bypass ICU's mapping.
 */
#include "engine/text/Confusables.h"

#include "engine/Utf8.h"

#include <algorithm>
#include <memory>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/uspoof.h>
#include <utility>

namespace
{
bool isIdeograph(char32_t character)
{
    return u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_UNIFIED_IDEOGRAPH);
}
bool isMark(char32_t character) { return (U_MASK(u_charType(static_cast<UChar32>(character))) & U_GC_M_MASK) != 0; }

/// Whether the character counts as blank: invisible, but neither a combining mark nor a format character, such as the joiner in
/// emojis.
bool isBlank(char32_t character)
{
    return !isVisible(character) && !isMark(character) && u_charType(static_cast<UChar32>(character)) != U_FORMAT_CHAR;
}

/// Removes a second dot above "i" and "j", which is invisible.
std::u32string withoutSecondDots(std::u32string text)
{
    constexpr char32_t dotAbove = 0x307;
    // After a removal the index stays, so the next character is compared with the same letter: "i"
    // followed by two dots loses both.
    for (size_t i = 1; i < text.size();)
        if (text[i] == dotAbove && u_hasBinaryProperty(static_cast<UChar32>(text[i - 1]), UCHAR_SOFT_DOTTED))
            text.erase(i, 1);
        else
            ++i;
    return text;
}

std::string skeletonOf(const std::string& text)
{
    UErrorCode error = U_ZERO_ERROR;
    static const std::unique_ptr<USpoofChecker, void (*)(USpoofChecker*)> checker(uspoof_open(&error), uspoof_close);
    // Room for growth: 3 bytes of text get 40. If that is too little, ICU reports an error and the
    // text is returned unchanged.
    std::string skeleton(text.size() * 8 + 16, '\0');
    const int32_t length = uspoof_getSkeletonUTF8(checker.get(), 0, text.data(), static_cast<int32_t>(text.size()),
                                                  skeleton.data(), static_cast<int32_t>(skeleton.size()), &error);
    if (U_FAILURE(error)) return text;
    skeleton.resize(static_cast<size_t>(length));
    return skeleton;
}
} // namespace

std::string confusableSkeleton(std::string_view text)
{
    const std::u32string characters = withoutSecondDots(toCharacters(text));
    std::string likeness;
    for (auto begin = characters.begin(); begin != characters.end();) {
        // The run contains at least *begin itself, so the loop always advances. "土Lin1" splits
        // into "土", which is copied, and "Lin1", which goes through ICU.
        const auto end = std::find_if(begin, characters.end(),
                                      [&](char32_t each) { return isIdeograph(each) != isIdeograph(*begin); });
        const std::string part = toUtf8({begin, end});
        likeness += isIdeograph(*begin) ? part : skeletonOf(part);
        begin = end;
    }
    return likeness;
}

/// Replaces compatibility characters, such as full-width or circled letters, by normal ones.
static std::string plain(std::string_view text)
{
    UErrorCode error = U_ZERO_ERROR;
    // ICU owns this instance; it must not be deleted.
    const auto* const normalizer = icu::Normalizer2::getNFKCInstance(error);
    if (U_FAILURE(error)) return std::string(text);
    std::string plain;
    normalizer->normalize(icu::UnicodeString::fromUTF8(text), error).toUTF8String(plain);
    return plain;
}

std::array<std::string, 2> confusableForms(std::string_view text)
{
    const std::string form = plain(text);
    // The order matters, because capitals resemble other letters than small ones do. "I" gives "l"
    // in the first form and "i" in the second, so it matches both "l" and "i".
    return {lowerCase(confusableSkeleton(form)), confusableSkeleton(lowerCase(form))};
}

bool areConfusable(const std::array<std::string, 2>& one, const std::array<std::string, 2>& other)
{
    // Likeness does not carry over: "I" matches "i" and "l", but these do not match each other.
    // Texts therefore cannot be grouped by one form alone.
    return one[0] == other[0] || one[1] == other[1];
}

bool areConfusable(std::string_view one, std::string_view other)
{
    return areConfusable(confusableForms(one), confusableForms(other));
}

std::string lettersOf(std::string_view text)
{
    // NFKC also joins a letter and a separate accent where a single character exists for them. An
    // accent left on its own is removed below.
    std::u32string characters = toCharacters(plain(text));
    std::erase_if(characters, [](char32_t each) { return !u_isalnum(static_cast<UChar32>(each)); });
    return toUtf8(characters);
}

std::string withoutPiledMarks(std::string_view text)
{
    constexpr int most = 2;
    std::u32string characters = toCharacters(text);
    int marks = 0;
    std::erase_if(characters, [&](char32_t each) {
        // The third and later marks are removed: a letter with four marks keeps the first two.
        if (isMark(each)) return ++marks > most;
        // Marks after an invisible character, such as a joiner, belong to the letter before it.
        if (!u_hasBinaryProperty(static_cast<UChar32>(each), UCHAR_DEFAULT_IGNORABLE_CODE_POINT)) marks = 0;
        return false;
    });
    return toUtf8(characters);
}

std::string withSingleBlanks(std::string_view text)
{
    std::u32string characters = toCharacters(text);
    bool hasOne = false;
    std::erase_if(characters, [&](char32_t each) {
        // Returns the old value, so the first blank stays and later ones go. Invisible characters
        // that are not blank leave the flag alone, so blanks on both sides of one still form one
        // sequence.
        if (isBlank(each)) return std::exchange(hasOne, true);
        if (isVisible(each)) hasOne = false;
        return false;
    });
    return toUtf8(characters);
}
