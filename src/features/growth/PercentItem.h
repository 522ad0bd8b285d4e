#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"

/// Widget of a reward that the player gets at a certain percentage of a progress bar.
class PercentItem : public Component
{
public:
    Ref<IconSlot> iconSlot;
    Opt<Label> labelPercent;
    Opt<Sprite> spriteComplete; // the reward was claimed
    Opt<Button> buttonReward;   // the reward can be claimed
    Callback<void(int32_t index)> actionReward;
    int32_t nIndex = 0;
    int32_t nPercent = 0;

    void SetData(int32_t nIndex, int32_t nItemID, int32_t nCount, int32_t nPercent);
    void UpdatePercent(int32_t percent) { iconSlot->SetBlock(percent < nPercent, false); }
    void UpdateComplete(bool complete) { spriteComplete->object()->setActive(complete); }
    void UpdateReward(bool reward);
    void OnReward() { actionReward(nIndex); }

    LAYOUT_FIELDS(iconSlot, labelPercent, spriteComplete, buttonReward)
    LAYOUT_HANDLERS(On(buttonReward, OnReward))
};
