#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Input.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/NGUIManager.h"

#include <benchmark/benchmark.h>

namespace
{
/// Window with a typical number of fields, handlers and rows.
class BenchWindow : public NGUIBehaviour
{
public:
    struct Row : Component
    {
        Ref<Sprite> spriteIcon;
        Ref<Label> labelName, labelCount;
        Ref<Button> btnTake;
        LAYOUT_FIELDS(spriteIcon, labelName, labelCount, btnTake)
    };
    std::array<Ref<Label>, 16> labels;
    std::array<Ref<Sprite>, 8> sprites;
    std::array<Ref<Toggle>, 4> toggles;
    std::array<Ref<Button>, 6> buttons;
    Ref<Input> input;
    Ref<Table> table;
    Template<Row> baseRow;

    void OnOpen() override
    {
        NGUIBehaviour::OnOpen();
        for (int i = 0; i < 20; ++i) baseRow.copy(table->object())->labelName->setText("Row " + std::to_string(i));
    }
    void OnPress() {}

    LAYOUT_FIELDS(labels, sprites, toggles, buttons, input, table, baseRow)
    LAYOUT_HANDLERS(On(buttons, OnPress, OnPress, OnPress, OnPress, OnPress, OnPress))
};
TEMPLATE("Bench/Window.prefab", BenchWindow)

/// Benchmark fixture that opens a BenchWindow in place of each main window of the game field.
struct Field
{
    Ref<NGUIManager> windows;

    Field()
    {
        bool done = false;
        NGUIManager::LoadManager([&] { done = true; });
        Time::setFrameStep(0.1);
        while (!done) Frame::run();
        windows = NGUIManager::instance();
        for (auto& data : windows->dicNGUI) data.fileName = "Bench/Window.prefab";
        windows->LoadGameUI();
        for (int i = 0; i < 20; ++i) Frame::run();
        windows->ShowInGameUI(true);
        Frame::run();
    }
    ~Field()
    {
        windows->object()->destroy();
        Frame::run();
        Time::setFrameStep(0);
    }
};

/// Opens a window. Target: less than a frame of 16 ms.
void openAWindow(benchmark::State& state)
{
    const Field field;
    const auto windows = field.windows;
    for (auto _ : state) {
        windows->GetUI(NGType::Mail, true)->OnOpen();
        Frame::run();
        state.PauseTiming();
        windows->GetUI(NGType::Mail, false)->OnClose(false);
        windows->GetUI(NGType::Mail, false)->EnableNGUIDestroy(1);
        windows->RemoveNGUI();
        Frame::run();
        state.ResumeTiming();
    }
}
BENCHMARK(openAWindow)->Unit(benchmark::kMillisecond);

/// Changes texts in an open window. Target: less than 1 ms.
void newTexts(benchmark::State& state)
{
    const Field field;
    const auto window = field.windows->GetUI<BenchWindow>(NGType::Mail, true);
    window->OnOpen();
    int number = 0;
    for (auto _ : state) {
        for (const auto& label : window->labels) label->setText(std::to_string(++number));
        Frame::run();
    }
    window->OnClose(false);
}
BENCHMARK(newTexts)->Unit(benchmark::kMicrosecond);

/// Runs a frame while the windows of the game field are open and unchanged. Target: less than 1 ms.
void frameOfTheField(benchmark::State& state)
{
    const Field field;
    for (auto _ : state) Frame::run();
}
BENCHMARK(frameOfTheField)->Unit(benchmark::kMicrosecond);
} // namespace
