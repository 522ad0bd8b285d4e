#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "tables/rows/ArenaRows.h"
#include "ui/IconSlot.h"

/// What the first ones get who have hurt the giant most.
class UIDungeonStateBoardReward : public Component
{
public:
    Ref<Label> labelRank;
    Ref<Table> tableItem;
    Template<IconSlot> iconItem;

    /// For ranks from the first to the last.
    void SetData(int32_t min, int32_t max, std::span<const _TABLE_RANK_RAID::RewardData> rewards);

    LAYOUT_FIELDS(labelRank, tableItem, iconItem)
};
LAYOUT_COMPILED_ONCE(UIDungeonStateBoardReward)
