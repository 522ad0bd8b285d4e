/*
 * Checks how interface components adapt to the screen size, to a safe area with a notch and to the
 * size of their contents. The fixture sets the screen and then builds a root, below which the
 * tests hang their objects. Components that act on their own get their turn in Frame::run, while
 * ApplySafeArea, Refresh and similar methods are called directly. Safe areas are given in pixels,
 * but widget sizes and corners in layout units, so many expected values contain a division by 1.5.
 */
#include "engine/Frame.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIRoot.h"
#include "ui/AutoSize.h"
#include "ui/CanvasSafeArea.h"
#include "ui/SetSafeAreaAnchor.h"
#include "ui/UIBackScreen.h"
#include "ui/UIContentSizeFitter.h"
#include "ui/UIFixed.h"
#include "ui/UIResizeImage.h"
#include "ui/UIResizeScreen.h"
#include "ui/UISafeWidget.h"

#include <gtest/gtest.h>

namespace
{
/// Fixture that starts with a screen of 2340 x 1080 pixels, which are 1560 x 720 layout units.
class ScreenFittingTest : public testing::Test
{
protected:
    ScreenFittingTest()
    {
        Screen::setSize(2340, 1080);
        root = GameObject::create("root")->add<UIRoot>()->object();
        root->add<Panel>();
    }
    Ref<GameObject> child(const char* name = "child") { return GameObject::create(name, root); }

    Ref<GameObject> root;
    // The numbers are edges, not a size: 90 pixels are lost on the left, 30 at the bottom, 2340 -
    // 2280 = 60 on the right and none at the top.
    const Rect notched{90, 30, 2280, 1080}; // safe area with a notch on the left
};
} // namespace

TEST_F(ScreenFittingTest, AnchorsStayClearOfNotches)
{
    using Side = ScreenAnchor::Side;
    // An anchor takes the insets of the edges it touches, in pixels and pointing inwards:
    // BottomLeft gives 5 + 90 = 95 and 7 + 30 = 37, TopRight gives 5 - 60 = -55 and keeps 7.
    // Center touches no edge.
    for (const auto& [side, offset] : {std::pair(Side::BottomLeft, Vec2{95, 37}),
                                       {Side::Left, {95, 7}},
                                       {Side::TopLeft, {95, 7}},
                                       {Side::Top, {5, 7}},
                                       {Side::TopRight, {-55, 7}},
                                       {Side::Right, {-55, 7}},
                                       {Side::BottomRight, {-55, 37}},
                                       {Side::Bottom, {5, 37}},
                                       {Side::Center, {5, 7}}})
    {
        const auto anchor = child()->add<ScreenAnchor>();
        anchor->side = side;
        anchor->pixelOffset = {5, 7};
        const auto safe = anchor->object()->add<SetSafeAreaAnchor>();
        Frame::run();
        // A safe area as large as the screen must leave the offset alone, so that the next call
        // still starts from {5, 7}.
        safe->ApplySafeArea(Screen::safeArea());
        EXPECT_EQ(anchor->pixelOffset, (Vec2{5, 7}));
        safe->ApplySafeArea(notched);
        EXPECT_EQ(anchor->pixelOffset, offset) << enumName(side);
    }
}

TEST_F(ScreenFittingTest, WidgetsCoverTheSafeArea)
{
    const auto safe = child()->add<UISafeWidget>();
    const auto other = child("other")->add<Widget>();
    const auto canvas = child("canvas")->add<CanvasSafeArea>();
    canvas->panel = other;
    Frame::run();
    for (const auto& widget : {Ref<Widget>(safe), other}) {
        EXPECT_EQ(widget->width(), 1560);
        EXPECT_EQ(widget->height(), 720);
    }
    safe->ApplySafeArea(notched);
    canvas->ApplySafeArea(notched);
    for (const auto& widget : {Ref<Widget>(safe), other}) {
        EXPECT_EQ(widget->worldCorners()[0], Vec3(-720, -340)); // 60 and 20 units from the corner
        // The right edge is 780 - 60 / 1.5 = 740; nothing is lost at the top.
        EXPECT_EQ(widget->worldCorners()[2], Vec3(740, 360));
    }
}

TEST_F(ScreenFittingTest, PicturesCoverOrFitTheScreen)
{
    struct Case
    {
        int width, height; // of the screen
        bool imageBase;
        int shownWidth, shownHeight;
    };
    // One side is the layout size plus 2 units, the other follows from 16:9. Covering 1560 x 720
    // gives 1560 + 2 = 1562 and 1562 * 9 / 16 = 879, rounded; fitting gives 720 + 2 = 722 and 722
    // * 16 / 9 = 1284. A screen of 1024 x 768 pixels has a layout of 1280 x 960.
    for (const Case& c : {Case{2340, 1080, false, 1562, 879}, // cropped at the top and bottom
                          {2340, 1080, true, 1284, 722},
                          {1024, 768, false, 1710, 962}, // cropped at the sides
                          {1024, 768, true, 1282, 721}})
    {
        Screen::setSize(c.width, c.height);
        const auto picture = child()->add<Sprite>();
        picture->setSize(1600, 900);
        picture->object()->setPosition({30, 40});
        const auto resize = picture->object()->add<UIResizeImage>();
        resize->imageBase = c.imageBase;
        Frame::run();
        EXPECT_EQ(std::pair(picture->width(), picture->height()), std::pair(c.shownWidth, c.shownHeight));
        EXPECT_EQ(picture->object()->worldPosition(), Vec3());
        resize->Clear16_9();
        EXPECT_EQ(std::pair(picture->width(), picture->height()), std::pair(1284, 722));
    }
}

