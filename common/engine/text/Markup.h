#pragma once

// Markup (rich text): tags in square brackets. They can be nested; an unclosed tag applies up to the end of the text.
//
//     [RRGGBB] [RRGGBBAA] … [-]     a colour, and back to the one before
//     [b] [i] [u] [s] … [/b] …      bold, italic, underlined, struck through
//     [sup] [sub] … [/sup] …        small and raised, small and lowered
//     [url=target] … [/url]         a link
//
// Other brackets are plain text.

#include "engine/Math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Text style of a range of characters.
struct TextStyle
{
    std::optional<Color> color; // none: the label's colour
    bool bold = false, italic = false, underlined = false, struck = false;
    int script = 0; // 1: superscript, -1: subscript
    int link = -1;  // index in RichText::links; -1: none
};

/// Rich text: a plain text, divided into stretches with one style each.
struct RichText
{
    struct Stretch
    {
        size_t begin;  // position in `plain`; ends at the next stretch
        size_t source; // position in the text with tags
        TextStyle style;
    };
    std::string plain;
    std::vector<Stretch> stretches; // at least one
    std::vector<std::string> links;

    size_t stretchAt(size_t place) const;
};

/// Parses markup; without `marks`, tags stay part of the text. Removes invalid UTF-8, such as half a character at the
/// end of a truncated text.
RichText parseMarkup(std::string_view text, bool marks = true);

/// Returns the text without its tags.
std::string stripMarkup(std::string_view text);
