#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "tables/rows/ArenaRows.h"
#include "ui/IconSlot.h"

/// List item with the rewards for a range of ranks.
class UIDungeonStateBoardReward : public Component
{
public:
    Ref<Label> labelRank;
    Ref<Table> tableItem;
    Template<IconSlot> iconItem;

    /// Shows the rewards for the ranks `min` to `max`.
    void SetData(int32_t min, int32_t max, std::span<const _TABLE_RANK_RAID::RewardData> rewards);

    LAYOUT_FIELDS(labelRank, tableItem, iconItem)
};
LAYOUT_COMPILED_ONCE(UIDungeonStateBoardReward)
