#pragma once

#include "engine/text/Markup.h"

/// Layout of a text in lines. Lengths are in units of the user interface. Positions are relative to the start of a line, so
/// that lines can be aligned later.
struct TextBlock
{
    RichText marked;

    // ---- Input
    float size = 20;
    float spacingX = 0, spacingY = 0;
    float width = 0;         // maximum width of a line; 0: no line wrapping
    bool breaksWords = true; // also within a word that is wider than the line

    // ---- Result
    /// A character with its combining marks.
    struct Character
    {
        char32_t code;
        size_t at; // byte offset in the plain text
        size_t stretch;
        size_t line;
        float left, right;
    };
    struct Glyph
    {
        uint32_t glyph;
        int font; // number from openLetterFont()
        bool fontIsBold, fontIsItalic;
        size_t character;
        float size;
        float x, y; // pen position, from the start of the line and up from its baseline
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
    /// Removes the lines that do not fit into `height`, but keeps the first.
    void cut(float height);

    const TextStyle& styleOf(const Character& character) const { return marked.stretches[character.stretch].style; }
    float lineHeight() const { return size + spacingY; }
    float printedHeight() const { return static_cast<float>(lines.size()) * lineHeight() - spacingY; }
    /// Distance from the top of a line to its baseline.
    float baseline() const { return size * 0.86f; }
};
