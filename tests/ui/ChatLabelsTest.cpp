/*
 * Checks labels that draw more than plain characters: emoji as sprites, links that can be touched,
 * and text hidden by its brackets. UIEmojiWrapper gets its atlas first, and the labels are created
 * below one panel. Setting a text is not enough to see the result: the label has to run for some
 * frames before its sprites, touch areas or vertices match the new text.
 */
#include "engine/ui/Finger.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchArea.h"
#include "ui/ChatHyperlink.h"
#include "ui/ColorFilter.h"
#include "ui/UIEmojiLabel.h"
#include "ui/UIEmojiWrapper.h"
#include "Windows.h"

class ChatLabelsTest : public Windows
{
protected:
    ChatLabelsTest()
    {
        // The panel is a member with an initializer, so it already exists when this body runs.
        UIEmojiWrapper::instance()->Init(Assets::load<Atlas>("UI/Parts/Emoji.png"));
        panel->add<Panel>();
    }

    template <class T> Ref<T> add() const { return GameObject::create("Text", panel)->add<T>(); }

    static std::string spritesOf(const Ref<UIEmojiLabel>& label)
    {
        std::string names;
        for (const auto& sprite : label->object()->getAllBelow<Sprite>()) names += sprite->spriteName() + " ";
        return names;
    }

    Ref<GameObject> panel = GameObject::create("Panel", windows->managerCamera);
};

TEST_F(ChatLabelsTest, EmojiSpritesMatchTheirGapsInTheText)
{
    const auto label = add<UIEmojiLabel>();
    label->setFontSize(30);
    struct
    {
        // Sprite names are the code points in hexadecimal, joined by a hyphen for a flag. In the
        // processed text the wide space U+2001 keeps the gap, and \1 fills places of longer emoji;
        // the heart needs no filler. A variation selector after an emoji stays in the text, and
        // colour tags are left as they are.
        const char *text, *sprites, *processed;
    } const cases[] = {
        {"a😀b👍", "1f600 1f44d ", "a\u2001\1b\u2001\1"},
        {"🇯🇵🇯", "1f1ef-1f1f5 ", "\u2001\1\1\1\1\1🇯"}, // two regional indicators are one flag, and one alone is none
        {"😀️❤️!", "1f600 2764 ", "\u2001\1️\u2001️!"},
        {"[FF0000]x[-]❤", "2764 ", "[FF0000]x[-]\u2001"},
        {"none", "", "none"},
    };
    for (const auto& [text, sprites, processed] : cases) {
        label->setText(text);
        run(0.1f);
        EXPECT_EQ(spritesOf(label), sprites) << text;
        EXPECT_EQ(label->processedText(), processed);
        std::vector<Vec2> gaps, places;
        for (const auto& character : label->characters())
            if (character.code == U'\u2001') gaps.push_back(character.box.centre());
        for (const auto& sprite : label->object()->getAllBelow<Sprite>()) {
            places.emplace_back(sprite->object()->position());
            // Sprites are as wide as the font size, so they fill the gap left by the wide space.
            EXPECT_EQ(sprite->width(), 30);
        }
        // Both lists are in text order, so this compares the centre of each sprite with its own
        // gap.
        EXPECT_EQ(places, gaps) << text;
    }

    // Sprites follow the label's depth, disappear where it clips, and are reused.
    label->setText("😀\n👍");
    label->setDepth(7);
    run(0.1f);
    const auto sprites = label->object()->getAllBelow<Sprite>();
    // The sprites are indexed below, so another count has to end the test here.
    ASSERT_EQ(sprites.size(), 2);
    EXPECT_EQ(sprites[1]->depth(), 7);
    label->setOverflow(Label::Overflow::Clamp);
    // A height of 40 has room for one line of size 30, so the second emoji is clipped away.
    label->setSize(100, 40);
    run(0.1f);
    EXPECT_EQ(spritesOf(label), "1f600 ");
    // The clipped sprite is hidden but not destroyed, which lets the longer text below use it
    // again.
    EXPECT_TRUE(sprites[0] && sprites[1]);
    label->setText("😀😀😀");
    run(0.1f);
    EXPECT_TRUE(sprites[0]->isActive() && sprites[1]->panel() == label->panel());
}

TEST_F(ChatLabelsTest, LinksAreTouchableAcrossLines)
{
    const auto label = add<Label>();
    // With a fixed width and a free height the text wraps, which splits the link over several
    // lines.
    label->setOverflow(Label::Overflow::Height);
    label->setWidth(150);
    const auto links = label->object()->add<ChatHyperlink>();
    std::string touched;
    links->onLink = {links, [&](const std::string& link) { touched += link + " "; }};
    label->setText("Mei has found [url=ItemID.7][u][FF0000]A ring[-] of the finest jade[/u][/url]");
    run(0.2f);

    const auto boxes = [&] {
        std::vector<Rect> boxes;
        // Areas with an empty rectangle cannot be touched and are not counted.
        for (const auto& area : label->object()->getAll<TouchArea>())
            if (!area->rect().empty()) boxes.push_back(area->rect());
        return boxes;
    };
    ASSERT_GE(boxes().size(), 2); // the link wraps
    // The area is 10 taller than the font size, which makes a line of text easier to hit.
    EXPECT_EQ(boxes()[0].height(), static_cast<float>(label->fontSize()) + 10);
    const auto tap = [&](Vec2 place) {
        Finger finger;
        // The rectangles are in the label's own coordinates, while a finger works in world
        // coordinates.
        finger.pressAt(Vec2(label->object()->toWorld(Vec3(place))));
        finger.release();
    };
    tap(boxes()[0].centre());
    tap(boxes()[1].centre());
    // Either part of the wrapped link must report the same target.
    EXPECT_EQ(touched, "ItemID.7 ItemID.7 ");

    label->setText("[u]Only underlined[/u]");
    run(0.1f);
    // Underlining without a url must not be touchable, and the areas of the previous text must no
    // longer count.
    EXPECT_TRUE(boxes().empty());
    label->setText("[url=1][u]a[/u][/url]\n[url=2][u]b[/u][/url]\n[url=3][u]c[/u][/url]\n[url=4][u]d[/u][/url]");
    run(0.1f);
    // Four links are given, but the label offers areas for three of them.
    EXPECT_EQ(boxes().size(), 3);
}

TEST_F(ChatLabelsTest, ColorFilterHidesTextInsideOrOutsideBrackets)
{
    // Without inverse, the text inside the brackets remains and the brackets go. With inverse, the
    // text outside remains together with the brackets themselves.
    for (const auto& [inverse, expected] : {std::pair(false, "cd"), std::pair(true, "ab[]ef")}) {
        const auto label = add<Label>();
        label->setEffect(Label::Effect::Outline);
        label->setText("ab[cd]ef");
        label->object()->add<ColorFilter>()->inverse = inverse;
        run(0.1f);
        std::string shown;
        label->onPostFill.add(label, [&](Widget&, size_t, Geometry& geometry) {
            const auto characters = label->characters();
            for (size_t quad = characters.size(); quad < 2 * characters.size(); ++quad) // after the outlines
                if (geometry.vertices[quad * 4].color.a > 0)
                    shown += static_cast<char>(characters[label->characterOfQuad(quad)].code);
        });
        // The label was already filled before the callback was added, so it has to be marked to be
        // filled again.
        label->markChanged();
        run(0.1f);
        EXPECT_EQ(shown, expected);
    }
}
