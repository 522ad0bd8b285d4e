/*
 * Drives a Panel through whole frames and checks what it reports: visible areas, vertices,
 * batches, version and clipping. The fixture hangs one panel under a root object, and tests hang
 * boxes under that panel. Most changes to boxes or their parents are followed by `Frame::run()`
 * before the panel is read. The anchor and clip tests also read some results with no frame in
 * between, so those must be up to date at once.
 */
#include "engine/ui/Panel.h"
#include "engine/Frame.h"
#include "engine/Time.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"

#include <gtest/gtest.h>

namespace
{
// Draws a single quad and counts its fills, which lets a test tell a refill from a mere change of
// position.
class SizedBox : public Widget
{
public:
    int filled = 0;
    // A plain field, so assigning it tells the widget nothing; call `markChanged()` afterwards.
    Held<Picture> art;
    Held<Picture> picture() const override { return art; }
    void fill(Geometry& geometry) override
    {
        ++filled;
        geometry.addQuad(drawingRect(), {}, color().withAlpha(finalAlpha()));
    }
};

class PanelTest : public testing::Test
{
protected:
    PanelTest()
    {
        Time::setFrameStep(0.1);
        root = GameObject::create("root")->add<UIRoot>()->object();
        panel = GameObject::create("panel", root)->add<Panel>();
    }
    Ref<SizedBox> box(Ref<GameObject> parent, Vec3 place, int width = 100, int height = 100)
    {
        auto box = GameObject::create("box", parent)->add<SizedBox>();
        box->object()->setPosition(place);
        box->setSize(width, height);
        return box;
    }
    Ref<GameObject> root;
    Ref<Panel> panel;
};
} // namespace

TEST_F(PanelTest, ReportsTheAreasOfVisibleWidgets)
{
    // Gives the rectangle of a default box of 100 x 100 around its centre, hence the 50 on each
    // side.
    const auto place = [this](float x, float y) { return Rect{x - 50, y - 50, x + 50, y + 50}; };
    const auto low = box(panel->object(), {0, 0}), high = box(panel->object(), {0, 300});
    const auto expect = [&](std::vector<Rect> rects, const char* when) {
        Frame::run();
        EXPECT_EQ(panel->shown(), rects) << when;
    };
    expect({place(0, 0), place(0, 300)}, "at first");
    high->setAlpha(0);
    expect({place(0, 0)}, "one has faded");
    low->object()->setPosition({10, 0});
    expect({place(10, 0)}, "the other one has moved");
    root->setPosition({7, 7, 0});
    expect({place(17, 7)}, "everything has moved");
    panel->object()->setActive(false);
    // The boxes are switched off while their panel is already inactive, so the panel must not come
    // back with the areas it had before.
    low->object()->setActive(false);
    high->object()->setActive(false);
    panel->object()->setActive(true);
    expect({}, "it has come back empty");
}

TEST_F(PanelTest, RebuildsOnlyChangedWidgets)
{
    auto low = box(panel->object(), {10, 0}), high = box(panel->object(), {0, 0});
    low->setDepth(5);
    Frame::run();
    ASSERT_EQ(panel->batches().size(), 1u);
    // Each box gives four vertices, so index 4 is the first corner of the second box drawn. `low`
    // is centred on x = 10 and its left edge is 10 - 50 = -40; for `high` it would be -50.
    EXPECT_EQ(panel->vertices()[4].position, Vec2({-40, -50})); // `low` has the higher depth, and is drawn last
    const auto version = panel->version();
    const int filled = low->filled;

    root->setPosition({7, 7, 0}); // moving the whole panel rebuilds nothing
    Frame::run();
    EXPECT_EQ(low->filled, filled);
    EXPECT_EQ(panel->version(), version);
    low->object()->setPosition({11, 0}); // a moved widget is transformed again, but not refilled
    Frame::run();
    EXPECT_EQ(low->filled, filled);
    EXPECT_EQ(panel->vertices()[4].position, Vec2({-39, -50}));

    // `low` still has no picture, so the two boxes can no longer share a batch.
    high->art = std::make_shared<Picture>(1, 1);
    high->markChanged();
    panel->setAlpha(0.5f);
    low->setAlpha(0.5f);
    Frame::run();
    EXPECT_EQ(panel->batches().size(), 2u);
    // The alphas of panel and widget multiply: 0.5 * 0.5 = 0.25.
    EXPECT_EQ(panel->vertices()[4].color.a, 0.25f);

    low->object()->destroy();
    Frame::run();
    Frame::run();
    EXPECT_EQ(panel->batches().size(), 1u);
}

