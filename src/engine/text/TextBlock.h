#pragma once

#include "engine/text/Markup.h"

/// A text in lines, in units. Places are relative to the start of a line, so that it can be aligned afterwards.
struct TextBlock
{
    RichText marked;

    // ---- How it is to be laid out
    float size = 20;
    float spacingX = 0, spacingY = 0;
    float width = 0;         // lines break here; 0: only where the text says so
    bool breaksWords = true; // when a word alone is wider

    // ---- What came of it
    /// A letter with the marks on it is one character.
    struct Character
    {
        char32_t code;
        size_t at; // in the plain text
        size_t stretch;
        size_t line;
        float left, right;
    };
    struct Glyph
    {
        uint32_t glyph;
        int font; // as openLetterFont() numbers them
        bool fontIsBold, fontIsItalic;
        size_t character;
        float size;
        float x, y; // of the pen, from the start of the line and from its baseline up
    };
    struct Line
    {
        float width;
        size_t firstCharacter, firstGlyph;
    };
    std::vector<Character> characters;
    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    float printedWidth = 0;

    void layOut();
    /// Leaves out the lines below this height, but for the first.
    void cut(float height);

    const TextStyle& styleOf(const Character& character) const { return marked.stretches[character.stretch].style; }
    float lineHeight() const { return size + spacingY; }
    float printedHeight() const { return static_cast<float>(lines.size()) * lineHeight() - spacingY; }
    /// From the top of a line down to where its letters stand.
    float baseline() const { return size * 0.86f; }
};
