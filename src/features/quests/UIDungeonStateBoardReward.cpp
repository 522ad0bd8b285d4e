/*
 * Fills one list item with a range of ranks and an icon for each reward.
 */
#include "features/quests/UIDungeonStateBoardReward.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "tables/TableHelper.h"

LAYOUT_COMPILED_HERE(UIDungeonStateBoardReward)

namespace
{
PART("UI/Parts/UIDungeonStateBoardReward.json", UIDungeonStateBoardReward)
}

void UIDungeonStateBoardReward::SetData(int32_t min, int32_t max, std::span<const _TABLE_RANK_RAID::RewardData> rewards)
{
    constexpr uint32_t oneRank = 1009, ranks = 1010;
    // Ranks 1 to 1 use the text for a single rank, 2 to 10 the one for a range.
    labelRank->setText(StringMng::Format(TableHelper::GetString(min == max ? oneRank : ranks), min, max));
    // An id of 0 marks an empty slot. Icons are added to the existing ones.
    for (const auto& reward : rewards)
        if (reward.id != 0) iconItem.copy(tableItem->object())->SetItemIcon(reward.GetRewardItem(), reward.count);
    tableItem->repositionLater();
}
