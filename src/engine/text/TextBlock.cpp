#include "engine/text/TextBlock.h"

#include "engine/ContentLimits.h"
#include "engine/FixedText.h"
#include "engine/Log.h"
#include "engine/text/GlyphAtlas.h"

#include <pango/pangofc-fontmap.h>
#include <pango/pangoft2.h>

namespace
{
// Fallback order; `without` excludes badly drawn characters. The first font has the Chinese forms of Taiwan.
struct Family
{
    const char* name;
    std::vector<std::pair<int, int>> without{}; // ranges of characters, inclusive
};
const Family families[] = {
    // Its "×" and "·" are as wide as Chinese characters, and its Hangul takes 50 % longer to lay out.
    {"Noto Sans CJK TC", {{0, 0x2E7F}, {0x3130, 0x318F}, {0xA960, 0xA97F}, {0xAC00, 0xD7FF}}},
    // "ờ" looks like "ớ", and "ỡ" like "õ"; apostrophes and quotation marks are as wide as Chinese characters.
    {"WenQuanYi Micro Hei", {{0x1EDD, 0x1EDD}, {0x1EE1, 0x1EE1}, {0x2018, 0x201D}}},
    {"Loma"},
    {"DejaVu Sans"},
};

/// Creates a Fontconfig configuration with only the fonts in `families`, so that other installed fonts do not change the
/// layout. Uses the system's font cache, because scanning large font files is slow.
FcConfig* findFonts()
{
    std::string settings = "<fontconfig>";
    const auto add = [&](const std::string& name, const std::string& value) {
        settings.append("<").append(name).append(">").append(value).append("</").append(name).append(">");
    };
    const auto addFolders = [&](const std::string& kind, FcStrList* folders) {
        while (const FcChar8* folder = FcStrListNext(folders))
            add(kind, "<![CDATA[" + std::string(reinterpret_cast<const char*>(folder)) + "]]>");
        FcStrListDone(folders);
    };
    addFolders("dir", FcConfigGetFontDirs(nullptr));
    addFolders("cachedir", FcConfigGetCacheDirs(nullptr));
    std::string accepted;
    for (const auto& [name, without] : families) {
        const std::string family = std::string("<string>") + name + "</string>";
        accepted += "<acceptfont><pattern><patelt name='family'>" + family + "</patelt></pattern></acceptfont>";
        std::string letters;
        for (const auto& [from, to] : without)
            letters += "<range><int>" + std::to_string(from) + "</int><int>" + std::to_string(to) + "</int></range>";
        if (!letters.empty())
            settings += "<match target='font'><test name='family'>" + family +
                        "</test><edit name='charset' mode='assign'><minus><name>charset</name><charset>" + letters +
                        "</charset></minus></edit></match>";
    }
    add("selectfont", accepted + "<rejectfont><pattern/></rejectfont>");
    settings += "</fontconfig>";

    FcConfig* own = FcConfigCreate();
    FcConfigParseAndLoadFromMemory(own, reinterpret_cast<const FcChar8*>(settings.c_str()), FcTrue);
    FcConfigBuildFonts(own);
    return own;
}

PangoFontMap* makeFontMap()
{
    FcConfig* own = findFonts();
    FcObjectSet* nothing = FcObjectSetCreate();
    bool hasAny = false;
    for (const auto& [family, without] : families) {
        FcPattern* pattern = FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, family, nullptr);
        FcFontSet* found = FcFontList(own, pattern, nothing);
        hasAny |= found->nfont > 0;
        if (found->nfont == 0) Log::error(std::string("The font ") + family + " is not installed.");
        FcFontSetDestroy(found);
        FcPatternDestroy(pattern);
    }
    FcObjectSetDestroy(nothing);

    PangoFontMap* map = pango_ft2_font_map_new();
    if (hasAny) pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map), own);
    FcConfigDestroy(own);
    return map;
}

/// Removes the characters in Family::without from Pango's coverage of the fonts. Their removal in Fontconfig is not enough for
/// newer Pango versions, which compose them from a letter and a mark. Call before the first layout.
void leaveOutBadLetters(PangoContext* context)
{
    for (const auto& [name, without] : families) {
        if (without.empty()) continue;
        for (const auto weight : {PANGO_WEIGHT_NORMAL, PANGO_WEIGHT_BOLD}) {
            PangoFontDescription* wanted = pango_font_description_from_string(name);
            pango_font_description_set_weight(wanted, weight);
            PangoFont* font = pango_context_load_font(context, wanted);
            PangoFontDescription* found = font ? pango_font_describe(font) : nullptr;
            if (found && std::string_view(pango_font_description_get_family(found)) == name) { // installed
                PangoCoverage* letters = pango_font_get_coverage(font, nullptr);
                for (const auto& [from, to] : without)
                    for (int letter = from; letter <= to; ++letter)
                        pango_coverage_set(letters, letter, PANGO_COVERAGE_NONE);
                g_object_unref(letters);
            }
            pango_font_description_free(found);
            g_clear_object(&font);
            pango_font_description_free(wanted);
        }
    }
}

