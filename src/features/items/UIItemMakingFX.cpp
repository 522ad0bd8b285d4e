/*
 * Animates a craft on the panel's own icon slots: Play hides them in turn, shows them again and
 * then runs the callback, while a second task plays the matching sounds. Stop cancels both tasks
 * and restores the slots without running the callback.
 */
#include "features/items/UIItemMakingFX.h"

#include "assets/AudioManager.h"
#include "features/items/UIItemMaking.h"
#include "ui/UIFx.h"

namespace
{
constexpr std::array audioClips{"s_direct_item_enchant_02", "s_ui_sliding_01", "s_direct_item_combine_01"};
const std::string makingFx = "FX_UI_InterItemMaking_01";

void play(size_t clip) { AudioManager::instance()->PlayOneShot("UI", audioClips[clip]); }
} // namespace

void UIItemMakingFX::created() { uiItemMaking = object()->get<UIItemMaking>(); }

void UIItemMakingFX::ShowFx(Action callback)
{
    Stop();
    playing = startTask(Play(std::move(callback)));
}

Task UIItemMakingFX::Play(Action callback)
{
    const auto& slots = uiItemMaking->iconSlots;
    play(0);
    play(2);
    UIFx::Inst()->SetFx(makingFx, object(), 0, false, 0, 23);
    // The clone is looked up by name one frame after it was requested.
    co_await NextFrame();
    effect = object()->find(makingFx + "(Clone)");
    if (effect) {
        const Vec3 place = effect->fromWorld(slots[0]->object()->worldPosition());
        UIFx::Inst()->SetFx("FX_UI_InterItemUp_success", effect, 0, false, place.x, place.y);
    }
    slots[0]->object()->setActive(false);

    co_await Seconds(1);
    // Starts 0.2 s before the first material vanishes and has the same 0.3 s step, so each sound
    // leads its slot.
    sounding = startTask(SlotVanishingSound());
    co_await Seconds(0.2f);
    for (size_t i = 1; i < slots.size(); ++i) {
        slots[i]->object()->setActive(false);
        co_await Seconds(0.3f);
    }
    play(0);
    slots[0]->object()->setActive(true);
    co_await Seconds(1.5f);
    // The slots are restored first, because the callback may lead to the next craft.
    ShowSlots();
    callback();
}

Task UIItemMakingFX::SlotVanishingSound()
{
    for (size_t i = 1; i < uiItemMaking->iconSlots.size(); ++i) {
        play(1);
        co_await Seconds(0.3f);
    }
}

void UIItemMakingFX::ShowSlots() const
{
    if (effect) effect->destroy();
    for (const auto& slot : uiItemMaking->iconSlots) slot->object()->setActive(true);
}

void UIItemMakingFX::Stop()
{
    playing.stop();
    sounding.stop();
    ShowSlots();
}
