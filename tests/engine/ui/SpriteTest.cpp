/*
 * Checks what a Sprite draws by running a frame and examining the vertices of its panel. `shownAt`
 * turns them into texture coordinates at a point, which lets the tests ask what is visible there
 * without knowing how the sprite splits its quads. The fixture builds a small atlas in memory, and
 * the last test loads one from files instead. Atlas places count from the top of the picture but
 * texture coordinates from the bottom, so expected v values are flipped.
 */
#include "engine/ui/Sprite.h"
#include "../TemporaryFolder.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Layout.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

#include <fstream>
#include <gtest/gtest.h>

namespace
{
class SpriteTest : public testing::Test
{
protected:
    SpriteTest()
    {
        panel = GameObject::create("root")->add<UIRoot>()->object()->add<Panel>();
        sprite = GameObject::create("sprite", panel->object())->add<Sprite>();
        atlas->sprites["plain"] = {0, 0, 50, 50, {}, {}};
        // A sprite has its place and size in the picture, then its borders, then its padding. This
        // one is 40 wide with 10 of empty space on the left, so it counts as 50 wide.
        atlas->sprites["padded"] = {50, 0, 40, 50, {}, {10, 0, 0, 0}};
        atlas->sprites["frame"] = {0, 50, 50, 50, {10, 5, 20, 5}, {}};
    }
    // The vertices belong to the panel, so read them before another frame redraws it.
    const std::vector<Vertex>& drawn()
    {
        Frame::run();
        return panel->vertices();
    }
    /// Returns the texture coordinates at this point of the widget, or nullopt where it is not drawn.
    std::optional<Vec2> shownAt(Vec2 point)
    {
        const auto& vertices = drawn();
        for (size_t quad = 0; quad < vertices.size(); quad += 4)
            for (const size_t second : {1, 2}) {
                // Splits the quad into the triangles of corners 0, 1, 2 and 0, 2, 3.
                const Vertex &a = vertices[quad], &b = vertices[quad + second], &c = vertices[quad + second + 1];
                const Vec2 toB = b.position - a.position, toC = c.position - a.position, to = point - a.position;
                const float area = toB.x * toC.y - toB.y * toC.x;
                // Solves point = a + u * (b - a) + v * (c - a). The point is inside if neither
                // factor is negative and their sum is at most 1; at b itself, u is 1 and v is 0. A
                // triangle without area has no valid factors and is skipped below.
                const float u = (to.x * toC.y - to.y * toC.x) / area, v = (toB.x * to.y - toB.y * to.x) / area;
                if (area != 0 && u >= 0 && v >= 0 && u + v <= 1) return a.uv + (b.uv - a.uv) * u + (c.uv - a.uv) * v;
            }
        return std::nullopt;
    }

    Ref<Panel> panel;
    Ref<Sprite> sprite;
    Held<Atlas> atlas = std::make_shared<Atlas>(std::make_shared<Picture>(100, 100));
};
} // namespace

TEST_F(SpriteTest, FillAmountHidesTheRest)
{
    using enum Sprite::FillDirection;
    struct Case
    {
        Sprite::FillDirection direction;
        float amount;
        bool mirrored;
        std::vector<Vec2> shown, hidden; // points of a widget from -50 to 50
    };
    // Points lie just on either side of each edge: 0.3 of 100 units from the left ends at x = -20,
    // so -21 is shown and -19 is not. Radial filling starts at the top and runs counterclockwise,
    // or clockwise if mirrored. An amount of 0.6 is 216 degrees and ends a little past the bottom.
    const Case cases[] = {
        {Horizontal, 0.3f, false, {{-45, 0}, {-21, 49}}, {{-19, 0}}},
        {Horizontal, 0.3f, true, {{45, 0}, {21, 49}}, {{19, 0}}},
        {Vertical, 0.7f, false, {{-45, 19}, {45, -49}}, {{0, 21}}},
        {Radial, 0.1f, false, {{-10, 45}}, {{10, 45}, {-45, 10}, {0, -10}}},
        {Radial, 0.25f, false, {{-40, 5}, {-5, 40}}, {{5, 40}, {-40, -5}}},
        {Radial, 0.6f, false, {{-40, 40}, {-5, -40}, {5, -40}}, {{40, 5}, {40, -30}, {5, 40}}},
        {Radial, 0.6f, true, {{40, 40}, {5, -40}, {-5, -40}}, {{-40, 5}, {-40, -30}, {-5, 40}}},
        {Radial, 1, false, {{1, 40}, {-1, 40}, {40, -40}}, {}},
        {Radial, 0, false, {}, {{-1, 40}}},
    };
    sprite->setAtlas(atlas);
    sprite->setSpriteName("plain");
    for (const Case& c : cases) {
        SCOPED_TRACE(enumName(c.direction) + " " + std::to_string(c.amount));
        sprite->setFillDirection(c.direction);
        sprite->setFillAmount(c.amount);
        sprite->setMirrored(c.mirrored);
        for (const Vec2 point : c.shown) {
            const auto uv = shownAt(point);
            ASSERT_TRUE(uv) << point.x << ", " << point.y;
            const float x = c.mirrored ? -point.x : point.x; // the texture does not move while it fills
            // "plain" covers the left and upper half of the picture, so 100 units of the widget
            // map to 0 to 0.5 across and 0.5 to 1 upwards. The point (-45, 19) gives 0.025 and
            // 0.845.
            EXPECT_NEAR(uv->x, (x + 50) / 200, 0.001f);
            EXPECT_NEAR(uv->y, (point.y + 50) / 200 + 0.5f, 0.001f);
        }
        for (const Vec2 point : c.hidden) EXPECT_FALSE(shownAt(point)) << point.x << ", " << point.y;
    }
}

