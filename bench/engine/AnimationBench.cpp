/*
 * Measures the animation of many characters without drawing, and the reading of a model file. The
 * characters share one generated model, skin and controller, and differ only in when their
 * parameters change. Each iteration sets the parameters of a few characters, runs a frame and then
 * asks every skeleton for its matrices.
 */
#include "engine/Animator.h"
#include "engine/Frame.h"
#include "engine/Time.h"

#include <benchmark/benchmark.h>

namespace
{
Held<ModelFile> figureOf(size_t boneCount)
{
    const auto file = std::make_shared<ModelFile>();
    // The parents form a binary tree: -1, 0, 0, 1, 1, 2 and so on. For bone 0, -1 / 2 is 0 in C++,
    // so the subtraction is needed to get -1. A parent always precedes its children.
    for (size_t i = 0; i < boneCount; ++i)
        file->bones.push_back({"bone" + std::to_string(i), (static_cast<int>(i) - 1) / 2 - (i == 0), {{0, 0.1f, 0}}});
    for (const char* name : {"Wait", "Run", "Attack"}) {
        // The flag is true for Wait and Run and false for Attack, the only name that begins with
        // A.
        Clip clip{name, 0.8f, *name != 'A', {{0.1f, "begin", ""}, {0.4f, "hit", ""}}, {}};
        // 25 places for each bone, so 750 with 30 bones. The angles count from 0 to 59 and start
        // again, so neighbouring places differ.
        for (size_t i = 0; i < 25 * boneCount; ++i)
            clip.places.push_back({{0, 0.1f, 0}, Quat::about({1, 0, 0}, static_cast<float>(i % 60))});
        file->clips.push_back(std::move(clip));
    }
    return file;
}

/// Animates 300 characters and computes their bone matrices, without drawing. Target: at most 1.5 ms per frame.
void figures(benchmark::State& state)
{
    const auto file = figureOf(30);
    const auto skin = std::make_shared<Skin>();
    // The skin lists the same names in the same order as the model, and `toBone` gets one entry
    // for each of them.
    for (const auto& bone : file->bones) skin->bones.push_back(bone.name);
    skin->toBone.resize(skin->bones.size());
    const auto controller = std::make_shared<AnimatorController>();
    controller->once = {{.when = "Action=126", .name = {}, .clip = "Attack", .speed = "AttackSpeed"}};
    controller->whileTrue = {{.when = "Run", .name = {}, .clip = "Run", .speed = {}},
                             {.when = {}, .name = {}, .clip = "Wait", .speed = {}}};

    // A fixed step makes each iteration advance the animations equally, however fast the machine
    // is. It is set back to 0 at the end.
    Time::setFrameStep(1.0 / 60);
    const auto root = GameObject::create("root");
    std::vector<Ref<Animator>> animators;
    size_t told = 0;
    for (int i = 0; i < 300; ++i) {
        // Inactive until the model, the controller and the listener are set, so that the
        // components don't become active half prepared.
        const auto figure = GameObject::createInactive("figure", root);
        figure->add<Skeleton>()->file = file;
        animators.push_back(figure->add<Animator>());
        animators.back()->setController(controller);
        animators.back()->onEvent.add([&](const ClipEvent&) { ++told; });
        figure->setActive(true);
    }
    size_t frame = 0;
    for (auto _ : state) {
        // Five of the 300 characters per frame: frame 1 takes 1, 61, 121, 181 and 241. This
        // spreads the changes evenly. `Run` alternates between 0 and 1 every 60 frames.
        for (size_t i = ++frame % 60; i < animators.size(); i += 60) { // each character once per second
            animators[i]->set("Run", static_cast<float>(frame / 60 % 2));
            animators[i]->set("Action", 126);
        }
        Frame::run();
        for (const auto& animator : animators)
            benchmark::DoNotOptimize(animator->object()->get<Skeleton>()->matrices(skin).data());
    }
    // Divided by the iterations, this gives the clip events per frame, which shows whether clips
    // really play.
    state.counters["events"] = benchmark::Counter(static_cast<double>(told), benchmark::Counter::kAvgIterations);
    root->destroy();
    Frame::run();
    Time::setFrameStep(0);
}
BENCHMARK(figures)->Unit(benchmark::kMillisecond);

/// Reads a large model file.
void readModelFile(benchmark::State& state)
{
    for (auto _ : state)
        if (!ModelFile::from(Assets::file, "Models/Human.glb")) throw std::runtime_error("the file is missing");
}
BENCHMARK(readModelFile)->Unit(benchmark::kMillisecond);
} // namespace
