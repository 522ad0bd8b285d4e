/*
 * Checks the list and the grid that show long data with a few row objects, which are moved and
 * filled again while scrolling. The list reports each binding to a callback that appends to
 * `bound`, and boundNow() runs a frame and takes what was collected. The cells of the grid count
 * their own updates, which shown() reads after a frame. As both helpers run a frame and reset what
 * they count, each call covers only the changes since the one before.
 */
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"
#include "ui/UIReuseContainer.h"
#include "ui/UIReuseGrid.h"

#include <gtest/gtest.h>

namespace
{
// Data of one grid cell. The tests give each item its index as its value, so a cell in a wrong
// place shows a wrong number.
struct Number : IReuseCellData
{
    explicit Number(int value) : value(value) {}
    int value;
};

class Cell : public UIReuseScrollViewCell
{
public:
    Ref<Widget> box;
    // `shown` is -1 until the cell gets data. `times` counts updates as well as nudges, so it must
    // be reset before either is measured.
    int shown = -1, times = 0;
    void UpdateData(const Held<IReuseCellData>& data) override
    {
        // The result of the cast is not checked, so grids with these cells may hold only Number
        // items.
        shown = std::dynamic_pointer_cast<Number>(data)->value;
        ++times;
    }
    LAYOUT_FIELDS(box)
};

// Receives the message that the grid sends to its cells by name. It needs a Cell on the same
// object.
class Nudged : public Component
{
public:
    void OnNudge() { ++object()->get<Cell>()->times; }
    LAYOUT_FIELDS()
    LAYOUT_HANDLERS(OnNudge)
};
COMPONENT(Nudged)

class Lists : public Component
{
public:
    Template<Cell> baseOther, baseCell;
    Ref<UIReuseContainer> list;
    Ref<UIReuseGrid> grid, columns, line;
    Ref<Table> table; // another list in the window
    LAYOUT_FIELDS(baseOther, baseCell, list, grid, columns, line, table)

    int countAtCreation = 0; // for windows that fill their list before it is created
protected:
    void created() override
    {
        // Fills the list during creation, before any frame has run.
        if (countAtCreation > 0) list->Resize(1, countAtCreation, false);
    }
};
TEMPLATE("test/Lists.prefab", Lists)

class RecyclingListsTest : public testing::Test
{
protected:
    RecyclingListsTest()
    {
        Time::setFrameStep(0.02);
        // Rows of the list are 90 high in a view of 400; cells of the grids are 100 apart in a
        // view of 450. The expected counts below follow from these sizes.
        Layouts::setSource([](const std::string& path) {
            return path == "test/Lists.json" ? Json::parse(R"({
                "baseCell": {"box": {"path": "."}, "components": {"Sprite": {"width": 300, "height": 90, "pivot": "TopLeft"}, "Nudged": {}}},
                "list": {"baseSource": "baseCell", "viewSize": [360, 400], "uiTable": {"padding": [0, 0]}},
                "grid": {"m_ScrollViewPrefab": "baseCell", "viewSize": [360, 450], "m_cellHeight": 100},
                "columns": {"m_ScrollViewPrefab": "baseCell", "viewSize": [360, 450], "m_cellHeight": 100, "m_cellWidth": 110, "m_Column": 3},
                "line": {"m_ScrollViewPrefab": "baseCell", "viewSize": [450, 100], "m_cellWidth": 100, "movement": "Horizontal"}})")
                                             : Json();
        });
        root = GameObject::create("root")->add<UIRoot>()->object();
        root->add<Panel>();
        window = Layouts::make("test/Lists.prefab", root)->get<Lists>();
        // Records which data each row got and where the row was at that moment.
        window->list->onResetData = {window.get(), [this](int32_t index, const Ref<GameObject>& row) {
                                         bound.emplace_back(index, row->position().y);
                                     }};
    }

    /// Rows that a list has bound to its data: index of the data and vertical position of the row.
    using Bound = std::vector<std::pair<int32_t, float>>;
    // Returns the bindings since the last call and leaves `bound` empty for the next step.
    Bound boundNow()
    {
        Frame::run();
        return std::exchange(bound, {});
    }
    // Expected bindings for rows of equal height: rows(1, 3, 90) gives 1 at -90, 2 at -180 and 3
    // at -270.
    static Bound rows(int first, int last, float height)
    {
        Bound all;
        for (int i = first; i <= last; ++i) all.emplace_back(i, -static_cast<float>(i) * height);
        return all;
    }

