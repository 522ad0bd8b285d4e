// Selects the best equipment from a full inventory. Target: less than a frame.

#include "engine/App.h"
#include "features/items/AutoEquip.h"
#include "net/protocol/records/User.h"
#include "player/Items.h"
#include "tables/ContentTables.h"
#include "tables/TableManager.h"

#include <benchmark/benchmark.h>

#include <fstream>

namespace
{
/// Opens game tables with 250 items: weapons, armour, gauntlets and boots, which belong to `sets` equipment sets.
void openTables(int64_t sets)
{
    const auto folder = std::filesystem::temp_directory_path() / "AutoEquipBench";
    create_directories(folder / "content");
    std::ofstream rows(folder / "content" / "rows.txt");
    const char* const types[] = {"WEAPON", "ARMOR", "GAUNTLET", "BOOTS"};
    rows << "[tb_mobile_item]\ndwItemType = ITEMTYPE_EQUIP\n\n"
            "dwID | dwEquipItemType | dwItem_Ability_index | dwitem_Set_item_Ab_Id\n";
    // Four consecutive items, one of each type, belong to the same set. With 10 sets, item 5 gets
    // ID 1005, ARMOR and set 1 + 5 / 4 % 10 = 2. With 63 sets, the last one has only two items, as
    // 250 isn't divisible by four.
    for (int i = 0; i < 250; ++i)
        rows << 1000 + i << " | EQUIPTYPE_" << types[i % 4] << " | " << 1000 + i << " | " << 1 + i / 4 % sets << '\n';
    rows << "\n[tb_mobile_item_ability]\n\ndwID | info\n";
    // Spreads the battle power over 100 to 188 without an order: item 5 gets 100 + 185 % 89 = 107.
    for (int i = 0; i < 250; ++i) rows << 1000 + i << " | BATTLE_POWER=" << 100 + i * 37 % 89 << '\n';
    rows << "\n[tb_mobile_item_level]\n\ndwID\n1\n\n[tb_mobile_set_item_group]\n\ndwID | dwMaxSet | dwSetID\n";
    // All 63 groups are written, however many are used. Their three set IDs refer to the property
    // rows below.
    for (int i = 1; i <= 63; ++i) rows << i << " | 4 | 1 2 3\n";
    rows << "\n[tb_mobile_property_ability]\n\ndwID | info\n1 | BATTLE_POWER=20\n2 | BATTLE_POWER=30\n3 | "
            "BATTLE_POWER=60\n";
    // Writes out buffered rows before makeTables reads the folder.
    rows.close();
    makeTables(folder / "content", folder / "Table.db", folder / "texts.txt");

    const auto tables = TableManager::instance();
    bool finished = false;
    tables->PreLoadTables();
    // The callback refers to a local variable, so the function must not return before it has been
    // called.
    tables->ThreadOpen(folder / "Table.db", {}, [&] { finished = true; });
    while (!finished) tables->Update();
}

void BestOfAFullBag(benchmark::State& state)
{
    openTables(state.range(0));
    _USER_DATA user;
    for (int i = 0; i < 250; ++i) {
        // The IDs match the table rows, and the serial numbers are distinct and start at 1.
        Set(user.ItemData[i], 1000 + i, 1);
        user.ItemData[i].nSerial = i + 1;
        user.ItemData[i].nLevel = 1;
    }
    for (auto _ : state) benchmark::DoNotOptimize(BestEquipment(user));
    TableManager::instance()->Close();
}
BENCHMARK(BestOfAFullBag)->Arg(1)->Arg(10)->Arg(63)->Unit(benchmark::kMillisecond);
} // namespace