/// Pango layout, reused for all texts.
struct Engine
{
    PangoFontDescription* font = pango_font_description_new();
    PangoLayout* layout = nullptr;

    Engine()
    {
        PangoFontMap* map = makeFontMap();
        PangoContext* context = pango_font_map_create_context(map);
        leaveOutBadLetters(context);
        pango_context_set_round_glyph_positions(context, FALSE);
        pango_context_set_base_dir(context, PANGO_DIRECTION_LTR);
        layout = pango_layout_new(context);
        pango_layout_set_auto_dir(layout, FALSE);
        std::string names;
        for (const Family& family : families) names.append(family.name).append(",");
        pango_font_description_set_family(font, names.c_str());
        g_object_unref(context);
        g_object_unref(map);
    }
};

/// Font properties for drawing, cached with the Pango font.
struct FontInfo
{
    int number;
    float size;
    bool bold, italic;
};

const FontInfo& infoOf(PangoFont* font)
{
    static const GQuark key = g_quark_from_static_string("letter-font");
    if (const auto* known = static_cast<FontInfo*>(g_object_get_qdata(G_OBJECT(font), key))) return *known;
    FcPattern* pattern = pango_fc_font_get_pattern(PANGO_FC_FONT(font));
    FcChar8* file = nullptr;
    int index = 0, slant = 0;
    double size = 0, weight = 0;
    FcPatternGetString(pattern, FC_FILE, 0, &file);
    FcPatternGetInteger(pattern, FC_INDEX, 0, &index);
    FcPatternGetInteger(pattern, FC_SLANT, 0, &slant);
    FcPatternGetDouble(pattern, FC_PIXEL_SIZE, 0, &size);
    FcPatternGetDouble(pattern, FC_WEIGHT, 0, &weight);
    auto* info = new FontInfo{openLetterFont(reinterpret_cast<const char*>(file), index), static_cast<float>(size),
                              weight > FC_WEIGHT_MEDIUM, slant != FC_SLANT_ROMAN};
    g_object_set_qdata_full(G_OBJECT(font), key, info, [](void* info) { delete static_cast<FontInfo*>(info); });
    return *info;
}

int toPango(float units) { return static_cast<int>(std::lround(units * PANGO_SCALE)); }
float fromPango(int64_t size) { return static_cast<float>(size) / PANGO_SCALE; }

constexpr float scriptSize = 0.8f, raised = 0.22f, lowered = -0.12f;

/// Part of a text block that is laid out at once.
struct Piece
{
    size_t begin; // byte offset in the plain text
    std::string_view text;

    size_t end() const { return begin + text.size(); }
};

/// Returns the Pango attributes that affect the layout of a piece, or null if there are none.
PangoAttrList* attributesOf(const TextBlock& block, const Piece& piece)
{
    PangoAttrList* list = nullptr;
    auto add = [&](PangoAttribute* attribute, size_t from, size_t to) {
        if (!list) list = pango_attr_list_new();
        attribute->start_index = static_cast<guint>(std::max(from, piece.begin) - piece.begin);
        attribute->end_index = static_cast<guint>(to - piece.begin);
        pango_attr_list_insert(list, attribute);
    };
    const auto& stretches = block.marked.stretches;
    for (size_t i = block.marked.stretchAt(piece.begin); i < stretches.size(); ++i) {
        const auto& [from, source, style] = stretches[i];
        if (from >= piece.end()) break;
        const size_t to = i + 1 < stretches.size() ? stretches[i + 1].begin : block.marked.plain.size();
        if (style.bold) add(pango_attr_weight_new(PANGO_WEIGHT_BOLD), from, to);
        if (style.italic) add(pango_attr_style_new(PANGO_STYLE_ITALIC), from, to);
        if (style.script) add(pango_attr_size_new_absolute(toPango(block.size * scriptSize)), from, to);
    }
    if (block.spacingX != 0) add(pango_attr_letter_spacing_new(toPango(block.spacingX)), piece.begin, piece.end());
    return list;
}

/// Whether the byte offset `at` in the layout's text is inside a grapheme cluster, such as an emoji with a skin colour. False at
/// its start.
bool isWithinCharacter(PangoLayout* layout, int at)
{
    int count = 0;
    const PangoLogAttr* const attributes = pango_layout_get_log_attrs_readonly(layout, &count);
    const char* const text = pango_layout_get_text(layout);
    return !attributes[g_utf8_pointer_to_offset(text, text + at)].is_cursor_position;
}

