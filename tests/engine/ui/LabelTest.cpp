/*
 * Checks how labels measure, wrap, shrink, cut and draw their text. Sizes and character positions
 * can be read straight after a change, while the drawn quads and the glyph pages they point into
 * are up to date only after Frame::run(). The fixture puts its labels into one panel, whose
 * vertices hold the quads of these labels in a row, four vertices each. Some tests skip the label
 * and lay out a TextBlock directly, in order to look at single glyphs and their fonts.
 */
#include "engine/ui/Label.h"
#include "engine/Frame.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextBlock.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Typewriter.h"
#include "engine/ui/UIRoot.h"

#include <gtest/gtest.h>

namespace
{
class LabelTest : public testing::Test
{
protected:
    LabelTest()
    {
        Time::setFrameStep(0.1);
        root = GameObject::create("root")->add<UIRoot>();
        panel = GameObject::create("panel", root->object())->add<Panel>();
    }
    // The pivot at the top left makes the text extend right and down from the label's position, so
    // points inside it have a positive x and a negative y.
    Ref<Label> label(const std::string& text, Label::Overflow overflow = Label::Overflow::Free, int width = 0,
                     int height = 0)
    {
        auto label = GameObject::create("label", panel->object())->add<Label>();
        label->setPivot(Pivot::TopLeft);
        label->setOverflow(overflow);
        label->setSize(width, height);
        label->setText(text);
        return label;
    }
    // Refers to the panel's own buffer, which later frames rewrite; tests copy it to keep a state.
    // In each quad, vertex 0 is the bottom left corner, 1 the top left and 2 the top right.
    const std::vector<Vertex>& vertices() const { return panel->vertices(); }
    Ref<UIRoot> root;
    Ref<Panel> panel;
};
} // namespace

TEST_F(LabelTest, SizeIsAvailableWithoutAFrame)
{
    auto free = label("Jade");
    const int width = free->width();
    EXPECT_EQ(free->height(), 20);
    free->setText("Jade\nJade sword");
    EXPECT_GT(free->width(), width * 2);
    // Two lines of font size 20 with the default spacing of 6 between them.
    EXPECT_EQ(free->height(), 20 + 6 + 20);
    free->setSpacingY(0);
    free->setFontSize(30);
    EXPECT_EQ(free->height(), 60);
    free->setText(""); // an empty text keeps its line height
    EXPECT_EQ(free->height(), 30);
    free->object()->setActive(false); // windows measure text before it is shown
    free->setText("[ff0000]Jade[-]");
    // The font has grown from 20 to 30, so the same word is 1.5 times as wide. The tags take no
    // room, and the tolerance of 2 allows for rounding.
    EXPECT_NEAR(free->width(), width * 1.5, 2);

    const std::string sentence = "A text that is much too long for one line of this narrow label";
    auto high = label(sentence, Label::Overflow::Height, 150);
    // A text of n lines is 26n - 6 high, because no spacing follows the last line. For four lines
    // that is 98, and (98 + 6) / 26 gives 4 again.
    const int lines = (high->height() + 6) / 26;
    EXPECT_GE(lines, 4);
    EXPECT_EQ(high->width(), 150);
    while (high->height() > 2 * 26) high->setWidth(high->width() + 40); // as tooltips widen their text
    // The width grows from 150 in steps of 40, so the loop must end at one of the values from 310
    // to 470.
    EXPECT_GT(high->width(), 280);
    EXPECT_LT(high->width(), 500);

    auto small = label(sentence, Label::Overflow::Shrink, 150, 40);
    EXPECT_LT(small->finalFontSize(), 18);
    EXPECT_GT(small->finalFontSize(), 9);
    EXPECT_LE(small->printedSize().y, 40);
    small->setSize(600, 40);
    // With enough room the font returns to its set size, so shrinking must start from that and not
    // from the last result.
    EXPECT_EQ(small->finalFontSize(), 20);

    auto cut = label(sentence, Label::Overflow::Clamp, 150, 50);
    // Two lines need 20 + 6 + 20 = 46. A third would need 72, more than the 50 available.
    EXPECT_EQ(cut->printedSize().y, 46);
    EXPECT_LT(cut->characterCount(), sentence.size() / 2);
    // This fits the label to its text, which undoes the clamping: one line with the whole
    // sentence.
    cut->makePixelPerfect();
    EXPECT_EQ(cut->height(), 20);
    EXPECT_EQ(cut->characterCount(), sentence.size());
}

