#pragma once

#include "engine/ui/ProgressBar.h"
#include "features/growth/PercentItem.h"
#include "ui/UIInternalBase.h"

struct _TABLE_MonsterBook_Reward;

/// Progress bar with rewards at certain percentages.
class UIPercentReward : public UIInternalBase
{
public:
    Ref<ProgressBar> uiSlider;
    Ref<Widget> widgetGroup; // parent of the rewards, as wide as the bar
    Template<PercentItem> basePercentItem;
    std::vector<Ref<PercentItem>> listPercentItem;
    Callback<void(int32_t index)> actionReward; // when the player claims a reward

    void SetData(const _TABLE_MonsterBook_Reward& tbl);
    /// Sets the progress, `fPercent` from 0 to 1. `actionUpdateItem` updates the state of each reward.
    void UpdatePercent(float fPercent, const std::function<void(int32_t index, PercentItem&)>& actionUpdateItem);
    Ref<PercentItem> GetPercentItem(int32_t index) const;

    /// Converts the fraction `fPercent` (0 to 1) to a percentage, rounded down.
    static int32_t WholePercent(float fPercent);

    LAYOUT_FIELDS(uiSlider, widgetGroup, basePercentItem)
};
