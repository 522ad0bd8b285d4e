/*
 * Measures the frame time of the field interface in a village, with windows and names either shown
 * or hidden. Both cases create the same objects and move them in the same way, so the difference
 * between the results is the cost of showing them. Loading and the switch of visibility happen
 * before the measured loop.
 */
#include "../world/InVillage.h"
#include "hud/InterMainQuickSlot.h"
#include "ui/NGUIManager.h"
#include "world/EntityMyself.h"
#include "world/overhead/UICanvas.h"

#include <benchmark/benchmark.h>

namespace
{
/// 300 moving objects with names above them, like characters around the player.
class Runners
{
    static constexpr int count = 300;
    const Vec3 centre_;
    std::vector<Ref<GameObject>> runners_;
    std::vector<Ref<UIEntityText>> names_;

public:
    explicit Runners(Vec3 centre) : centre_(centre)
    {
        for (int i = 0; i < count; ++i) {
            const auto& runner = runners_.emplace_back(GameObject::create("runner"));
            const auto& name = names_.emplace_back(UIEntityText::make(UICanvas::Get()->baseCanvasPlayer, runner));
            name->entityInfo->textName->setText("Runner " + std::to_string(i));
            name->entityInfo->CloseUp();
        }
    }
    ~Runners()
    {
        for (const auto& runner : runners_) runner->destroy();
    }
    void run(int frame)
    {
        for (int i = 0; i < count; ++i) {
            // Each runner circles the centre by 0.01 radians per frame, at a distance from 1 to
            // 12.5. Runner 25 in frame 10 is at 1.85 radians and a distance of 1.5.
            const float angle = static_cast<float>(i * 7 + frame) * 0.01f,
                        distance = 1 + static_cast<float>(i % 24) / 2;
            runners_[static_cast<size_t>(i)]->setPosition(
                centre_ + Vec3(std::sin(angle) * distance, 0, std::cos(angle) * distance));
        }
    }
    void show(bool shows)
    {
        for (const auto& name : names_) name->Show(shows);
    }
};

/// The game's windows with five running cooldowns and 300 moving names. Target: at most 1 ms more than without windows and
/// names. Nothing is drawn.
void fieldScreen(benchmark::State& state)
{
    InVillage here("FieldScreenBench");
    const bool shows = state.range(0);
    const auto windows = NGUIManager::instance();
    // Declared after the village, so the runners are destroyed while it still exists.
    Runners runners(here.entities->_MyChar->entityGO->worldPosition());
    const auto slots = windows->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, true);
    slots->SetActiveSkillSlot(true);
    // Each cooldown has a name of its own, from "bench0" to "bench4".
    for (int i = 0; i < 5; ++i)
        slots->skillItem[static_cast<size_t>(i)]->cooltime->SetCoolTime("bench" + std::to_string(i), 1'000'000,
                                                                        1'000'000);
    for (int i = 0; i < 120; ++i) Frame::run(); // until everything has loaded
    // Comes after loading, so that both cases load the same things. The ten frames that follow
    // keep the work of switching out of the measurement.
    windows->ShowInGameUI(shows);
    runners.show(shows);
    for (int i = 0; i < 10; ++i) Frame::run();

    int frame = 0;
    for (auto _ : state) {
        // The positions change in both cases, so moving the objects doesn't count towards the
        // difference.
        runners.run(++frame);
        Frame::run();
    }
}
BENCHMARK(fieldScreen)->ArgName("shows")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
} // namespace
