/*
 * Splits text with tags into plain text and styled stretches, or removes the tags. A MarkReader
 * walks through the text from start to end and carries the current style, the outer colours and
 * the links. parseMarkup() begins a new stretch after each tag or dropped character, while
 * stripMarkup() uses the same reader only to recognize tags, so both agree on what a tag is.
 */
#include "engine/text/Markup.h"

#include <algorithm>
#include <unicode/utf8.h>

namespace
{
std::optional<Color> readColor(std::string_view digits)
{
    if (digits.size() != 6 && digits.size() != 8) return std::nullopt;
    uint32_t number = 0;
    for (const char c : digits) {
        // Turns "A" to "F" into small letters. Digits are tested on the unchanged character,
        // because this step would also turn some control characters into digits.
        const char lower = static_cast<char>(c | 0x20);
        if (c >= '0' && c <= '9')
            number = number << 4 | static_cast<uint32_t>(c - '0');
        else if (lower >= 'a' && lower <= 'f')
            number = number << 4 | static_cast<uint32_t>(lower - 'a' + 10);
        else
            return std::nullopt;
    }
    return digits.size() == 6 ? Color::rgb(number) : Color::rgba(number);
}

class MarkReader
{
public:
    TextStyle style;
    std::vector<std::string> links;

    /// Applies the tag at this position, if there is one, and returns the position after it.
    std::optional<size_t> read(std::string_view text, size_t at)
    {
        // `at` must be inside the text. Where nothing is returned, the caller treats the bracket
        // as ordinary text.
        if (text[at] != '[') return std::nullopt;
        const size_t end = text.find(']', at);
        if (end == text.npos || !apply(text.substr(at + 1, end - at - 1))) return std::nullopt;
        return end + 1;
    }

private:
    bool apply(std::string_view mark)
    {
        if (const auto color = readColor(mark)) {
            // Also keeps "no colour", so that [-] after the outermost colour returns to the
            // label's own.
            outerColors_.push_back(style.color);
            style.color = color;
            return true;
        }
        if (mark == "-") {
            // A surplus [-] is still a tag: it disappears from the text without effect.
            if (outerColors_.empty()) return true;
            style.color = outerColors_.back();
            outerColors_.pop_back();
            return true;
        }
        if (mark.starts_with("url=")) {
            style.link = static_cast<int>(links.size());
            links.emplace_back(mark.substr(4));
            return true;
        }
        // Unlike colours, these styles are switches without a memory: after [b][b], a single [/b]
        // ends bold.
        const bool on = !mark.starts_with("/");
        if (!on) mark.remove_prefix(1);
        if (mark == "b")
            style.bold = on;
        else if (mark == "i")
            style.italic = on;
        else if (mark == "u")
            style.underlined = on;
        else if (mark == "s")
            style.struck = on;
        else if (mark == "sup" || mark == "sub")
            style.script = !on ? 0 : mark == "sup" ? 1 : -1;
        else if (mark == "url" && !on)
            style.link = -1;
        else
            return false;
        return true;
    }

    std::vector<std::optional<Color>> outerColors_;
};

/// Whether labels leave out the character, as they do with most ASCII control characters.
bool isInvisible(UChar32 c) { return (c < 0x20 && c != '\n' && c != '\t') || c == 0x7F || c == 0xFE0F || c == 0x0FFE; }
} // namespace

size_t RichText::stretchAt(size_t place) const
{
    const auto after = std::upper_bound(stretches.begin(), stretches.end(), place,
                                        [](size_t place, const Stretch& stretch) { return place < stretch.begin; });
    // The first stretch begins at 0, so there is always one to step back to. With stretches at 0
    // and 3, place 2 gives index 0 and place 3 gives index 1.
    return static_cast<size_t>(after - stretches.begin()) - 1;
}

RichText parseMarkup(std::string_view text, bool marks)
{
    RichText result;
    result.plain.reserve(text.size());
    result.stretches.push_back({0, 0, {}});
    MarkReader reader;
    auto skipTo = [&](size_t next) {
        // A stretch that has no text yet is replaced, so begins stay strictly ascending: "[b][i]x"
        // yields one stretch with begin 0 and source 6. As every gap in the source starts a new
        // stretch, a plain position p comes from source + p - begin.
        if (result.stretches.back().begin == result.plain.size())
            result.stretches.back() = {result.plain.size(), next, reader.style};
        else
            result.stretches.push_back({result.plain.size(), next, reader.style});
    };

    for (size_t at = 0; at < text.size();) {
        if (const auto next = marks ? reader.read(text, at) : std::nullopt) {
            at = *next;
            skipTo(at);
            continue;
        }
        const size_t from = at;
        UChar32 c;
        // Moves `at` past the character, and sets c to a negative value if the bytes are not valid
        // UTF-8.
        U8_NEXT(text, at, text.size(), c);
        // Tags are recognized before characters are dropped. The 0x7F that UserText::ToString()
        // puts after "[" therefore prevents a tag and then vanishes from the label.
        if (c < 0 || isInvisible(c))
            skipTo(at);
        else
            result.plain.append(text, from, at - from);
    }
    result.links = std::move(reader.links);
    return result;
}

std::string stripMarkup(std::string_view text)
{
    std::string result(text);
    // Repeats until nothing changes: removing tags from "[[b]b]" leaves a new one.
    for (bool removed = true; removed;) {
        removed = false;
        MarkReader reader;
        std::string rest;
        for (size_t at = 0; at < result.size();) {
            if (const auto next = reader.read(result, at)) {
                at = *next;
                removed = true;
            } else {
                // Copies bytes as they are; unlike parseMarkup(), this keeps control characters
                // and invalid UTF-8.
                rest += result[at++];
            }
        }
        result = std::move(rest);
    }
    return result;
}