TEST_F(ScreenFittingTest, BackgroundsTakeTheSizeOfTheScreen)
{
    const auto back = child()->add<UIBackScreen>();
    const auto widget = child()->add<Widget>();
    const auto whole = widget->object()->add<UIResizeScreen>();
    whole->scaleAdjustment = true;
    // Both must keep adapting after the first frame, because the screen changes its size below.
    whole->runOnlyOnce = back->runOnlyOnce = false;
    Frame::run();
    // The larger ratio to 1280 x 720 wins: 1560 / 1280 = 1.21875 here, and 960 / 720 = 4 / 3 on
    // the second screen.
    EXPECT_EQ(back->object()->scale(), Vec3(1.21875f, 1.21875f, 1));
    EXPECT_EQ(std::pair(widget->width(), widget->height()), std::pair(1560, 720));
    EXPECT_EQ(widget->object()->scale().x, 1);
    Screen::setSize(1024, 768);
    Frame::run();
    EXPECT_FLOAT_EQ(back->object()->scale().x, 4 / 3.0f);
    EXPECT_EQ(std::pair(widget->width(), widget->height()), std::pair(1280, 960));
    EXPECT_EQ(widget->object()->scale().x, 0.75f);
}

TEST_F(ScreenFittingTest, BoxesFollowTheSizeOfTheirContents)
{
    const auto box = child()->add<Sprite>();
    const auto text = child()->add<Widget>();
    text->setSize(200, 40);
    const auto size = box->object()->add<AutoSize>();
    size->sprite = box;
    size->target = text;
    size->offset = {20, 10};
    size->minimum = {300, 0};
    // The height becomes 40 + 10 = 50 and the width stays 100. With both, 200 + 20 = 220 is raised
    // to the minimum of 300.
    size->Refresh(); // by default only the height
    EXPECT_EQ(std::pair(box->width(), box->height()), std::pair(100, 50));
    size->type = AutoSizeType::both;
    size->Refresh();
    EXPECT_EQ(std::pair(box->width(), box->height()), std::pair(300, 50));

    const auto fitter = child()->add<UIContentSizeFitter>();
    // The fitter measures from its own position to the far edges of its contents, hence 130 x 110
    // and not 60 x 20. A maximum of 0 sets no limit.
    const auto inner = GameObject::createInactive("inner", fitter->object())->add<Widget>();
    inner->setSize(60, 20);
    inner->object()->setPosition({100, -100}); // from 70 to 130, and from -110 to -90
    Frame::run();
    EXPECT_EQ(std::pair(fitter->width(), fitter->height()), std::pair(130, 110));
    fitter->max = {0, 80};
    Frame::run();
    EXPECT_EQ(std::pair(fitter->width(), fitter->height()), std::pair(130, 80));
}

TEST_F(ScreenFittingTest, CentreOfAFixedFrameKeepsItsScale)
{
    const auto frame = child()->add<UIFixed>();
    Geometry filled;
    frame->onPostFill.add(root, [&](Widget&, size_t, Geometry& geometry) { filled = geometry; });
    frame->setPicture(std::make_shared<Picture>(200, 100));
    frame->setBorder({20, 20, 20, 20});
    struct Case
    {
        int width;
        float scale;
        float left, right; // left and right edge of the quad in the middle, from the widget's left edge
    };
    // The centre is as wide as the scaled picture without its borders: 200 - 40 = 160, or 400 - 40
    // = 360 at scale 2. In a width of 150 only 150 - 40 = 110 units are free, so the whole centre
    // is squeezed into them.
    for (const Case& c : {Case{1000, 1, 420, 580}, {150, 1, 20, 130}, {1000, 2, 320, 680}}) {
        frame->setSize(c.width, 100);
        frame->setScale(c.scale);
        Frame::run();
        // Nine quads have four vertices each, and the middle quad starts at 4 * 4 = 16. The
        // assertion ends the test before the indexes below could be out of range.
        ASSERT_EQ(filled.vertices.size(), 36u);
        const Vertex &low = filled.vertices[16], &high = filled.vertices[18];
        const float edge = -static_cast<float>(c.width) / 2;
        EXPECT_EQ(low.position, (Vec2{edge + c.left, -30}));
        EXPECT_EQ(high.position, (Vec2{edge + c.right, 30}));
        EXPECT_EQ(low.uv, (Vec2{0.1f, 0.2f}));
        EXPECT_EQ(high.uv, (Vec2{0.9f, 0.8f}));
    }
    frame->setPicture(std::make_shared<Picture>(101, 64));
    frame->makePixelPerfect();
    EXPECT_EQ(std::pair(frame->width(), frame->height()), std::pair(102, 64));
}