/// Long texts are laid out in pieces, which must not change the lines.
TEST_F(LabelTest, LongTextHasTheLinesOfItsParagraphs)
{
    // The paragraph holds what makes splitting hard: tags, characters of several bytes, and a word
    // that is too long for a line and must be broken inside.
    const std::string paragraph = "The [b]bridge[/b] of Willow Ford, " + std::string(150, 'w') + ", \u9577\u884C.";
    constexpr size_t copies = 50;
    std::string text = paragraph;
    for (size_t i = 1; i < copies; ++i) text += '\n' + paragraph;
    const auto one = label(paragraph, Label::Overflow::Height, 300), all = label(text, Label::Overflow::Height, 300);
    // Adding the spacing of 6 to each height makes it a multiple of 26, so the heights of the
    // copies can simply be multiplied.
    EXPECT_EQ(all->height() + 6, static_cast<int>(copies) * (one->height() + 6));
    const auto expected = one->characters(), found = all->characters();
    ASSERT_EQ(found.size(), copies * expected.size());
    for (size_t i = 0; i < found.size(); ++i) {
        const auto& [code, at, box] = expected[i % expected.size()];
        ASSERT_EQ(found[i].code, code) << i;
        // Positions count the bytes of the source, including tags. Each copy is shifted by the
        // paragraph and its line break, while line breaks do not appear among the characters.
        ASSERT_EQ(found[i].at, at + i / expected.size() * (paragraph.size() + 1)) << i;
        // Just the horizontal edges are compared, since the copies lie below each other.
        ASSERT_EQ(found[i].box.x0, box.x0) << i;
        ASSERT_EQ(found[i].box.x1, box.x1) << i;
    }
}

TEST_F(LabelTest, AnchorsOverrideTheTextSize)
{
    auto text = label("A text that would be wider than the object that holds it");
    Widget::Anchors anchors;
    anchors.left.to = anchors.right.to = "root";
    anchors.left.relative = 0.4f;
    anchors.right.relative = 0.5f;
    text->setAnchors(anchors);
    // The edges lie at 0.4 and 0.5 of the root's width of 1280, so 128 remain. The text then has
    // to wrap, although its overflow is free.
    EXPECT_EQ(text->width(), 128);
    EXPECT_GT(text->height(), 60);
    Frame::run();
    Frame::run();
    // If the anchors and the text size kept overriding each other, the panel would be rebuilt in
    // each frame and its version would go on rising.
    const auto version = panel->version();
    Frame::run(); // the layout is stable
    EXPECT_EQ(panel->version(), version);
}

TEST_F(LabelTest, MissingEmojiIsShownAsOneBox)
{
    TextBlock block;
    block.size = 40;
    // Emoji with modifiers: a hat, a thumb with a skin tone, a family, flags, and a keycap, of which only the digit is
    // available.
    for (const auto& [text, boxes] : {std::pair("a🧙b", 1u),
                                      {"a👍🏽b", 1u},
                                      {"a👨‍👩‍👧b", 1u},
                                      {"a🇩🇪b", 1u},
                                      {"a🇩🇪🇫🇷b", 2u},
                                      {"a1️⃣b", 0u}})
    {
        block.marked = parseMarkup(text);
        block.layOut();
        unsigned found = 0;
        for (const auto& glyph : block.glyphs) {
            // Glyph 0 is the box that a font shows for a character it lacks.
            if (glyph.glyph != 0) continue;
            ++found;
            GlyphAtlas page;
            // The box is relative to the position of its glyph, so adding glyph.x gives its edges
            // in the line. They must stay within the room of the character, give or take 1.5.
            const Rect box = page.find(0, {glyph.font, glyph.size})->place;
            const auto& place = block.characters[glyph.character];
            EXPECT_GT(glyph.x + box.x0, place.left - 1.5f) << text;
            EXPECT_LT(glyph.x + box.x1, place.right + 1.5f) << text;
        }
        EXPECT_EQ(found, boxes) << text;
    }
}