TEST_F(PanelTest, AnchorsMoveAndResizeWidgets)
{
    Screen::setSize(2560, 1080); // wider than the reference size: 1707 x 720 units
    auto frame = box(panel->object(), {0, 0}, 400, 200);
    auto inner = box(frame->object(), {0, 0}, 50, 50);
    Widget::Anchors anchors;
    // An anchor holds a target, a name, a relative place on the target and an offset. The frame
    // spans x from -200 to 200, so the sides land on -190 and 190, which makes the width 380. Only
    // the top is anchored vertically, so the height stays 50 and the centre lies at 100 - 25 = 75.
    anchors.left = {frame->object(), "", 0, 10};
    anchors.right = {frame->object(), "", 1, -10};
    anchors.top = {frame->object(), "", 1, 0};
    inner->resizesTouchArea = true;
    auto area = inner->object()->add<TouchArea>();
    inner->setAnchors(anchors);
    EXPECT_EQ(inner->width(), 380);
    EXPECT_EQ(inner->object()->position(), Vec3(0, 75));
    EXPECT_EQ(area->rect(), (Rect{-190, -25, 190, 25}));

    frame->setPivot(Pivot::TopLeft); // changing the pivot moves neither the widget nor those anchored to it
    Frame::run();
    EXPECT_EQ(frame->object()->position(), Vec3(-200, 100));
    // `inner` is a child of the frame, whose origin has moved to (-200, 100), so its local
    // position must change to (200, -25) to keep it in place.
    EXPECT_EQ(inner->object()->worldPosition(), Vec3(0, 75));

    anchors = {};
    // Here the target is given by name instead of by reference. Only the horizontal sides are
    // anchored, so the height of 200 remains.
    anchors.left.to = anchors.right.to = "root";
    anchors.right.relative = 1;
    frame->setAnchors(anchors);
    EXPECT_EQ(frame->width(), 1707);
    const auto bounds = widgetBounds(nullptr, panel->object());
    ASSERT_TRUE(bounds);
    EXPECT_EQ(bounds->height(), 200);
}

TEST_F(PanelTest, ClipsNestAndConstrain)
{
    panel->setClips(true);
    panel->setView({0, 0}, {400, 300});
    auto inner = GameObject::create("inner", panel->object())->add<Panel>();
    inner->object()->setPosition({150, 0});
    inner->setClips(true);
    inner->setView({0, 0}, {200, 200});
    // The outer view ends at x = 200, and the inner one spans 50 to 250 in the panel's space, so
    // the overlap is 50 to 200.
    EXPECT_EQ(*inner->worldClip(), (Rect{50, -100, 200, 100}));
    inner->setClipOffset({0, -50});
    // The offset shifts the inner view to y from -150 to 50. These contents are taller than the
    // view and end at -60, so they must rise by 110 to reach its top.
    EXPECT_EQ(inner->constrainOffset({-100, -500, 100, -60}), Vec2({0, 110}));
    // These contents lie wholly inside the view and stay put, although they do not touch its top.
    EXPECT_EQ(inner->constrainOffset({-50, -100, 50, 20}), Vec2({0, -0.0f}));
    // These would fit, but start 50 below the lower edge at -150, so they are lifted by just that
    // much.
    EXPECT_EQ(inner->constrainOffset({-50, -200, 50, -100}), Vec2({0, 50}));
}
