#pragma once

#include "features/items/BattleSetItem.h"

/// Selector for the three equipment presets, embedded in other panels.
class BattleSetTab : public Component
{
public:
    std::array<Ref<BattleSetItem>, 3> battleSetItems;
    Callback<void(int32_t)> onSetPreset; // called after the active preset has changed
    /// Shows the presets. Calls onSetPreset if the active preset has changed since the last call.
    void UpdateDeckData();

    LAYOUT_FIELDS(battleSetItems)

protected:
    void created() override;
    void enabled() override;

private:
    void OnSetPreset(int32_t index);

    int32_t curDeckData = 0; // active preset at the last update
};