TEST_F(SpriteTest, NineSliceKeepsBordersAndPadding)
{
    sprite->setAtlas(atlas);
    sprite->setSpriteName("frame");
    sprite->setSize(200, 100);
    EXPECT_NEAR(shownAt({-90, 0})->x, 0.1f, 0.001f); // ends of the borders
    // The right border is 20 wide and starts at 100 - 20 = 80 in the widget, and at 50 - 20 = 30
    // of 100 pixels in the picture.
    EXPECT_NEAR(shownAt({80, 0})->x, 0.3f, 0.001f);
    EXPECT_NEAR(shownAt({-95, 0})->x, 0.05f, 0.001f);
    EXPECT_NEAR(shownAt({0, 45})->y, 0.45f, 0.001f);
    sprite->setSize(15, 100); // narrower than both borders
    // Borders of 10 and 20 shrink in proportion to 5 and 10 to fit into 15 units, so the left one
    // ends at -7.5 + 5 = -2.5.
    EXPECT_NEAR(shownAt({-2.5f, 0})->x, 0.1f, 0.001f);

    sprite->setSpriteName("padded");
    sprite->makePixelPerfect();
    EXPECT_EQ(sprite->width(), 50);
    EXPECT_EQ(sprite->drawingRect(), (Rect{-15, -25, 25, 25}));
    sprite->setMirrored(true);
    // Mirroring moves the padding to the right side, so the sprite now covers x from -25 to 15.
    EXPECT_TRUE(shownAt({-24, 0}));
    EXPECT_FALSE(shownAt({16, 0}));
}

TEST_F(SpriteTest, KeepsThinLinesVisibleOnSmallScreens)
{
    // The screen size is global, so it is kept here and put back at the end for the tests that
    // follow.
    const int width = Screen::width(), height = Screen::height();
    Screen::setSize(960, 444);
    sprite->setAtlas(atlas);
    sprite->setSpriteName("plain");
    const float pixel = UIRoot::find()->pixelSizeAdjustment();
    // A pixel must be larger than one unit, or a line one unit thick would need no widening.
    ASSERT_GT(pixel, 1);
    for (const bool isUpright : {false, true}) {
        sprite->setSize(isUpright ? 1 : 100, isUpright ? 100 : 1);
        const auto& line = drawn();
        ASSERT_EQ(line.size(), 4u);
        const Vec2 size = line[2].position - line[0].position;
        // The thin side grows to one pixel while the long side stays 100. Taking minimum and
        // maximum makes the check fit both orientations.
        EXPECT_NEAR(std::min(std::abs(size.x), std::abs(size.y)), pixel, 0.01f);
        EXPECT_NEAR(std::max(std::abs(size.x), std::abs(size.y)), 100, 0.01f);
    }
    Screen::setSize(width, height);
}

TEST_F(SpriteTest, UnknownNamesShowNothingAndNoAtlasABox)
{
    // The box consists of two quads, eight vertices. Once there is an atlas, a name it does not
    // contain draws nothing instead.
    EXPECT_EQ(drawn().size(), 8u);
    sprite->setSpriteName("0");
    EXPECT_TRUE(drawn().empty());
    sprite->setSpriteName("ui_bg");
    EXPECT_EQ(drawn().size(), 8u);
    sprite->setAtlas(atlas);
    EXPECT_TRUE(drawn().empty());
    sprite->setSpriteName("plain");
    EXPECT_EQ(drawn().size(), 4u);
}

TEST_F(SpriteTest, LayoutsNameTheirAtlas)
{
    const TemporaryFolder content;
    App::setContentPath(content.path);
    ASSERT_TRUE(atlas->picture()->savePng(content.path / "Common.png"));
    // Each stream is a temporary that closes at the end of its statement, so the file is complete
    // before the layout is loaded. The missing "y" counts as 0, the top of the picture.
    std::ofstream(content.path / "Common.json") << R"({"check": {"x": 20, "width": 30, "height": 40}})";
    ASSERT_TRUE(atlas->picture()->savePng(content.path / "Broken.png"));
    // Cut off on purpose: "c" must end up without an atlas, while the rest of the window is still
    // built.
    std::ofstream(content.path / "Broken.json") << R"({"check": )";
    std::ofstream(content.path / "Window.json") << R"({"children": {
        "a": {"type": "Sprite", "atlas": "Common.png", "spriteName": "check", "fillDirection": "Radial"},
        "b": {"type": "Sprite", "atlas": "Common.png"},
        "c": {"type": "Sprite", "atlas": "Broken.png"},
        "d": {"type": "Texture", "picture": "Common.png"}}})";
    const auto window = Layouts::make("Window.prefab", panel->object());
    const auto a = window->find("a")->get<Sprite>();
    ASSERT_TRUE(a->atlasSprite());
    // The sprite spans 20 to 50 of 100 pixels across and the top 40 pixels, which is 0.6 to 1
    // counted from the bottom.
    EXPECT_EQ(a->drawingUv(), (Rect{0.2f, 0.6f, 0.5f, 1}));
    EXPECT_EQ(a->fillDirection(), Sprite::FillDirection::Radial);
    // Both sprites must hold the same atlas object, not two loaded from one file.
    EXPECT_EQ(window->find("b")->get<Sprite>()->atlas(), a->atlas());
    EXPECT_FALSE(window->find("c")->get<Sprite>()->atlas());
    EXPECT_EQ(window->find("d")->get<Widget>()->picture()->width(), 100);
}
