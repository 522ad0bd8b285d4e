/*
 * Rebuilds the text character by character: a line break gains four spaces of indent, tabs stay,
 * and other control characters, such as escape, are dropped.
 */
#include "engine/Terminal.h"

#include "engine/Utf8.h"

#include <unicode/uchar.h>

std::string printable(std::string_view utf8)
{
    std::u32string shown;
    for (const char32_t character : toCharacters(utf8)) {
        if (character == '\n')
            shown += U"\n    ";
        else if (character == '\t' || u_charType(static_cast<UChar32>(character)) != U_CONTROL_CHAR)
            shown += character;
    }
    return toUtf8(shown);
}