    // Replaces all items. With false, adding does not refresh the cells each time; the one update
    // at the end does it.
    static void fill(const Ref<UIReuseGrid>& grid, int count)
    {
        grid->ClearItem(false);
        for (int i = 0; i < count; ++i) grid->AddItem(std::make_shared<Number>(i), false);
        grid->UpdateAllCellData();
    }
    /// Returns the numbers in the cells that are switched on, by cell position. If `times` is given, adds the call counters of
    /// all cells to it, and resets the counters.
    static std::map<std::pair<float, float>, int> shown(const Ref<UIReuseGrid>& grid, int* times = nullptr)
    {
        Frame::run();
        std::map<std::pair<float, float>, int> shown;
        for (const auto& cell : grid->CellListData()) {
            const auto number = cell.as<Cell>();
            // Also counts cells that are switched off, so an update of a cell that nobody sees is
            // noticed.
            if (times) *times += std::exchange(number->times, 0);
            if (number->object()->isOn()) {
                const Vec3 place = number->object()->position();
                // Two visible cells at the same place are an error, as one would cover the other.
                EXPECT_TRUE(shown.emplace(std::pair(place.x, place.y), number->shown).second);
            }
        }
        return shown;
    }

    Ref<GameObject> root;
    Ref<Lists> window;
    Bound bound;
};
} // namespace

TEST_F(RecyclingListsTest, ListBindsOnlyVisibleRows)
{
    const auto list = window->list;
    const auto bar = list->uiScrollView->verticalScrollBar;
    EXPECT_EQ(boundNow(), Bound());
    list->Clear();
    list->Resize(1, 100, false);
    EXPECT_EQ(boundNow(), rows(0, 5, 90)); // 400 units show at most 5 rows, and one more while scrolling
    EXPECT_EQ(boundNow(), Bound());

    // Row 0 ends at 90 and leaves the view. The list then binds all its visible rows again, not
    // only the new row 6, unlike the grid.
    list->uiScrollView->moveBy({0, 95});
    EXPECT_EQ(boundNow(), rows(1, 6, 90));
    EXPECT_TRUE(list->GetData(6)); // 7 row objects
    EXPECT_EQ(list->GetData(6)->position().y, -540);
    EXPECT_FALSE(list->GetData(7));
    EXPECT_FALSE(list->GetData(-1));
    // Scrolled to 135, and row 1 ends at 180, so the first visible row is the same.
    list->uiScrollView->moveBy({0, 40}); // the same rows are visible
    EXPECT_EQ(boundNow(), Bound());
    list->Repaint();
    EXPECT_EQ(boundNow(), rows(1, 6, 90));

    list->selectIndex = 3;
    list->Clear();
    EXPECT_EQ(list->selectIndex, -1);
    // With true the list starts at its end: 100 rows are 9000 high, the view begins at 8600, and
    // the first row in it is 95.
    list->Resize(1, 100, true);
    EXPECT_EQ(boundNow(), rows(95, 99, 90));
    EXPECT_EQ(bar->value(), 1);

    list->Clear();
    list->Resize(1, 3, false); // all rows fit
    EXPECT_EQ(boundNow(), rows(0, 2, 90));
    list->Clear();
    list->Resize(1, 0, false);
    EXPECT_EQ(boundNow(), Bound());
    // Without data the row objects still exist, but must all be off.
    list->GetData([](int32_t, const Ref<GameObject>& row) { EXPECT_FALSE(row->isOn()); });
}

TEST_F(RecyclingListsTest, DataChangeCancelsAPress)
{
    const auto list = window->list;
    const auto grid = window->grid;
    const auto fillList = [&] {
        list->Clear();
        list->Resize(1, 3, false);
    };
    const auto fillGrid = [&] { fill(grid, 3); };
    fillList();
    fillGrid();
    Frame::run();
    // Each case has the pressed row, the list that may lie over it, and the change of data. The
    // row may show other data after the change, so releasing the finger must not count as a click
    // on it.
    const std::tuple<Ref<GameObject>, Ref<Component>, Action> cases[] = {
        {list->GetData(0), grid, fillList}, {grid->CellListData()[0]->object(), list, fillGrid}};
    for (const auto& [row, other, change] : cases) {
        other->object()->setActive(false); // may cover this list
        TouchArea::on(row);
        Finger finger;
        finger.press(row);
        EXPECT_TRUE(Touch::find(0)->clicks());
        change();
        EXPECT_FALSE(Touch::find(0)->clicks());
        finger.release();
        other->object()->setActive(true);
    }
}

