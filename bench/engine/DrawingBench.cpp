/*
 * Measures whole frames, including drawing, with a grid of widgets on an offscreen window. The
 * grid is built once, and each iteration asks for a redraw and runs a frame. Comparing the two
 * arguments shows what changed widgets cost.
 */
#include "engine/Frame.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIRoot.h"

#include <benchmark/benchmark.h>

namespace
{
/// Draws a full screen with 3,000 boxes and 300 labels. With the argument `changing`, all of them change in each frame.
void fullScreen(benchmark::State& state)
{
    if (!Window::openOffscreen()) throw std::runtime_error("OpenGL is missing");
    const auto panel = GameObject::create("root")->add<UIRoot>()->object()->add<Panel>();
    std::vector<Ref<Widget>> widgets;
    for (int i = 0; i < 3300; ++i) {
        const auto object = GameObject::create("widget", panel->object());
        // 60 columns, 21 apart, and 55 rows, 12 apart: x goes from -620 to 619 and y from -340 to
        // 308.
        object->setPosition({static_cast<float>(i % 60 * 21 - 620), static_cast<float>(i / 60 * 12 - 340), 0});
        if (i % 11 == 0) {
            const auto label = object->add<Label>();
            label->setText("Jade sword");
            widgets.push_back(label);
        } else {
            const auto sprite = object->add<Sprite>();
            sprite->setSize(20, 10);
            widgets.push_back(sprite);
        }
    }
    int n = 0;
    for (auto _ : state) {
        ++n;
        // The width alternates between 20 and 21, so each call sets a size that differs from the
        // previous frame's.
        if (state.range(0))
            for (const auto& widget : widgets) widget->setSize(20 + n % 2, 10);
        Renderer::redraw();
        Frame::run();
    }
    panel->object()->destroy();
    Frame::run();
}
BENCHMARK(fullScreen)->ArgName("changing")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseRealTime();
} // namespace