/// Adds the glyphs of a run to the last line, and advances `pen`. `begin`: byte offset of the layout's text in the plain text.
void addRun(TextBlock& block, PangoLayout* layout, size_t begin, const PangoGlyphItem& run, int64_t& pen)
{
    auto& characters = block.characters;
    const FontInfo& font = infoOf(run.item->analysis.font);
    for (int i = 0; i < run.glyphs->num_glyphs; ++i) {
        const PangoGlyphInfo& shape = run.glyphs->glyphs[i];
        const int* begins = run.glyphs->log_clusters;
        const int inLayout = run.item->offset + begins[i];
        const size_t at = begin + static_cast<size_t>(inLayout);
        const bool isNew = i == 0 || begins[i] != begins[i - 1];
        if (isNew) {
            const char32_t code = g_utf8_get_char(block.marked.plain.c_str() + at);
            const float left = fromPango(pen);
            if (!g_unichar_ismark(code) || characters.size() == block.lines.back().firstCharacter)
                characters.push_back({code, at, block.marked.stretchAt(at), block.lines.size() - 1, left, left});
        }
        uint32_t glyph = shape.glyph;
        int x = shape.geometry.x_offset;
        float size = font.size;
        if (glyph & PANGO_GLYPH_UNKNOWN_FLAG) { // missing in all fonts: draw glyph 0, an empty box
            if (!isNew || isWithinCharacter(layout, inLayout)) continue;
            glyph = 0;
            PangoRectangle box;
            pango_font_get_glyph_extents(run.item->analysis.font, glyph, &box, nullptr);
            const float room = static_cast<float>(shape.geometry.width),
                        fits = std::min(room / static_cast<float>(std::max(box.width, 1)), 1.0f);
            size *= fits;
            x = static_cast<int>((room - static_cast<float>(box.width) * fits) / 2 - static_cast<float>(box.x) * fits);
        }
        if (glyph != PANGO_GLYPH_EMPTY) {
            const int script = block.styleOf(characters.back()).script;
            const float up = block.size * (script > 0 ? raised : script < 0 ? lowered : 0);
            block.glyphs.push_back({glyph, font.number, font.bold, font.italic, characters.size() - 1, size,
                                    fromPango(pen + x), up - fromPango(shape.geometry.y_offset)});
        }
        pen += shape.geometry.width;
        characters.back().right = fromPango(pen);
    }
}
} // namespace

void TextBlock::layOut()
{
    static const Engine engine;
    characters.clear();
    glyphs.clear();
    lines.clear();
    printedWidth = 0;
    for (float* units : {&size, &spacingX, &spacingY})
        *units = within(*units, -ContentLimits::largestLetter, ContentLimits::largestLetter);

    PangoLayout* layout = engine.layout;
    pango_font_description_set_absolute_size(engine.font, toPango(size));
    pango_layout_set_font_description(layout, engine.font);
    pango_layout_set_width(layout, width > 0 ? toPango(width) : -1);
    pango_layout_set_wrap(layout, breaksWords ? PANGO_WRAP_WORD_CHAR : PANGO_WRAP_WORD);

    // For each line of a word, Pango measures the rest of the word: pieces of a few lines keep the time for long words linear.
    // The last line of a piece may continue, so that the next piece begins with it.
    constexpr size_t linesAtOnce = 20, shortest = 16; // bytes, for at least one character
    size_t length = 2000; // bytes of the next piece; at first, more than texts of the game have
    for (size_t begin = 0;;) {
        const Piece piece{begin, cutText(std::string_view(marked.plain).substr(begin), length)};
        const bool isLast = piece.end() == marked.plain.size();
        PangoAttrList* attributes = attributesOf(*this, piece);
        pango_layout_set_attributes(layout, attributes);
        if (attributes) pango_attr_list_unref(attributes);
        pango_layout_set_text(layout, piece.text.data(), static_cast<int>(piece.text.size()));

        const size_t linesBefore = lines.size();
        GSList* at = pango_layout_get_lines_readonly(layout);
        for (; at && (isLast || at->next); at = at->next) {
            const auto* line = static_cast<const PangoLayoutLine*>(at->data);
            lines.push_back({0, characters.size(), glyphs.size()});
            int64_t pen = 0;
            for (GSList* runAt = line->runs; runAt; runAt = runAt->next)
                addRun(*this, layout, piece.begin, *static_cast<const PangoGlyphItem*>(runAt->data), pen);
            lines.back().width = fromPango(pen);
            printedWidth = std::max(printedWidth, lines.back().width);
        }
        if (isLast) break;
        const auto done = static_cast<size_t>(static_cast<const PangoLayoutLine*>(at->data)->start_index);
        const size_t newLines = lines.size() - linesBefore;
        length = newLines == 0 ? 2 * length : std::max(linesAtOnce * done / newLines, shortest);
        begin += done;
    }
}

void TextBlock::cut(float height)
{
    const auto fitting = static_cast<size_t>(within((height + spacingY) / std::max(lineHeight(), 1.0f), 1, 1e6f));
    if (fitting >= lines.size()) return;
    characters.resize(lines[fitting].firstCharacter);
    glyphs.resize(lines[fitting].firstGlyph);
    lines.resize(fitting);
}
