// Time to create the objects of a layout.

#include "assets/ResourceManager.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Layout.h"
#include "engine/Theme.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

#include <benchmark/benchmark.h>
#include <fstream>

namespace
{
constexpr int rows = 250, objectsPerRow = 4;

/// Returns the layout of a window with `rows` rows, each with a box, a text and an empty object.
std::string window()
{
    Json children = Json::object();
    for (int i = 0; i < rows; ++i)
        children.set("row" + std::to_string(i), Json::parse(R"({"position": [0, 20], "children": {
            "box": {"type": "Sprite", "width": 300, "height": 40},
            "name": {"type": "Label", "text": "Jade ring", "position": [-80, 0]},
            "place": {"position": [120, 0], "scale": 0.5}}})"));
    return Json::object({{"children", children}}).text();
}

/// Loads a layout and creates its objects. `fresh`: reads the file each time.
void loadLayout(benchmark::State& state, bool fresh)
{
    const auto folder = std::filesystem::temp_directory_path() / "layout-bench";
    create_directories(folder);
    std::ofstream(folder / "Window.json") << window();
    Theme::sizes(); // read from the real content first
    const auto content = App::contentPath();
    App::setContentPath(folder);
    const auto interface = GameObject::create("interface");
    interface->add<UIRoot>();
    interface->add<Panel>();
    const auto resources = ResourceManager::instance();
    Held<ObjectTemplate> loaded;
    for (auto _ : state) {
        if (fresh) loaded = nullptr;
        loaded = resources->Load<ObjectTemplate>("Window.prefab");
        const auto object = loaded->make(interface);
        state.PauseTiming();
        object->destroy();
        Frame::run();
        state.ResumeTiming();
    }
    state.counters["per object"] = benchmark::Counter(
        rows * objectsPerRow, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
    interface->destroy();
    App::setContentPath(content);
    remove_all(folder);
}
} // namespace

BENCHMARK_CAPTURE(loadLayout, again, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(loadLayout, from_its_file, true)->Unit(benchmark::kMicrosecond);
