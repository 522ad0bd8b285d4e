#pragma once

#include "features/items/BattleSetItem.h"

/// Chooses one of the three presets, as a part of other panels.
class BattleSetTab : public Component
{
public:
    std::array<Ref<BattleSetItem>, 3> battleSetItems;
    Callback<void(int32_t)> onSetPreset; // another one is the present one now
    /// Tells it, if the preset has changed.
    void UpdateDeckData();

    LAYOUT_FIELDS(battleSetItems)

protected:
    void created() override;
    void enabled() override;

private:
    void OnSetPreset(int32_t index);

    int32_t curDeckData = 0; // the present one when it was drawn
};
