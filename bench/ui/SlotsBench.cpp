#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "ui/IconSlot.h"
#include "ui/NGUIManager.h"

#include <benchmark/benchmark.h>

namespace
{
class BenchBag : public Component
{
public:
    Template<IconSlot> baseSlot;
    LAYOUT_FIELDS(baseSlot)
};
TEMPLATE("bench/Bag.prefab", BenchBag)

Ref<BenchBag> makeBag()
{
    NGUIManager::LoadManager();
    return Layouts::make("bench/Bag.prefab", NGUIManager::instance()->managerCamera)->get<BenchBag>();
}

void makeSlot(benchmark::State& state)
{
    const auto bag = makeBag();
    std::vector<Ref<IconSlot>> slots;
    for (auto _ : state) slots.push_back(bag->baseSlot.copy());
    bag->object()->destroy();
    Frame::run();
}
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
} // namespace