TEST_F(RecyclingListsTest, LongListHasNoGapsWhileScrolling)
{
    const auto list = window->list;
    list->Clear();
    list->Resize(1, 10000, false);
    // The positions lie at the start, just before and exactly on the border between two rows, far
    // inside, and at the end: 10000 * 90 - 400 = 899600.
    for (const float top : {0.0f, 89.0f, 90.0f, 8550.0f, 449955.0f, 899600.0f}) {
        list->uiScrollView->moveTo({0, top});
        Frame::run();
        // Each point of the view is covered by one row.
        for (float y = top; y < top + 400; y += 10) {
            int covering = 0;
            // The upper border belongs to a row and the lower one does not. At y = 90 only row 1
            // counts, so touching rows do not count twice.
            list->GetData([&](int32_t, const Ref<GameObject>& row) {
                covering += row->isOn() && -row->position().y <= y && y < 90 - row->position().y ? 1 : 0;
            });
            EXPECT_EQ(covering, 1) << top << " " << y;
        }
    }
}

TEST_F(RecyclingListsTest, ListSupportsRowsOfDifferentHeights)
{
    const auto list = window->list;
    // Start of each row, measured from the top. The last row reaches to the total height given to
    // Resize, here from 300 to 1500.
    const auto tops = std::make_shared<UIReuseContainer::Tops>(std::vector<float>{0, 100, 250, 300});
    auto show = [&](float scrolled) {
        list->Clear();
        list->Resize(1500, tops, false);
        list->uiScrollView->moveTo({0, scrolled});
        return boundNow();
    };
    const Bound all{{0, 0}, {1, -100}, {2, -250}, {3, -300}};
    EXPECT_EQ(show(0), all);
    // Row 0 ends at 100, so it is out of view at 120.
    EXPECT_EQ(show(120), Bound(all.begin() + 1, all.end()));
    EXPECT_EQ(show(1100), Bound(all.begin() + 3, all.end())); // the last row is higher than the view

    // As in a chat, where new lines arrive. List and owner share the positions.
    tops->clear();
    list->Clear();
    list->Resize(0, tops, true);
    // Each call adds a row below the last. The starts become 0, 50 and 120 with a total of 620, so
    // at the end the view covers 220 to 620, which lies inside row 2.
    for (const float height : {50.0f, 70.0f, 500.0f}) list->ResizeAddHeight(height, true);
    EXPECT_EQ(boundNow(), (Bound{{2, -120}}));
    list->ResizeAddHeight(30, true); // the list stays at its end
    // The total is now 650 and the view begins at 250, so rows 2 and 3 are in it.
    EXPECT_EQ(boundNow(), (Bound{{2, -120}, {3, -620}}));
    EXPECT_EQ(*tops, (UIReuseContainer::Tops{0, 50, 120, 620}));
    EXPECT_EQ(list->uiWidget->height(), 650);
}

TEST_F(RecyclingListsTest, RowObjectsExistBeforeTheFirstFrame)
{
    EXPECT_FALSE(window->table->object()->getAbove<UIReuseScrollView>()); // not part of a recycling list
    const auto rowObjects = [](const Ref<UIReuseContainer>& list) {
        int count = 0;
        // Counts only rows that are off, which all of them are as long as the list has no data.
        for (const auto& row : list->uiTable->object()->children()) count += row->isOn() ? 0 : 1;
        return count;
    };
    int made = 0;
    // Creates the row objects at once and passes each to the callback, which may change it before
    // the size is measured.
    window->list->CalculateSize([&](const Ref<GameObject>& row) { made += row->get<Cell>() ? 1 : 0; });
    EXPECT_EQ(made, 7);
    Frame::run();
    EXPECT_EQ(rowObjects(window->list), 7); // the previous objects were deleted

    // Under an inactive parent the window is not created yet. The count and the callback must be
    // set before the parent is switched on, because created() uses them at that moment.
    const auto early = Layouts::make("test/Lists.prefab", GameObject::createInactive("hidden", root))->get<Lists>();
    early->countAtCreation = 50;
    early->list->onResetData = window->list->onResetData;
    early->object()->parent()->setActive(true);
    EXPECT_EQ(boundNow(), rows(0, 5, 90));
}