TEST_F(LabelTest, PunctuationIsShownInTaiwaneseStyle)
{
    constexpr float size = 40;
    TextBlock block;
    block.size = size;
    GlyphAtlas page;
    for (const char* text : {"，", "。", "[b]，[/b]"}) {
        block.marked = parseMarkup(text);
        block.layOut();
        const auto& glyph = block.glyphs.at(0);
        const Rect place = page.find(glyph.glyph, {glyph.font, glyph.size})->place;
        // The ink must be centred in the square of the character, at 20 with a tolerance of 5.
        // Other regional styles put these marks into the lower left corner.
        EXPECT_NEAR((place.x0 + place.x1) / 2, size / 2, size / 8) << text << " must be centred";
    }
    for (const char* text : {"×", "·", "’", "“"}) { // also used by other languages
        block.marked = parseMarkup(text);
        block.layOut();
        // A full-width form would take 40; the limit of 24 makes sure that the narrow form is
        // chosen.
        EXPECT_LT(block.printedWidth, size * 0.6f) << text;
    }
}

TEST_F(LabelTest, FontsCoverAllLanguages)
{
    TextBlock block;
    for (const char* text :
         {"Jade sword ▲▼★ “…”", "뷁 장비 강화", "装备强化 漢字龍", "ปู่ย่าที่นี่น้ำผึ้งญี่ปุ่น", "Người Mỹ đỡ ẤỄỢỮ ẳẵặ"})
    {
        block.marked = parseMarkup(text);
        block.layOut();
        for (const auto& glyph : block.glyphs) EXPECT_NE(glyph.glyph, 0u) << text;
    }

    // One font has wrong glyphs for two Vietnamese letters.
    auto shape = [&](const char* letter) {
        block.marked = parseMarkup(letter);
        block.layOut();
        GlyphAtlas page;
        // Each call draws a single glyph on a new page, so the pixels of two letters can be
        // compared: equal pictures would mean that both letters look the same.
        page.find(block.glyphs.at(0).glyph, {block.glyphs[0].font, 40});
        const auto pixels = page.picture()->pixels();
        return std::vector(pixels.begin(), pixels.end());
    };
    EXPECT_NE(shape("ờ"), shape("ớ"));
    EXPECT_NE(shape("ỡ"), shape("õ"));

    // Tone marks are placed above the vowel sign.
    auto thai = label("ที่");
    thai->setFontSize(40);
    // The consonant, the vowel sign and the tone mark are one character, but are drawn as three
    // quads, hence the 12 vertices.
    EXPECT_EQ(thai->characterCount(), 1u);
    Frame::run();
    const auto drawn = vertices();
    ASSERT_EQ(drawn.size(), 12u);
    // Vertex 8 is the lower edge of the tone mark, and vertex 5 the upper edge of the vowel sign.
    EXPECT_GE(drawn[8].position.y, drawn[5].position.y);

    // Thai text wraps between words, although it has no spaces. The words mean "weapon", "this", "made", "from", "jade".
    auto words = label("อาวุธนี้สร้างจากหยก", Label::Overflow::Height, 70);
    std::string ends;
    const auto characters = words->characters();
    for (size_t i = 1; i < characters.size(); ++i)
        if (characters[i].box.y1 < characters[i - 1].box.y1) ends += words->text().substr(0, characters[i].at) + "|";
    // Each entry is the whole text up to a line break, so the lines are "weapon this", "made",
    // "from" and "jade".
    EXPECT_EQ(ends, "อาวุธนี้|อาวุธนี้สร้าง|อาวุธนี้สร้างจาก|");
}

TEST_F(LabelTest, LettersMatchThePixelsOfEachScreen)
{
    for (const auto& [width, height] : {std::pair{1280, 720}, {1920, 1080}, {2560, 1440}, {2340, 1080}}) {
        Screen::setSize(width, height);
        auto text = label("Sharp 선명 清晰");
        text->setPivot(Pivot::Center);
        text->setEffect(Label::Effect::Outline);
        // The odd position and scale would put the edges of the letters between pixels, unless the
        // label corrects them.
        text->object()->setPosition({7.3f, -11});
        text->object()->setScale({1.2f, 1.2f, 1});
        Frame::run();
        Frame::run();
        for (const Vertex& vertex : vertices()) {
            const Vec2 pixel = root->toPixels(vertex.position);
            EXPECT_NEAR(pixel.x, std::round(pixel.x), 0.01) << height;
            EXPECT_NEAR(pixel.y, std::round(pixel.y), 0.01) << height;
        }
        const auto drawn = vertices();
        const auto picture = text->picture();
        for (size_t i = 0; i < drawn.size(); i += 4) {
            // A quad must be as many pixels wide as its area in the picture. Otherwise the letters
            // would be scaled and look blurred.
            const float pixels = root->toPixels(drawn[i + 2].position).x - root->toPixels(drawn[i].position).x;
            EXPECT_NEAR(pixels, (drawn[i + 2].uv.x - drawn[i].uv.x) * static_cast<float>(picture->width()), 0.05);
        }
        // The label must be gone before the next size is tried, because the checks go through all
        // vertices of the panel.
        text->object()->destroy();
        Frame::run();
    }
}

