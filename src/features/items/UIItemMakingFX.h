#pragma once

#include "engine/Layout.h"

class UIItemMaking;

/// Crafting animation: the materials vanish one by one, then the icon of the item to craft appears. Component of the recipe
/// panel's object.
class UIItemMakingFX : public Component
{
public:
    /// Plays the animation. `callback` runs at the end, unless the animation is stopped.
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
