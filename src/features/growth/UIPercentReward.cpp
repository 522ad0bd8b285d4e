/*
 * Places reward items along a progress bar and updates them as the progress changes. SetData has
 * to run first, because it builds the list that UpdatePercent walks and GetPercentItem searches.
 */
#include "features/growth/UIPercentReward.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/GrowthRows.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIPercentReward)
}

void UIPercentReward::SetData(const _TABLE_MonsterBook_Reward& tbl)
{
    UICommon::DestroyAllChild(widgetGroup->object());
    listPercentItem.clear();
    const auto width = static_cast<float>(widgetGroup->width());
    for (int32_t i = 0; i < std::ssize(tbl.reward); ++i) {
        const auto& reward = tbl.reward[i];
        // Empty entries are skipped but still counted by `i`, so an item's index is its position
        // in the table row, not in listPercentItem.
        if (reward.id == 0) continue;
        const auto item = basePercentItem.copy(widgetGroup->object());
        item->SetData(i, reward.id, reward.value, reward.percent);
        item->actionReward = actionReward;
        // On a group 400 wide, a reward at 25 percent is placed at x = 100. One above 100 percent
        // stays at x = 400.
        const float x = std::clamp(width * static_cast<float>(reward.percent) / 100, 0.0f, width);
        item->object()->setPosition({x, 0, item->object()->position().z});
        listPercentItem.push_back(item);
    }
}

void UIPercentReward::UpdatePercent(float fPercent, const std::function<void(int32_t, PercentItem&)>& actionUpdateItem)
{
    uiSlider->setValue(fPercent);
    for (const auto& item : listPercentItem) {
        item->UpdatePercent(WholePercent(fPercent));
        actionUpdateItem(item->nIndex, *item);
    }
}

Ref<PercentItem> UIPercentReward::GetPercentItem(int32_t index) const
{
    const auto found = std::ranges::find(listPercentItem, index, &PercentItem::nIndex);
    return found == listPercentItem.end() ? nullptr : *found;
}

int32_t UIPercentReward::WholePercent(float fPercent)
{
    // The tolerance is too small to round up a real fraction: 0.5299 gives 52.991 and so 52.
    constexpr float slip = 0.001f; // tolerance: 0.53f * 100 is less than 53
    return static_cast<int32_t>(fPercent * 100 + slip);
}
