/*
 * Gives terms their localized text and trims texts.
 */
#include "tables/rows/Row.h"

#include "engine/Localization.h"

std::string Term::text() const { return Localization::text(*this); }

std::string_view trimmed(std::string_view text)
{
    constexpr const char* blanks = " \t\r\n";
    const size_t start = text.find_first_not_of(blanks);
    // The result is a view into the argument's buffer; for blank text, substr(npos) would throw.
    return start == text.npos ? "" : text.substr(start, text.find_last_not_of(blanks) - start + 1);
}
