// Item abilities for the rows of item lists, and the totals for a selected item.

#include "engine/App.h"
#include "net/protocol/records/Creatures.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "tables/ContentTables.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"

#include <benchmark/benchmark.h>

namespace
{
/// Returns the own character's record, with an item in each equipment and costume slot.
const Held<_CREATURE_PC>& ownCharacter()
{
    // The library may call a benchmark function several times to settle the number of iterations.
    // The statics and the check of `info` make the costly setup run once, and later calls return
    // the same record.
    static const Held<_CREATURE_PC> creature = std::make_shared<_CREATURE_PC>();
    static EntityMyself character;
    if (character.info) return creature;

    const auto folder = std::filesystem::temp_directory_path() / "AbilitiesBench";
    create_directories(folder);
    makeTables(App::contentPath() / "tables", folder / "Table.db", folder / "texts.txt");
    const auto tables = TableManager::instance();
    bool finished = false;
    tables->PreLoadTables();
    // Lookups need the tables, so the loop below keeps calling `Update` until the callback has set
    // `finished`.
    tables->ThreadOpen(folder / "Table.db", {}, [&] { finished = true; });
    while (!finished) tables->Update();

    const int32_t equipment[] = {1103, 2003, 2202, 2102, 2301, 2501, 2301, 2301, 2401, 2401, 2401};
    for (int32_t i = 0; i < 11; ++i)
        creature->EquipItem[i] = {.nSerial = i + 1, .nItemID = equipment[i], .nCount = 1, .nLevel = 1};
    // Serials 20 to 22 stay clear of the equipment's 1 to 11, so no two worn items share one.
    for (int32_t i = 0; i < 3; ++i)
        creature->EquipCostume[i] = {.nSerial = i + 20, .nItemID = 2003, .nCount = 1, .nLevel = 1};
    character.info = creature;
    // The character is static because this pointer outlives the call.
    EntityMgr::instance()->_MyChar = &character;
    return creature;
}

void CachedItemAbility(benchmark::State& state)
{
    std::vector<_ITEM_DATA> bag(250, ownCharacter()->EquipItem[0]);
    // Serials 1000 to 1249 make 250 distinct items, none of which shares a serial with a worn one.
    for (size_t i = 0; i < bag.size(); ++i) bag[i].nSerial = static_cast<int32_t>(1000 + i);
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(PlayerAbilityTool::GetItemDataAbility(bag[++i % bag.size()])->power);
}

void NewItemAbility(benchmark::State& state)
{
    _ITEM_DATA item = ownCharacter()->EquipItem[0];
    for (auto _ : state) {
        // The item is a copy, so the worn one keeps serial 1. The first iteration asks for serial
        // 2, the next for 3, and none repeats within the loop.
        ++item.nSerial;
        benchmark::DoNotOptimize(PlayerAbilityTool::GetItemDataAbility(item)->power);
    }
}

void TotalsWithAnotherItem(benchmark::State& state)
{
    // Index 4 holds item 2301. The call of `ownCharacter` must come before the loop, as it also
    // loads the tables and sets `_MyChar`.
    const _ITEM_DATA ring = ownCharacter()->EquipItem[4];
    for (auto _ : state)
        benchmark::DoNotOptimize(
            PlayerAbilityTool::playerAbilityInfo.AbilityCharater(ring, eEQUIPSLOT::EQUIPSLOT_RING_2));
}
} // namespace

BENCHMARK(CachedItemAbility);
BENCHMARK(NewItemAbility);
BENCHMARK(TotalsWithAnotherItem);
