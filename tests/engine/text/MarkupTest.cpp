/*
 * Compares parsed markup with expected strings in which each non-empty stretch is written as its
 * styles and its text, and checks that stripping leaves no tags behind.
 */
#include "engine/text/Markup.h"

#include <gtest/gtest.h>

namespace
{
/// Returns the sections of `text`, separated by "|". Each begins with its styles: "255:b:" for bold text whose colour has a red
/// value of 255.
std::string describe(const RichText& text)
{
    std::string all;
    for (size_t i = 0; i < text.stretches.size(); ++i) {
        // A stretch stores no end: it reaches to the begin of the next one, or to the end of the
        // plain text.
        const auto& [begin, source, style] = text.stretches[i];
        const size_t end = i + 1 < text.stretches.size() ? text.stretches[i + 1].begin : text.plain.size();
        if (begin == end) continue;
        if (!all.empty()) all += '|';
        if (style.color) all += std::to_string(std::lround(style.color->r * 255)) + ":";
        if (style.bold) all += "b:";
        if (style.italic) all += "i:";
        if (style.underlined) all += "u:";
        if (style.struck) all += "s:";
        if (style.script) all += style.script > 0 ? "^:" : "_:";
        if (style.link >= 0) all += text.links[style.link] + ":";
        all += text.plain.substr(begin, end - begin);
    }
    return all;
}
} // namespace

TEST(MarkupTest, ParsesNestedAndUnclosedTags)
{
    // Red values of 1 and 2 tell the colours apart. In the second case each [-] goes back one
    // colour, from 2 to 1 to none, and the third has nothing left to undo.
    const std::pair<const char*, const char*> cases[] = {
        {"plain", "plain"},
        {"a[010000]b[02000080]c[-]d[-]e[-]f", "a|1:b|2:c|1:d|e|f"},
        {"[i]12", "i:12"},
        {"[b]x[i]y[/b]z[/i]", "b:x|b:i:y|i:z"},
        {"see [url=ItemID.12][u]Ring[/u][/url]!", "see |u:ItemID.12:Ring|!"},
        {"x[sup]2[/sup]y[sub]0[/sub][s]z", "x|^:2|y|_:0|s:z"},
        {"[GUILD] name [] [12] [-", "[GUILD] name [] [12] [-"},
        {"[Ff00aA]red", "255:red"},
        {"", ""},
        {"cut off \xEC\x9E", "cut off "}, // half of a Hangul syllable
        {"a\r\nb\x01", "a|\nb"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(describe(parseMarkup(text)), expected) << text;

    const auto unread = parseMarkup("[b]x", false);
    EXPECT_EQ(unread.plain, "[b]x");
    const auto marked = parseMarkup("[b]ab[i]cd");
    const auto& stretch = marked.stretches[marked.stretchAt(3)];
    // The plain text is abcd, so index 3 is the d. Its stretch begins at 2 in the plain text and
    // at 8 in the source: 8 + 3 - 2 = 9.
    EXPECT_EQ(stretch.source + 3 - stretch.begin, 9u); // position of the d
}

TEST(MarkupTest, StripsTagsThatRemainAfterStripping)
{
    EXPECT_EQ(stripMarkup("[ff0000]a[-][url=x][u]b[/u][/url] [1]"), "ab [1]");
    // Removing the inner [b] joins its surroundings into new tags, [url=x] and [ff0000], so a
    // single pass would leave these behind.
    EXPECT_EQ(stripMarkup("[u[b]rl=x]free[ff[b]0000]"), "free");
    EXPECT_EQ(stripMarkup("\u2764\uFE0F[b]"), "\u2764\uFE0F"); // only tags are removed
}
