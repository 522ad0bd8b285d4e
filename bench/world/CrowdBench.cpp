#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Localization.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "Pilot.h"
#include "player/GameData.h"
#include "server/SampleGame.h"
#include "tables/rows/CreatureRows.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/SceneChanger.h"

#include <benchmark/benchmark.h>

namespace
{
constexpr int32_t village = 101, firstPlayer = 1'000'000, firstCreature = 2'000'000;
constexpr int players = 100, creatures = 200;

/// Near the own character, so that everybody shows.
_VECTOR3 somewhere(server::GameService& service, const _VECTOR3& centre)
{
    const float angle = Random::range(0.0f, 6.28f), distance = Random::range(1.0f, 12.0f);
    return service.onGround(village, centre.x + distance * std::sin(angle), centre.z + distance * std::cos(angle));
}

/// In the village with 100 players and 200 creatures, all of them on the move, and nothing drawn: 3 ms is the most that a
/// frame may take.
void crowd(benchmark::State& state)
{
    const auto folder = std::filesystem::temp_directory_path() / "CrowdBench";
    create_directories(folder);
    Time::setFrameStep(1.0 / 60);
    App::setDataPath(folder);
    Localization::load(App::contentPath() / "texts");
    server::SampleGame service(folder / "service");
    SceneChanger::Inst()->ChangeScene(village);
    const auto entities = EntityMgr::instance();
    entities->_MyChar = nullptr; // other benchmarks have one without a body
    Pilot::until([&] { return entities->_MyChar && SceneChanger::Inst()->loadingDone; }, 60);

    const _VECTOR3 centre = service.player.record.Pos.vPos;
    const auto describe = [&](auto record, int32_t id) {
        record.nSequenceID = id;
        record.Move.vFrom = record.Move.vTo = somewhere(service, centre);
        return std::make_shared<decltype(record)>(record);
    };
    server::Zone& zone = service.zone(village);
    const auto boar =
        std::ranges::find_if(zone.creatures, [](auto& it) { return it.second.place->fPatrolDistance > 0; });
    std::vector<int32_t> ids;
    for (int i = 0; i < players; ++i) {
        auto record = service.player.creature();
        record.dwPlayerID = static_cast<uint32_t>(firstPlayer + i);
        record.eClass = static_cast<eCLASS>(i % 6 + 1);
        record.EquipItem[0].nItemID = 1001 + 100 * +record.eClass; // its own weapon
        entities->InsertPlayer(describe(record, ids.emplace_back(firstPlayer + i)), false);
    }
    for (int i = 0; i < creatures; ++i)
        entities->InsertNPC(describe(zone.describe(boar->second), ids.emplace_back(firstCreature + i)));
    Pilot::until([&] { return std::ranges::all_of(ids, [&](int32_t id) { return entities->FindID(id) != nullptr; }); },
                 60);

    size_t frame = 0;
    for (auto _ : state) {
        state.PauseTiming(); // each gets another goal once in two seconds
        std::vector<std::pair<int32_t, _MOVE>> moves;
        for (size_t i = ++frame % 120; i < ids.size(); i += 120) {
            const auto entity = entities->FindID(ids[i]);
            if (!entity) continue;
            const Vec3 place = entity->entityGO->worldPosition();
            moves.emplace_back(ids[i], _MOVE{.nZone = village,
                                             .eMoveType = eMOVETYPE::MOVETYPE_RUN,
                                             .vFrom = {place.x, place.y, place.z},
                                             .vTo = somewhere(service, centre)});
        }
        state.ResumeTiming();
        for (const auto& [id, move] : moves) entities->UpdateCreatureMove(id, move, {});
        Frame::run();
    }
    state.counters["there"] = static_cast<double>(entities->EntityList.size());
    entities->RemoveAll();
    entities->DeleteMyChar();
    Frame::run();
    Time::setFrameStep(0);
}
BENCHMARK(crowd)->Unit(benchmark::kMillisecond);
} // namespace
