/*
 * Measures setting the text of labels in several scripts and with markup, and whole frames with
 * many labels. All benchmarks put their labels on one shared panel and destroy them at the end,
 * followed by a frame, so that later runs don't start with leftover labels.
 */
#include "engine/Frame.h"
#include "engine/Time.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

#include <benchmark/benchmark.h>

namespace
{
const Ref<Panel>& panel()
{
    // Built at the first call and then shared, as the library may call a benchmark function
    // repeatedly. The first call also fixes the frame step.
    static const Ref<Panel> panel = [] {
        Time::setFrameStep(1.0 / 60);
        const auto root = GameObject::create("root")->add<UIRoot>();
        return GameObject::create("panel", root->object())->add<Panel>();
    }();
    return panel;
}

/// Sets a text that differs from the previous one, like a changing number, and reads the label's width.
void setText(benchmark::State& state, const std::string& text)
{
    const auto label = GameObject::create("label", panel()->object())->add<Label>();
    int n = 0;
    for (auto _ : state) {
        // The numbers run from 1 to 999, then 0, and start again, so a text returns after 1,000
        // iterations but never directly follows itself.
        label->setText(text + std::to_string(++n % 1000));
        benchmark::DoNotOptimize(label->width());
    }
    label->object()->destroy();
    Frame::run();
}
BENCHMARK_CAPTURE(setText, English, "Jade sword +");
BENCHMARK_CAPTURE(setText, Korean, "장비 강화 +");
BENCHMARK_CAPTURE(setText, Thai, "ดาบหยกเขียว +");
BENCHMARK_CAPTURE(setText, Marks, "[ffb249]Region[-] [b]Jade[/b] [url=ItemID.12][u]ring[/u][/url] ");

void setSameText(benchmark::State& state)
{
    const auto label = GameObject::create("label", panel()->object())->add<Label>();
    for (auto _ : state) {
        // Only the first iteration changes the text. The others show the cost of setting an equal
        // one.
        label->setText("Jade sword +12");
        benchmark::DoNotOptimize(label->width());
    }
    label->object()->destroy();
    Frame::run();
}
BENCHMARK(setSameText);

/// A frame with 300 labels, of which all or none change their text.
void frameWith300Labels(benchmark::State& state)
{
    std::vector<Ref<Label>> labels;
    for (int i = 0; i < 300; ++i) {
        labels.push_back(GameObject::create("label", panel()->object())->add<Label>());
        labels.back()->setEffect(Label::Effect::Outline);
        labels.back()->setText("Jade sword");
    }
    int n = 0;
    for (auto _ : state) {
        ++n;
        // Each label gets a text of its own, such as "Level 7 of 12", so no two labels share one
        // within a frame.
        if (state.range(0))
            for (size_t i = 0; i < labels.size(); ++i)
                labels[i]->setText("Level " + std::to_string(n % 1000) + " of " + std::to_string(i));
        Frame::run();
    }
    for (const auto& label : labels) label->object()->destroy();
    Frame::run();
}
BENCHMARK(frameWith300Labels)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
} // namespace
