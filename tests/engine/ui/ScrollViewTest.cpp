/*
 * Scrolls a list of button rows with a simulated finger, the scroll bar, the wheel and direct
 * calls, and checks where the view ends up. The view's own object moves and carries the table with
 * it, so a larger y means further down the list. Its range is the height of the contents less that
 * of the view: ten rows of 100 in a view of 300 give 0 to 700. Rows must be laid out by the table
 * before the view can judge its bounds. Frames last 0.02 seconds, so `run(60)` allows 1.2 seconds
 * for sliding or springing.
 */
#include "engine/ui/Finger.h"

#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"

#include <gtest/gtest.h>

namespace
{
// The key "scrollView" in the layout fills the field of that name, which is how the fixture gets
// hold of the view.
class ListWindow : public Component
{
public:
    Ref<UIScrollView> scrollView;
    LAYOUT_FIELDS(scrollView)
};
TEMPLATE("test/List.prefab", ListWindow)

/// A scroll view of 360 x 300 units, with rows of 100 units each.
class ScrollViewTest : public testing::Test
{
protected:
    ScrollViewTest()
    {
        Time::setFrameStep(0.02);
        Layouts::setSource([](const std::string& path) {
            // The window is made under its .prefab name, but its layout is looked up as .json.
            // Other paths, such as those of the buttons, get an empty layout.
            return path == "test/List.json"
                       ? Json::parse(R"({"scrollView": {"position": [0, 0], "viewSize": [360, 300]}})")
                       : Json();
        });
        root = GameObject::create("root")->add<UIRoot>()->object();
        root->add<Panel>();
        view = Layouts::make("test/List.prefab", root)->get<ListWindow>()->scrollView;
        table = GameObject::create("table", view->object())->add<Table>();
    }
    // Does not lay out the table; the caller must do so once its rows are added.
    Ref<Button> addRow()
    {
        const auto row = Layouts::make("UI/Button.prefab", table->object())->get<Button>();
        row->body()->setSize(340, 100);
        // `this_` is an object that stands for the fixture as owner of the handler, as the fixture
        // itself is no GameObject.
        row->onClick.add(this_, [this] { ++clicks; });
        return row;
    }
    void addRows(int count)
    {
        while (count-- > 0) addRow();
        table->reposition();
        Frame::run();
    }
    float y() const { return view->object()->position().y; }
    void run(int frames)
    {
        while (frames-- > 0) Frame::run();
    }

    Ref<GameObject> root, this_ = GameObject::create("test");
    Ref<UIScrollView> view;
    Ref<Table> table;
    Finger finger;
    int clicks = 0;
};
} // namespace

TEST_F(ScrollViewTest, DraggingScrollsAndMovesTheScrollBar)
{
    addRows(10);
    EXPECT_EQ(table->object()->toWorld({}).y, 150); // the first row is at the top of the view
    EXPECT_EQ(y(), 0);
    const auto bar = view->verticalScrollBar;
    // The bar is as long as the visible share: 300 / 1000.
    EXPECT_NEAR(bar->size(), 0.3f, 1e-4f);
    EXPECT_EQ(bar->value(), 0);

    const auto row = table->object()->child(1);
    finger.press(row);
    finger.moveBy({30, 112}); // the first 12 units are the drag threshold
    EXPECT_NEAR(y(), 100, 4);
    // The bar's value is the position as a share of the scrolling range of 1000 - 300 = 700.
    EXPECT_FLOAT_EQ(bar->value(), y() / 700);
    finger.moveBy({0, 0});
    run(20); // stops moving, so that the view does not slide on
    const float before = y();
    finger.release();
    run(10);
    EXPECT_EQ(clicks, 0);
    EXPECT_NEAR(y(), before, 1);

    finger.drag(table->object()->child(3), {0, 100}); // a flick slides on
    EXPECT_GT(y(), before + 90);
    const float after = y();
    run(60);
    EXPECT_GT(y(), after + 40);
    EXPECT_EQ(y(), std::round(y()));
    finger.tap(table->object()->child(5));
    EXPECT_EQ(clicks, 1);

    // Beyond its bounds, the view moves half as far, and springs back.
    view->LastPosition();
    EXPECT_EQ(y(), 700);
    EXPECT_EQ(bar->value(), 1);
    finger.press(table->object()->child(9));
    finger.moveBy({0, 112});
    // Of 112 units, 12 go to the threshold and 100 count half, so the view reaches 700 + 50.
    EXPECT_NEAR(y(), 750, 4);
    finger.release();
    run(60);
    EXPECT_EQ(y(), 700);

    // The scroll bar sets the exact position.
    bar->setValue(0.5f);
    EXPECT_EQ(y(), 350);
    EXPECT_EQ(bar->value(), 0.5f);
    finger.press(bar->object());
    finger.moveBy({0, 300});
    finger.release();
    EXPECT_EQ(y(), 0);

    // A wheel event needs a place on the screen in pixels. The root's origin will do, as the view
    // is centred there.
    TouchInput::wheel(UIRoot::find()->toPixels({}), -1);
    run(40);
    EXPECT_EQ(y(), 90);
}

TEST_F(ScrollViewTest, ContentsThatFitDoNotScroll)
{
    // Two rows take 200 of the 300 units, so there is nothing to scroll and the bar hides.
    addRows(2);
    EXPECT_FALSE(view->verticalScrollBar->isActive());
    finger.drag(table->object()->child(0), {0, 60});
    run(60);
    EXPECT_EQ(y(), 0);

    view->disableDragIfFits = true; // then drags count as clicks
    finger.drag(table->object()->child(0), {0, 30});
    EXPECT_EQ(clicks, 1);

    addRows(8);
    EXPECT_TRUE(view->verticalScrollBar->isActive());
    view->setDragAmount(0, 1);
    // Hides rows 9 down to 4. The four left over take 400 units, so the end of the list moves from
    // 700 to 100.
    for (int i = 9; i > 3; --i) table->object()->child(static_cast<size_t>(i))->setActive(false);
    table->reposition();
    view->updatePosition(); // keeps the position as far as the contents allow
    EXPECT_EQ(y(), 100);

    view->object()->setActive(false);
    EXPECT_FALSE(view->verticalScrollBar->isActive());
    view->LastPosition();
    EXPECT_EQ(y(), 100);
}

