/*
 * Measures a frame of scrolling in a list or a grid that reuses its cells, with 20 and with 10,000
 * rows. One prefab supplies both widgets; `scroll` fills one of them, moves its view and runs a
 * frame per iteration. Both ways end in `BenchCell::show`, which writes the row's index.
 */
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIRoot.h"
#include "ui/UIReuseContainer.h"
#include "ui/UIReuseGrid.h"

#include <benchmark/benchmark.h>

namespace
{
class BenchCell : public UIReuseScrollViewCell
{
public:
    Ref<Label> labelName, labelNumber;
    void show(int32_t index) { labelNumber->setText(std::to_string(index)); }
    void UpdateData(const Held<IReuseCellData>& data) override { show(data->Index); }
    LAYOUT_FIELDS(labelName, labelNumber)
};

class BenchLists : public Component
{
public:
    Template<BenchCell> baseCell;
    Ref<UIReuseContainer> list;
    Ref<UIReuseGrid> grid;
    LAYOUT_FIELDS(baseCell, list, grid)
};
TEMPLATE("bench/Lists.prefab", BenchLists)

/// Scrolls a list or a grid a little in each frame. The time must not depend on the number of rows.
void scroll(benchmark::State& state, bool inGrid)
{
    const auto root = GameObject::create("root")->add<UIRoot>()->object();
    root->add<Panel>();
    const auto lists = Layouts::make("bench/Lists.prefab", root)->get<BenchLists>();
    const auto count = static_cast<int32_t>(state.range(0));
    Ref<UIScrollView> view = lists->list->uiScrollView;
    if (inGrid) {
        view = lists->grid->m_ReuseScrollView;
        for (int32_t i = 0; i < count; ++i) lists->grid->AddItem(std::make_shared<IReuseCellData>(), false);
        // Runs once, after the last item is added, and not for each item.
        lists->grid->UpdateAllCellData();
    } else {
        // Set before `Resize`, so that it is in place when rows are first filled.
        lists->list->onResetData = [](int32_t index, const Ref<GameObject>& row) {
            row->get<BenchCell>()->show(index);
        };
        lists->list->Resize(1, count, false);
    }
    // Starts in the middle, to leave room in both directions.
    view->setDragAmount(0, 0.5f);
    int frame = 0;
    for (auto _ : state) {
        // Frames 0 to 19 move by 15 and frames 20 to 39 by -15, so the view strays at most 300 and
        // returns.
        view->moveBy({0, frame++ / 20 % 2 == 0 ? 15.0f : -15.0f});
        Frame::run();
    }
    root->destroy();
    Frame::run();
}
BENCHMARK_CAPTURE(scroll, list, false)->ArgName("rows")->Arg(20)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(scroll, grid, true)->ArgName("rows")->Arg(20)->Arg(10000)->Unit(benchmark::kMicrosecond);
} // namespace