/// Checks that a growing label scales its glyphs, and draws larger ones after it has stopped.
TEST_F(LabelTest, GrowingTextKeepsItsGlyphs)
{
    const auto text = label("7"), other = label("");
    // Returns the area of the first quad in the picture of glyphs. An unchanged area means that
    // the same glyph is being scaled.
    const auto glyph = [&] {
        return Rect{vertices()[0].uv.x, vertices()[0].uv.y, vertices()[2].uv.x, vertices()[2].uv.y};
    };
    Frame::run();
    const Rect atRest = glyph();
    for (int frame = 1; frame < 5; ++frame) {
        const float scale = 1 + static_cast<float>(frame) / 4;
        text->object()->setScale({scale, scale, 1});
        // Spaces are not drawn, so the 7 remains the first quad.
        other->setText(std::string(static_cast<size_t>(frame), ' ')); // needs another layout pass
        Frame::run();
        EXPECT_EQ(glyph(), atRest) << frame;
    }
    // This is the first frame without a change of scale. The 7 is now drawn for a scale of 2, so
    // its area must have grown clearly.
    Frame::run();
    EXPECT_GT(glyph().width(), atRest.width() * 1.5f);
}

TEST_F(LabelTest, DrawsColoursOutlinesAndGradients)
{
    auto text = label("a[00ff0080]b");
    text->setColor({1, 0, 0, 0.5f});
    text->setEffect(Label::Effect::Outline);
    text->setEffectColor({0, 0, 1, 1});
    Frame::run();
    auto drawn = vertices();
    ASSERT_EQ(drawn.size(), 16u); // both outlines, then both letters
    // The outline is multiplied by the opacity of the text: its own is 1, the result 0.5.
    EXPECT_EQ(drawn[0].color, (Color{0, 0, 1, 0.5f}));
    EXPECT_EQ(drawn[8].color, (Color{1, 0, 0, 0.5f}));
    // The tag gives the b an opacity of 0x80 / 255, about 0.5, which is multiplied by the 0.5 of
    // the label. Its green replaces the red of the label.
    EXPECT_NEAR(drawn[12].color.a, 0.25f, 0.01f);
    EXPECT_EQ(drawn[12].color.g, 1);
    EXPECT_LT(drawn[0].position.x, drawn[8].position.x); // the outline is wider

    text->setText("l");
    text->setColor({});
    text->setEffect(Label::Effect::None);
    text->setGradient({1, 1, 1, 1}, {0, 0, 0, 1});
    Frame::run();
    drawn = vertices();
    // The gradient runs from white at the top to black at the bottom. Vertices 1 and 2 share the
    // upper edge and so have the same colour.
    EXPECT_LT(drawn[0].color.r, 0.3f);
    EXPECT_GT(drawn[1].color.r, 0.7f);
    EXPECT_EQ(drawn[1].color, drawn[2].color);
}

