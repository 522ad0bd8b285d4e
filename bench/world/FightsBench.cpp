/*
 * Measures frames in which 50 players fight in pairs. Each player has a cycle of 60 frames with an
 * attack at moment 0 and its hit at moment 25. Both are handed to the entities as packets, and the
 * frame that follows is timed with them. The mean number of effects per frame is reported too,
 * which shows whether the fights really produced any.
 */
#include "InVillage.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "world/effects/FxObjectManager.h"
#include "world/Entity.h"

#include <benchmark/benchmark.h>

namespace
{
/// 50 players attack each other once per second, with effects, sounds and damage numbers. Target: at most 1 ms per frame.
void fights(benchmark::State& state)
{
    constexpr int fighters = 50, framesBetween = 60;
    InVillage here("FightsBench");
    here.addPlayers(fighters);
    here.untilAllAreThere();
    // Partners are neighbours in the list: 0 and 1, 2 and 3. This needs an even number of
    // fighters.
    for (size_t i = 0; i < here.ids.size(); i += 2) // within reach of each other
        here.entities->FindID(here.ids[i + 1])
            ->SetPos(here.entities->FindID(here.ids[i])->entityGO->worldPosition() + Vec3(1, 0, 0), {}, true);

    size_t frame = 0, effects = 0;
    for (auto _ : state) {
        ++frame;
        for (size_t i = 0; i < here.ids.size(); ++i) {
            // Flipping the lowest bit gives the partner: 4 becomes 5, and 5 becomes 4.
            const int32_t attacker = here.ids[i], victim = here.ids[i ^ 1];
            // The factor 7 shares no divisor with 60, so no two of the 50 attack in the same
            // frame. Player 0 attacks in frame 60, player 1 in frame 53.
            const size_t moment = (frame + i * 7) % framesBetween;
            if (moment == 0)
                here.entities->FindID(attacker)->Attack(std::make_shared<_PACKET_BROADCAST_CREATURE_ATTACK>(
                    _PACKET_BROADCAST_CREATURE_ATTACK{.nAttackID = attacker, .nTargetID = victim, .nAnimation = 126}));
            if (moment == 25) {
                const auto hit = std::make_shared<_PACKET_BROADCAST_HIT>();
                hit->nAttackerID = attacker;
                hit->Victim[0] = {.nTargetID = victim, .eJudge = eJUDGE::JUDGE_SUCCESS, .eDamage = eDAMAGE::DAMAGE_HP};
                hit->nPoint[0] = hit->Victim[0].nPoint[0] = 50;
                here.entities->pckResponseHit(hit);
            }
        }
        Frame::run();
        for (const auto& [id, list] : FxObjectManager::instance()->_fxObjectMgr) effects += list.size();
    }
    state.counters["effects"] = benchmark::Counter(static_cast<double>(effects), benchmark::Counter::kAvgIterations);
}
BENCHMARK(fights)->Unit(benchmark::kMillisecond);
} // namespace