TEST_F(RecyclingListsTest, GridUpdatesOnlyCellsThatBecomeVisible)
{
    const auto grid = window->grid;
    fill(grid, 20);
    EXPECT_EQ(grid->MaxCellList(), 6); // 450 units of 100 each, and one more
    int times = 0;
    auto at = shown(grid, &times);
    EXPECT_EQ(at.size(), 6u);
    EXPECT_EQ(times, 6);
    auto scrollTo = [&](float top) {
        grid->m_ReuseScrollView->moveTo({0, top});
        times = 0;
        at = shown(grid, &times);
        // Adding 450 for the view and 99 to round up gives the end of the visible rows: at 250 it
        // is 799 / 100 = 7, so rows 2 to 6 are checked. The end is limited to the number of items.
        const int end = std::min(static_cast<int>(top + 549) / 100, grid->MaxCellData());
        for (int row = static_cast<int>(top) / 100; row < end; ++row)
            EXPECT_EQ(at.at({0, -100.0f * static_cast<float>(row)}), row) << top;
        return times;
    };
    // The six cells hold the rows from the first visible one on. They go from 0-5 to 2-7, which
    // needs two updates, then to 3-8, which needs one. At 390 the first row is still 3, so nothing
    // is updated.
    EXPECT_EQ(scrollTo(250), 2);
    EXPECT_EQ(scrollTo(330), 1);
    EXPECT_EQ(scrollTo(390), 0);
    EXPECT_EQ(scrollTo(290), 1);  // scrolls back
    EXPECT_EQ(scrollTo(1550), 5); // rows 15 to 19, of which none was visible
    fill(grid, 4);
    times = 0;
    EXPECT_EQ(shown(grid, &times),
              (std::map<std::pair<float, float>, int>{{{0, 0}, 0}, {{0, -100}, 1}, {{0, -200}, 2}, {{0, -300}, 3}}));
    // Four cells are lower than the view, so scrolling brings no other data into it.
    EXPECT_EQ(scrollTo(40), 0);
    fill(grid, 0);
    EXPECT_TRUE(shown(grid).empty());
}

TEST_F(RecyclingListsTest, GridSupportsColumnsAndHorizontalLists)
{
    fill(window->columns, 10);
    auto at = shown(window->columns);
    EXPECT_EQ(at.size(), 10u);
    // Item 8 is in row 8 / 3 = 2 and column 2, so at x = 2 * 110. Item 9 begins row 3.
    EXPECT_EQ(at.at({220, -200}), 8);
    EXPECT_EQ(at.at({0, -300}), 9);
    fill(window->columns, 1000);
    window->columns->SetPostion(500); // in row 166
    at = shown(window->columns);
    // 500 / 3 = 166, and this row begins with item 498. The grid scrolls to the start of the row,
    // not to the item itself.
    EXPECT_EQ(at.at({0, -16600}), 498);
    EXPECT_EQ(window->columns->m_ReuseScrollView->object()->position().y, 16600);

    const auto line = window->line;
    fill(line, 50);
    // A horizontal list moves to the left, so x is negative. The view covers 1020 to 1470, which
    // are the items 10 to 14.
    line->m_ReuseScrollView->moveTo({-1020, 0});
    at = shown(line);
    for (int i = 10; i < 15; ++i) EXPECT_EQ(at.at({100.0f * static_cast<float>(i), 0}), i);

    // Dragged beyond the start, and refilled while it springs back.
    line->SetPostion(0);
    Finger finger;
    const auto first = line->CellListData()[0]->object();
    TouchArea::on(first);
    finger.press(first);
    finger.moveBy({200, 0});
    EXPECT_EQ(line->m_ReuseScrollView->SpringDirection(), UIReuseScrollView::ESPRING_DIRECTION::Left);
    finger.release();
    // The new data must appear although the list is still away from its start.
    fill(line, 3);
    EXPECT_EQ(shown(line).size(), 3u);
}

