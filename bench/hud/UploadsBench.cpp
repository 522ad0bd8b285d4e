#include "../engine/TextureUploads.h"
#include "../world/InVillage.h"
#include "engine/Camera.h"
#include "engine/render/Window.h"
#include "engine/Utf8.h"
#include "features/social/InterChattingMini.h"
#include "net/protocol/packets/Player.h"
#include "server/world/Zone.h"

#include <benchmark/benchmark.h>

namespace
{
/// Draws the interface in the village, without the world, and counts the bytes of uploaded textures. Fails above `limit` bytes.
/// Calls `play` once with `frame` 0 for preparation, then before each measured frame.
void uploads(benchmark::State& state, int64_t limit, const std::function<void(InVillage&, int frame)>& play)
{
    if (!Window::openOffscreen()) throw std::runtime_error("OpenGL is missing");
    InVillage here("UploadsBench");
    Camera::main()->layers = 0;
    for (int i = 0; i < 120; ++i) Frame::run(); // until everything has loaded
    Pilot::closeGreeting();
    play(here, 0);
    TextureUploads::count();
    int frame = 0;
    for (auto _ : state) {
        play(here, ++frame);
        Frame::run();
    }
    state.counters["bytes"] = static_cast<double>(TextureUploads::bytes);
    if (TextureUploads::bytes > limit) throw std::runtime_error("too much texture data is uploaded");
}

/// The own character hits nearby creatures, twelve times per second.
void fight(benchmark::State& state)
{
    constexpr int32_t creatures = 20;
    uploads(state, 5'000'000, [](InVillage& here, int frame) {
        if (frame == 0) {
            server::Zone& zone = here.service.zone(InVillage::village);
            here.addCreatures(zone.describe(zone.creatures.begin()->second), creatures);
            here.untilAllAreThere();
        }
        if (frame % 5 != 0) return;
        const auto hit = std::make_shared<_PACKET_BROADCAST_HIT>();
        hit->nAttackerID = here.entities->_MyChar->_ID;
        hit->Victim[0] = {.nTargetID = InVillage::firstCreature + frame / 5 % creatures,
                          .eJudge = frame % 4 ? eJUDGE::JUDGE_SUCCESS : eJUDGE::JUDGE_CRITICAL,
                          .eDamage = eDAMAGE::DAMAGE_HP,
                          .nDamage = Random::range(10, 9999)};
        hit->nPoint[0] = hit->Victim[0].nPoint[0] = 50;
        here.entities->pckResponseHit(hit);
    });
}
BENCHMARK(fight)->Iterations(400)->Unit(benchmark::kMillisecond);

/// Adds a line of random Chinese characters to the chat in every second frame. Some of them have not been drawn before.
void chineseChat(benchmark::State& state)
{
    uploads(state, 5'000'000, [](InVillage&, int frame) {
        constexpr char32_t firstCharacter = 0x4E00, characters = 1500;
        if (frame % 2 != 0) return;
        std::u32string line;
        for (int i = 0; i < 20; ++i) line += firstCharacter + Random::range(0, int(characters));
        InterChattingMini::AddChatData(eCHATTYPE::CHATTYPE_REGION, 1, eCLASS::CLASS_1, "Mei", toUtf8(line), "");
    });
}
BENCHMARK(chineseChat)->Iterations(120)->Unit(benchmark::kMillisecond);
} // namespace