TEST_F(LabelTest, FindsPositionsOfCharactersAndLinks)
{
    auto text = label("Sold: [url=ItemID.7][u]jade ring of long nights[/u][/url]", Label::Overflow::Height, 150);
    const auto underlined = text->underlines();
    ASSERT_EQ(underlined.size(), 2u); // the link wraps over two lines
    // Points are given relative to the label, while linkAt expects world positions.
    auto linkAt = [&](Vec2 point) { return text->linkAt(Vec2(text->object()->toWorld(Vec3(point)))); };
    for (const Rect& line : underlined) EXPECT_EQ(linkAt(line.centre()), "ItemID.7");
    EXPECT_EQ(linkAt({5, -5}), "");
    EXPECT_EQ(linkAt({underlined[0].x1 + 8, -10}), "ItemID.7"); // within the tolerance for fingers

    // Spaces reserve room for symbols that replace characters.
    text->setModifier([](const std::string& text) { return text.substr(0, 5) + "\u2001!"; });
    // The modifier gets the text with its tags: the first five bytes are [b]ab, so the reserved
    // space is at byte 5 although it is the third character. It is as wide as the font size, 20.
    text->setText("[b]ab:-)");
    const auto characters = text->characters();
    ASSERT_EQ(characters.size(), 4u);
    EXPECT_EQ(characters[2].code, U'\u2001');
    EXPECT_EQ(characters[2].at, 5u);
    EXPECT_NEAR(characters[2].box.width(), 20, 0.01);
    EXPECT_EQ(characters[2].box.y0, -20);

    // Callbacks find the quads of a character, including its outline.
    text->setModifier(nullptr);
    text->setEffect(Label::Effect::Outline);
    text->setText("a [b]");
    // With tags switched off, the brackets count as characters: a, space, [, b and ].
    text->setReadsMarks(false);
    // Other labels may have filled the geometry before, so quads are counted from `first`. The
    // space has no quad: quads 2 and 6, outline and letter, both belong to the b, which is
    // character 3.
    text->onPostFill.add([&](Widget&, size_t first, Geometry& geometry) {
        for (size_t i = first; i < geometry.vertices.size(); ++i)
            if (text->characters()[text->characterOfQuad((i - first) / 4)].code == 'b')
                geometry.vertices[i].color.a = 0;
    });
    Frame::run();
    const auto drawn = vertices();
    ASSERT_EQ(drawn.size(), 32u);
    // Four outlines come before four letters, so the remainder by 4 names the letter in both
    // halves, and 2 is the b.
    for (size_t i = 0; i < drawn.size(); ++i) EXPECT_EQ(drawn[i].color.a, i / 4 % 4 == 2 ? 0 : 1) << i;
}

TEST_F(LabelTest, FullGlyphPagesAreReplaced)
{
    auto still = label("still");
    Frame::run();
    // A weak pointer, so that the test itself does not keep the page alive.
    const std::weak_ptr<Picture> firstPage = still->picture();
    std::vector<Ref<Label>> labels;
    char32_t letter = 0x4E00;
    while (GlyphAtlas::current()->picture() == firstPage.lock()) {
        // Ends the test if new letters never lead to a new page; the loop would otherwise not
        // stop.
        ASSERT_LT(letter, 0x9F00u);
        std::string text;
        // Encodes the code point as three bytes of UTF-8, for example U+4E00 as E4 B8 80. Each
        // letter is new, so each needs its own room on the page.
        for (int i = 0; i < 30; ++i, ++letter)
            text += {static_cast<char>(0xE0 | letter >> 12), static_cast<char>(0x80 | (letter >> 6 & 63)),
                     static_cast<char>(0x80 | (letter & 63))};
        labels.push_back(label(text));
        labels.back()->setFontSize(60);
        Frame::run();
    }
    EXPECT_EQ(labels.back()->picture(), GlyphAtlas::current()->picture());
    // Five letters of the first label and 30 of each other one: text on the full page must remain
    // visible beside that on the new page.
    EXPECT_EQ(vertices().size() / 4, 5 + 30 * labels.size());

    for (const auto& label : labels) label->object()->destroy();
    Frame::run();
    Time::advance(11);
    for (int i = 0; i < 3; ++i) Frame::run();
    // After the others are gone and some time has passed, the remaining label moves to the current
    // page, and nothing holds the first one any longer.
    EXPECT_EQ(still->picture(), GlyphAtlas::current()->picture());
    EXPECT_TRUE(firstPage.expired());
}

TEST_F(LabelTest, TypewriterShowsCharactersOneByOne)
{
    auto text = label("[ff0000]Listen, hero![-]");
    const int width = text->width();
    auto typewriter = text->object()->add<Typewriter>();
    int finished = 0;
    typewriter->onFinished.add([&] { ++finished; });
    typewriter->charactersPerSecond = 50;
    Frame::run();
    EXPECT_TRUE(typewriter->isTyping());
    // At 50 characters per second, a frame of 0.1 seconds shows five. The 13 characters are thus
    // complete in the third frame.
    EXPECT_EQ(vertices().size(), 5u * 4);
    // The width is that of the whole text from the start, so neighbouring objects do not move
    // while it is typed.
    EXPECT_EQ(text->width(), width);
    Frame::run();
    Frame::run();
    EXPECT_FALSE(typewriter->isTyping());
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(vertices().size(), 12u * 4); // without the space

    typewriter->restart();
    Frame::run();
    EXPECT_TRUE(typewriter->isTyping());
    typewriter->finish();
    // Finishing again must not call the listeners a second time.
    typewriter->finish();
    EXPECT_EQ(finished, 2);
}
