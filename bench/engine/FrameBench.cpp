/*
 * Measures the basic cost of a frame: calling components that do nothing and checking tasks that
 * wait. The benchmark arguments set the number of each, so that both can be measured alone and
 * together.
 */
#include "engine/Frame.h"
#include "engine/GameObject.h"

#include <benchmark/benchmark.h>

namespace
{
class Idle : public Component
{
    void updated() override {}
    void afterUpdated() override {}
};

class Waiting : public Component
{
public:
    bool ready = false;
    Task frames()
    {
        while (true) co_await NextFrame();
    }
    // About 31 years, so this wait doesn't end during the benchmark.
    Task seconds() { co_await Seconds(1e9f); }
    Task condition()
    {
        co_await Until([this] { return ready; });
    }
};

/// Runs a frame with up to 2,000 idle components and 500 waiting tasks. Target: at most 0.5 ms.
void frame(benchmark::State& state)
{
    const auto root = GameObject::create("root");
    for (int i = 0; i < state.range(0); ++i) GameObject::create("idle", root)->add<Idle>();
    for (int i = 0; i < state.range(1); ++i) {
        const auto waiting = GameObject::create("waiting", root)->add<Waiting>();
        // The three kinds of waiting take turns: 500 tasks are 167, 167 and 166.
        waiting->startTask(i % 3 == 0 ? waiting->frames() : i % 3 == 1 ? waiting->seconds() : waiting->condition());
    }
    for (auto _ : state) Frame::run();
    root->destroy();
    Frame::run();
}
BENCHMARK(frame)->ArgNames({"components", "tasks"})->Args({2000, 0})->Args({0, 500})->Args({2000, 500});
} // namespace
