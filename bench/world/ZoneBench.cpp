/*
 * Measures the loading of zones and the drawing of a crowded village. Loading is driven by frames:
 * enter() runs them until the scene is done and notes the slowest, which is the hitch a player
 * would notice. The drawing benchmark uses enter() as well, then places a camera and figures and
 * times plain frames. Both go back to the scene "Empty" afterwards.
 */
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/Model.h"
#include "engine/Physics.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Time.h"

#include <benchmark/benchmark.h>
#include <thread>

namespace
{
/// Loads a zone. Returns the longest frame meanwhile, in milliseconds.
double enter(const std::string& zone)
{
    double longest = 0;
    const auto load = Scenes::load(zone);
    while (!load->done) {
        const double before = Time::real();
        Frame::run();
        // Only the frame is measured, not the sleep after it. The times are in seconds, hence the
        // factor 1000 at the end.
        longest = std::max(longest, Time::real() - before);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return longest * 1000;
}

/// Loads a zone. Target: at most 0.5 seconds.
void openZone(benchmark::State& state, const char* zone)
{
    double longest = 0;
    for (auto _ : state) {
        longest = std::max(longest, enter(zone));
        state.PauseTiming();
        // Leaving the zone, untimed, lets the next pass load it anew.
        enter("Empty");
        state.ResumeTiming();
    }
    state.counters["longest frame"] = longest;
}
// Real time counts here, because the CPU time of this thread would leave out the sleeps and the
// work of other threads.
BENCHMARK_CAPTURE(openZone, WillowFord, "WillowFord")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(openZone, BambooForest, "BambooForest")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(openZone, CopperMine, "CopperMine")->Unit(benchmark::kMillisecond)->UseRealTime();

void addModel(const std::string& mesh, const Ref<GameObject>& to)
{
    GameObject::create("part", to)->add<Model>()->setMesh(loadMesh(mesh));
}

void addFigure(const std::string& file, const std::vector<std::string>& meshes, Vec2 at, const char* clip)
{
    // The figure stays inactive until skeleton, animator and meshes are in place, so it never runs
    // half built.
    const auto figure = GameObject::createInactive("figure");
    // The ray starts at height 100 and reaches down to -100. Where it hits nothing, the figure
    // stands at height 0.
    const auto ground = Physics::ray({{at.x, 100, at.y}, {0, -1, 0}}, 200, 1);
    figure->setPosition(ground ? ground->point : Vec3(at.x, 0, at.y));
    figure->setRotation(Quat::about({0, 1, 0}, at.x * 77));
    figure->add<Skeleton>()->file = Assets::load<ModelFile>(file);
    const auto animator = figure->add<Animator>();
    for (const std::string& mesh : meshes) addModel(file + "#" + mesh, figure);
    // The sword hangs on a bone, so the skeleton needs its file before this line.
    if (file == "Models/Human.glb") addModel(file + "#Sword2", figure->get<Skeleton>()->bone("dummy_weapon"));
    figure->setActive(true);
    // The fraction of the position varies the third argument between figures: 108.75 gives 0.75.
    animator->play(clip, at.y - std::floor(at.y));
}

/// Draws the village with players and monsters. Target: at most 33 ms per frame with 30 players and software rendering.
void village(benchmark::State& state)
{
    if (!Window::openOffscreen(1280, 720)) throw std::runtime_error("OpenGL is missing");
    enter("WillowFord");
    const auto eye = GameObject::create("camera");
    eye->setPosition({100, 9, 94});
    eye->setRotation(Quat::euler({30, 0, 0}));
    eye->add<Camera>()->isMain = true;

    // Lays figures out in a spiral. Steps of 2.4 radians, about the golden angle, and a distance
    // that grows with the root keep the density even. Figure 0 with step 1.6 stands at (100,
    // 109.6).
    auto around = [](float i, float step) {
        const float angle = i * 2.4f, distance = step * std::sqrt(i + 1);
        return Vec2{100 + distance * std::sin(angle), 108 + distance * std::cos(angle)};
    };
    const auto players = static_cast<int>(state.range(0)), monsters = static_cast<int>(state.range(1));
    for (int i = 0; i < players; ++i) {
        // Figure 1 gets "S" and "Woman", thus the meshes FaceWoman, HairSWoman and ArmorSWoman.
        const std::string letter(1, "KSBAED"[i % 6]), ending = i % 2 ? "Woman" : "";
        addFigure("Models/Human.glb", {"Face" + ending, "Hair" + letter + ending, "Armor" + letter + ending},
                  around(static_cast<float>(i), 1.6f), i % 3 ? "Run" : "Attack1");
    }
    // The half step puts monsters at other angles than the players.
    for (int i = 0; i < monsters; ++i)
        addFigure(i % 2 ? "Models/Wolf.glb" : "Models/Boar.glb", {i % 2 ? "Wolf" : "Boar"},
                  around(static_cast<float>(i) + 0.5f, 1.7f), "Run");

    // These frames take the first-time work out of the measurement.
    for (int i = 0; i < 5; ++i) Frame::run();
    for (auto _ : state) Frame::run();
    if (const char* file = std::getenv("BENCH_PICTURE")) Renderer::screenshot()->savePng(file);
    enter("Empty");
}
// The run without figures shows what the village alone costs. CPU time covers the whole process,
// so that rendering threads count.
BENCHMARK(village)
    ->ArgNames({"players", "monsters"})
    ->Args({0, 0})
    ->Args({30, 200})
    ->Args({100, 200})
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
} // namespace