namespace
{
// Replaces the measured bounds with fixed ones, 2000 units tall, so the view scrolls without
// having any contents.
class SuppliedView : public UIScrollView
{
public:
    Rect supplied{0, -2000, 100, 0};
    Rect bounds() override { return supplied; }
};
} // namespace

TEST_F(ScrollViewTest, SubclassCanDefineTheBounds)
{
    // Created inactive so that the panel has its clip area before the scroll view first becomes
    // active.
    const auto object = GameObject::createInactive("supplied", root);
    object->add<Panel>()->setClips(true);
    object->get<Panel>()->setView({}, {100, 200});
    const auto supplied = object->add<SuppliedView>();
    object->setActive(true);
    Frame::run();
    // The view reaches from -100 to 100 and the bounds have their top at 0, so the start lies at y
    // = 100. At the end, the bottom at -2000 must meet -100, which gives 1900.
    EXPECT_EQ(object->position().y, 100);
    supplied->LastPosition();
    EXPECT_EQ(object->position().y, 1900);
    // The clip offset mirrors the position, which keeps the visible window in place while the
    // contents move.
    EXPECT_EQ(object->get<Panel>()->clipOffset().y, -1900);
    supplied->setEnabled(false); // disabled for the player only
    supplied->springTo({0, 1000}, 8);
    run(150);
    EXPECT_EQ(object->position().y, 1000);
}

/// Given: the scroll view updates its position after each layout of the rows.
TEST_F(ScrollViewTest, ViewAtTheEndStaysThereWhenRowsChange)
{
    view->contentPivot = Pivot::BottomLeft;
    // Connected before the first rows are added, so that their layout already moves the view to
    // the end.
    table->onReposition.add(view, &UIScrollView::updatePosition);
    addRows(10);
    // Gives the lower edge of the last row, 50 below its centre. At the end of the list this meets
    // the lower edge of the view at -150.
    const auto end = [&] { return table->object()->children().back()->toWorld({0, -50}).y; };
    EXPECT_EQ(end(), -150);
    for (size_t i = 0; i < 3; ++i) table->object()->child(i)->setActive(false);
    table->repositionLater();
    run(1);
    EXPECT_EQ(end(), -150);
    addRow();
    table->repositionLater();
    run(1);
    EXPECT_EQ(end(), -150);
}

TEST_F(ScrollViewTest, TablesSortAndSkipHiddenRows)
{
    std::vector<std::string> names{"d", "b", "a", "c"};
    for (const auto& name : names) addRow()->object()->name = name;
    auto order = [&] {
        std::string order;
        for (const auto& item : table->items()) order += item->name;
        return order;
    };
    table->sorting = Container::Sorting::Alphabetic;
    EXPECT_EQ(order(), "abcd");
    table->sorting = Container::Sorting::Custom;
    // "a" and "d" are equal to all others. Such items keep the order of the children.
    table->compare = [](const Ref<GameObject>& left, const Ref<GameObject>& right) {
        // Equality is not transitive here: "a" equals both "b" and "c", yet "b" comes before "c".
        // Sorting must cope with this and keep "d", "b", "a", "c" as they were added.
        if (left->name == "a" || left->name == "d" || right->name == "a" || right->name == "d") return 0;
        return left->name.compare(right->name);
    };
    EXPECT_EQ(order(), "dbac");

    int told = 0;
    table->onReposition.set(this_, [&] { ++told; });
    table->columns = 2;
    table->padding = {10, 20};
    table->object()->find("b")->setActive(false);
    table->object()->find("d")->get<Widget>()->setSize(100, 30);
    table->repositionLater();
    // Two requests before a frame lead to a single layout, and none happens until that frame runs.
    table->repositionLater();
    EXPECT_EQ(told, 0);
    Frame::run();
    EXPECT_EQ(told, 1);
    auto place = [&](const char* name) { return Vec2(table->object()->find(name)->position()); };
    // With "b" hidden, the first line holds "d" and "a" and the second "c". "d" sits in the upper
    // left corner of its larger cell, so its centre is half its own size away from the origin.
    EXPECT_EQ(place("d"), Vec2({50, -15}));
    EXPECT_EQ(place("a"), Vec2({340 + 10 + 170, -50})); // the column has the width of "c"
    EXPECT_EQ(place("c"), Vec2({170, -100 - 20 - 50}));

    table->pivot = table->cellAlignment = Pivot::Center;
    table->reposition();
    // The table measures 340 + 10 + 340 = 690 by 100 + 20 + 100 = 220 and is now centred on its
    // origin. "d" lies in the middle of the first cell, which is 340 x 100.
    EXPECT_EQ(place("d"), Vec2({-345 + 170, 110 - 50}));

    const auto grid = GameObject::create("grid", root)->add<Grid>();
    for (int i = 0; i < 5; ++i) GameObject::create(std::to_string(i), grid->object());
    grid->perLine = 2;
    grid->reposition();
    // With two cells per line, index 3 is the second cell of the second line. Its centre is one
    // and a half cells of 100 units from the origin both ways.
    EXPECT_EQ(Vec2(grid->object()->find("3")->position()), Vec2({150, -150}));
}
