/*
 * Times item slots at three scales: copying one slot, setting an item on an existing slot, and
 * filling a bag with 250 slots up to the finished frame. Each benchmark gets its bag from
 * `makeBag`, and at the end destroys it and runs one more frame. The last one also needs a window
 * and item tables, which it sets up before the bag.
 */
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/ui/Table.h"
#include "tables/ContentTables.h"
#include "tables/TableManager.h"
#include "ui/IconSlot.h"
#include "ui/NGUIManager.h"

#include <benchmark/benchmark.h>

namespace
{
class BenchBag : public Component
{
public:
    Template<IconSlot> baseSlot;
    Ref<Table> table;
    LAYOUT_FIELDS(baseSlot, table)
};
TEMPLATE("bench/Bag.prefab", BenchBag)

Ref<BenchBag> makeBag()
{
    // Must come first, as the next line uses the manager's camera as parent.
    NGUIManager::LoadManager();
    return Layouts::make("bench/Bag.prefab", NGUIManager::instance()->managerCamera)->get<BenchBag>();
}

void makeSlot(benchmark::State& state)
{
    const auto bag = makeBag();
    std::vector<Ref<IconSlot>> slots{bag->baseSlot.copy()}; // loads the images
    for (auto _ : state) slots.push_back(bag->baseSlot.copy());
    bag->object()->destroy();
    Frame::run();
}
// The copies stay until the end, so the fixed count limits how many pile up.
BENCHMARK(makeSlot)->Iterations(1000)->Unit(benchmark::kMicrosecond);

void showItem(benchmark::State& state)
{
    const auto bag = makeBag();
    const auto slot = bag->baseSlot.copy();
    const auto item = std::make_shared<_ITEM_DATA>(_ITEM_DATA{.nSerial = 1, .nItemID = 1, .nCount = 5, .nLevel = 3});
    for (auto _ : state) slot->SetItemIcon(item);
    bag->object()->destroy();
    Frame::run();
}
BENCHMARK(showItem)->Unit(benchmark::kMicrosecond);

/// Opens an inventory with 250 items. Target: less than a frame of 33 ms. An inventory with two items is opened before the
/// measurement, to load glyphs and images.
void openABagOf250(benchmark::State& state)
{
    Window::openOffscreen();
    // The process id keeps simultaneous runs from sharing a file.
    const auto database = std::filesystem::temp_directory_path() / ("bench" + std::to_string(getpid()) + ".db");
    makeTables(App::contentPath() / "tables", database, database.string() + ".txt");
    TableManager::instance()->Open(database, {});
    const auto bag = makeBag();
    // 250 items fill 25 rows.
    bag->table->columns = 10;
    const auto open = [&](int32_t count) {
        for (int32_t i = 0; i < count; ++i) {
            // Two item ids alternate, so the opening with two items already shows both.
            const _ITEM_DATA item{.nSerial = i + 1, .nItemID = i % 2 == 0 ? 10001 : 1102, .nCount = 5, .nLevel = 3};
            bag->baseSlot.copy(bag->table->object())->SetItemIcon(std::make_shared<_ITEM_DATA>(item));
        }
        bag->table->repositionLater();
        Renderer::redraw();
        // Part of `open`, so the measured time includes the frame that shows the new slots.
        Frame::run();
    };
    const auto close = [&] {
        for (const auto& slot : bag->table->items()) slot->destroy();
        Frame::run();
    };
    open(2);
    close();
    for (auto _ : state) {
        open(250);
        state.PauseTiming();
        // Clearing the bag is not part of opening it, so the timer is paused.
        close();
        state.ResumeTiming();
    }
    bag->object()->destroy();
    Frame::run();
    // Closes the database before its file is removed.
    TableManager::instance()->Close();
    std::filesystem::remove(database);
    std::filesystem::remove(database.string() + ".txt");
}
BENCHMARK(openABagOf250)->Iterations(1)->Unit(benchmark::kMillisecond);
} // namespace
