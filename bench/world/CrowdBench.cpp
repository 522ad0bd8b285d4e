/*
 * Measures frames in a village where 300 characters keep walking. InVillage supplies the world,
 * and each pass first collects the moves that are due, untimed, then applies them and runs one
 * frame, timed. The moves reach EntityMgr directly.
 */
#include "InVillage.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "world/EntityNpc.h"

#include <benchmark/benchmark.h>

namespace
{
constexpr int players = 100, creatures = 200;

/// Runs frames with 100 players and 200 creatures, each of which gets a new destination every two seconds. Target: at most 3 ms
/// per frame.
void crowd(benchmark::State& state)
{
    InVillage here("CrowdBench");
    here.addPlayers(players);
    server::Zone& zone = here.service.zone(InVillage::village);
    // Copies are made of the first creature that patrols, which is one that can walk.
    const auto boar =
        std::ranges::find_if(zone.creatures, [](auto& it) { return it.second.place->fPatrolDistance > 0; });
    here.addCreatures(zone.describe(boar->second), creatures);
    here.untilAllAreThere();

    size_t frame = 0;
    for (auto _ : state) {
        state.PauseTiming(); // each gets a new destination every two seconds
        std::vector<std::pair<int32_t, _MOVE>> moves;
        // Frames last 1/60 s, so a stride of 120 gives each id one turn in two seconds. Frame 1
        // moves ids 1, 121 and 241; frame 60 only 60 and 180.
        for (size_t i = ++frame % 120; i < here.ids.size(); i += 120) {
            const auto entity = here.entities->FindID(here.ids[i]);
            if (!entity) continue;
            // The move starts where the character is now, so that it does not jump.
            const Vec3 place = entity->entityGO->worldPosition();
            moves.emplace_back(here.ids[i], _MOVE{.nZone = InVillage::village,
                                                  .eMoveType = eMOVETYPE::MOVETYPE_RUN,
                                                  .vFrom = {place.x, place.y, place.z},
                                                  .vTo = here.somewhere()});
        }
        state.ResumeTiming();
        for (const auto& [id, move] : moves) here.entities->UpdateCreatureMove(id, move, {});
        Frame::run();
    }
    state.counters["there"] = static_cast<double>(here.entities->EntityList.size());
}
BENCHMARK(crowd)->Unit(benchmark::kMillisecond);
} // namespace
