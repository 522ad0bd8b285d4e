#pragma once

// Marks in a text, in square brackets. They nest, and what is not ended holds to the end of the text.
//
//     [RRGGBB] [RRGGBBAA] … [-]     a colour, and back to the one before
//     [b] [i] [u] [s] … [/b] …      bold, italic, underlined, struck through
//     [sup] [sub] … [/sup] …        small and raised, small and lowered
//     [url=target] … [/url]         a link
//
// Other brackets are text like any other.

#include "engine/Math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// How letters show, by the marks before them.
struct TextStyle
{
    std::optional<Color> color; // none: the label's own
    bool bold = false, italic = false, underlined = false, struck = false;
    int script = 0; // 1: raised, -1: lowered
    int link = -1;  // in RichText::links
};

/// A text without its marks, and what they said.
struct RichText
{
    struct Stretch
    {
        size_t begin;  // in the plain text; it goes up to the next one
        size_t source; // the same place in the text with marks
        TextStyle style;
    };
    std::string plain;
    std::vector<Stretch> stretches; // at least one
    std::vector<std::string> links;

    size_t stretchAt(size_t place) const;
};

/// Also leaves out what cannot be shown: control characters, and bytes that are no valid UTF-8, such as half a
/// character at the end of a text that was cut off.
RichText parseMarkup(std::string_view text, bool marks = true);

/// The text without its marks.
std::string stripMarkup(std::string_view text);
