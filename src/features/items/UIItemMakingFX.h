#pragma once

#include "engine/Layout.h"

class UIItemMaking;

/// The materials vanish one after the other, and what was made appears. It is on the object of the recipe panel.
class UIItemMakingFX : public Component
{
public:
    /// The action runs at the end, unless it is stopped before.
    void ShowFx(Action callback);
    void Stop();

protected:
    void created() override;
    void disabled() override { Stop(); }

private:
    Task Play(Action callback);
    Task SlotVanishingSound();
    void ShowSlots() const;

    Ref<UIItemMaking> uiItemMaking;
    Ref<GameObject> effect;
    TaskHandle playing, sounding;
};
