/*
 * Measures how long a new player character takes to get all its models when a crowd already uses
 * the same ones. The content tables are built and opened first, as the item numbers of the
 * characters refer to them. Twelve characters are then loaded and kept, and each timed pass builds
 * one more and runs frames until its equipment is complete.
 */
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Time.h"
#include "net/protocol/records/Creatures.h"
#include "tables/ContentTables.h"
#include "tables/TableManager.h"
#include "world/AnimationMgr.h"
#include "world/PlayerBuildChar.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace
{
void openTables()
{
    // The static makes repeated runs of the benchmark share one set of tables.
    static const bool areOpen = [] {
        const auto folder = std::filesystem::temp_directory_path() / "CharacterBench";
        create_directories(folder);
        makeTables(App::contentPath() / "tables", folder / "Table.db", folder / "texts.txt");
        bool done = false;
        const auto tables = TableManager::instance();
        tables->PreLoadTables();
        // The callback writes to a local variable, so the loop below must not end before it was
        // called.
        tables->ThreadOpen(folder / "Table.db", {}, [&] { done = true; });
        while (!done) tables->Update();
        return done;
    }();
    benchmark::DoNotOptimize(areOpen);
}

// Class and gender follow from i: 7 gives class 2, gender 2 and item 1201. They repeat after six
// characters.
std::unique_ptr<PlayerBuildChar> newPlayer(int i)
{
    const auto record = std::make_shared<_CREATURE_PC>();
    record->eClass = eCLASS(i % 6 + 1);
    record->eGender = eGENDER(i % 2 + 1);
    record->eFaction = eFACTION::FACTION_ORDER;
    record->eGrade = eGRADE::GRADE_1;
    record->EquipItem[0].nItemID = 1001 + 100 * +record->eClass;
    record->EquipItem[1].nItemID = 2001;
    auto player = std::make_unique<PlayerBuildChar>();
    player->_info = record;
    player->_animationMgr = std::make_shared<AnimationMgr>();
    player->PlayerBuild({}, false, {}, false);
    return player;
}

/// Loads a character whose models are already in use by other characters. Target: short enough to load a character in each
/// frame unnoticed.
void dressPlayer(benchmark::State& state)
{
    openTables();
    Time::setFrameStep(0.1);
    std::vector<std::unique_ptr<PlayerBuildChar>> crowd;
    auto finish = [](const PlayerBuildChar& player) {
        while (!player.loadUserEquipComplete()) Frame::run();
    };
    // Twelve characters cover the six combinations twice, so the timed ones need no model that is
    // new.
    for (int i = 0; i < 12; ++i) finish(*crowd.emplace_back(newPlayer(i)));
    int next = 0;
    for (auto _ : state) {
        const auto player = newPlayer(next++);
        finish(*player);
        state.PauseTiming();
        player->_Object->destroy();
        // This frame completes the removal outside the measured time.
        Frame::run();
        state.ResumeTiming();
    }
    for (const auto& player : crowd) player->_Object->destroy();
    Frame::run();
    Time::setFrameStep(0);
}
BENCHMARK(dressPlayer)->Unit(benchmark::kMicrosecond);
} // namespace