TEST_F(RecyclingListsTest, GridScrollsToItemsAndUpdatesThem)
{
    const auto grid = window->grid;
    const auto top = [&] { return grid->m_ReuseScrollView->object()->position().y; };
    fill(grid, 20);
    struct Jump
    {
        int count, to;
        float top;
    };
    // Item 18 would be at 1800, but the grid stops at 1500, so that the end of the data is not
    // scrolled past. Three items fit into the view, and an empty grid ignores the request; both
    // stay at 0.
    for (const Jump& jump : {Jump{20, 7, 700}, {20, 18, 1500}, {20, 0, 0}, {3, 2, 0}, {0, 5, 0}}) {
        fill(grid, jump.count);
        grid->SetPostion(jump.to);
        EXPECT_EQ(top(), jump.top) << jump.count << " " << jump.to;
    }

    fill(grid, 10);
    const auto third = grid->GetCellData(2);
    // Moves item 2 to the front. `third` keeps the data alive in between, and removing null has no
    // effect.
    grid->RemoveItem(third, true);
    grid->InsertItem(0, third, true);
    grid->RemoveItem(nullptr, true);
    auto at = shown(grid);
    EXPECT_EQ(at.at({0, 0}), 2);
    EXPECT_EQ(at.at({0, -100}), 0);
    EXPECT_EQ(grid->MaxCellData(), 10);
    // The indexes are assigned anew after the move, so they match the positions again.
    EXPECT_EQ(grid->GetCellData(3)->Index, 3);
    EXPECT_FALSE(grid->GetCellData(10));

    // Changing the data alone does not reach the cell; UpdateCellData must follow. The second form
    // replaces the data object as well.
    std::static_pointer_cast<Number>(grid->GetCellData(4))->value = 44;
    grid->UpdateCellData(4);
    grid->UpdateCellData(5, std::make_shared<Number>(55));
    grid->UpdateCellData(9); // not visible
    at = shown(grid);
    EXPECT_EQ(at.at({0, -400}), 44);
    EXPECT_EQ(at.at({0, -500}), 55);

    int times = 0;
    // Called only to reset the counters of the cells before the messages are sent.
    shown(grid, &times);
    grid->SendMessageFromCellList("OnNudge");
    grid->SendMessageFromCellList("OnNudge", 2);
    grid->SendMessageFromCellList("OnNudge", 6);
    grid->SendMessageFromCellList("OnNobody");
    shown(grid, &(times = 0));
    // The first message reaches all 6 cells and the second only one. No cell has the number 6, and
    // nobody handles "OnNobody".
    EXPECT_EQ(times, 7);
}

TEST_F(RecyclingListsTest, PressedCellStaysWhenTheGridIsRefilled)
{
    for (const auto& grid : {window->grid, window->line}) {
        fill(grid, 5);
        Frame::run();
        const auto last = grid->CellListData()[4]->object();
        TouchArea::on(last);
        Finger finger;
        finger.press(last);
        fill(grid, 2);
        // Two items need no fifth cell, but the vertical grid keeps a pressed cell on until the
        // finger is released. The horizontal one switches it off at once.
        EXPECT_EQ(last->isOn(), grid == window->grid);
        finger.release();
        // Releasing the finger does not hide the cell by itself here; the next refill does.
        fill(grid, 2);
        EXPECT_FALSE(last->isOn());
    }
}

TEST_F(RecyclingListsTest, ListsWithoutATemplateStayEmpty)
{
    std::vector<std::string> errors;
    // Collects everything that is logged above the level of information, while the broken layout
    // is loaded and filled.
    const Log::Subscriber logged([&](const std::string& text, const std::string&, Log::Type type) {
        if (type != Log::Information) errors.push_back(text);
    });
    Log::subscribe(logged);
    Layouts::setSource([](const std::string& path) {
        return path == "test/Lists.json"
                   ? Json::parse(
                         R"({"baseOther": null, "baseCell": null, "grid": {"movement": "Unrestricted"}, "line": null})")
                   : Json();
    });
    const auto empty = Layouts::make("test/Lists.prefab", root)->get<Lists>();
    empty->list->Resize(1, 10, false);
    fill(empty->grid, 10);
    fill(empty->columns, 10);
    Frame::run();
    // Without a template no cells are made, although the grid has ten items.
    EXPECT_EQ(empty->columns->MaxCellList(), 0);
    Log::unsubscribe(logged);
    // The unsupported movement of one grid is reported exactly once, not for each frame or item.
    EXPECT_TRUE(std::ranges::count(errors, "Check... m_ReuseScrollView.movement") == 1) << errors.size();
    for (const auto& error : errors) EXPECT_EQ(error.find("NoneError"), error.npos) << error;
}

TEST_F(RecyclingListsTest, RowsFillAViewThatGrows)
{
    window->list->Resize(1, 100, false);
    fill(window->grid, 100);
    // Drops the bindings for the old size, so that only those after the change are compared.
    boundNow();
    // Twice the height of the list's first view. The centre at -400 keeps the upper edge at 0.
    for (const auto& view : {window->list->uiScrollView, Ref<UIScrollView>(window->grid->m_ReuseScrollView)})
        view->panel()->setView({180, -400}, {360, 800});
    // 800 / 90 is rounded up to 9 rows, and one more is bound for scrolling. The grid needs 800 /
    // 100 = 8 cells and one more.
    EXPECT_EQ(boundNow(), rows(0, 9, 90));
    EXPECT_EQ(shown(window->grid).size(), 9u);
}
