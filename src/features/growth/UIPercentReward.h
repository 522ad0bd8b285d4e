#pragma once

#include "engine/ui/ProgressBar.h"
#include "features/growth/PercentItem.h"
#include "ui/UIInternalBase.h"

struct _TABLE_MonsterBook_Reward;

/// A bar that fills, with rewards on the way.
class UIPercentReward : public UIInternalBase
{
public:
    Ref<ProgressBar> uiSlider;
    Ref<Widget> widgetGroup; // as wide as the bar; the rewards stand on it
    Template<PercentItem> basePercentItem;
    std::vector<Ref<PercentItem>> listPercentItem;
    Callback<void(int32_t index)> actionReward; // the player wants this one

    void SetData(const _TABLE_MonsterBook_Reward& tbl);
    /// `fPercent` from 0 to 1. The action shows what has become of each reward.
    void UpdatePercent(float fPercent, const std::function<void(int32_t index, PercentItem&)>& actionUpdateItem);
    Ref<PercentItem> GetPercentItem(int32_t index) const;

    /// Without its fraction.
    static int32_t WholePercent(float fPercent);

    LAYOUT_FIELDS(uiSlider, widgetGroup, basePercentItem)
};
