#pragma once

#include "engine/ui/Table.h"
#include "features/quests/UIDungeonIcon.h"

#include <span>
#include <vector>

struct _REWARD_INFO;
struct _TABLE_ZONE;

/// List of the rewards or monsters of a dungeon.
class UIDungeonIconList : public Component
{
public:
    Ref<Table> uiTable;
    Template<UIDungeonIcon> uiDungeonIcon;
    Opt<Label> labelFirst; // label of the rewards for the first victory of the day

    /// Shows dungeon rewards, with the items for the class of the own character. Leaves out rewards that are not in the reward
    /// table.
    void SetItem(std::span<const _REWARD_INFO> icons);
    /// Shows the rewards `icons`. Adds the rewards for the first victory of the day if the player can still earn them in
    /// `dungeon`.
    void SetItem(std::span<const _REWARD_INFO> icons, const _TABLE_ZONE& dungeon);
    /// Shows items. `showFX`: with a light effect.
    void SetItem(const std::vector<Held<_ITEM_DATA>>& itemData, bool showFX);
    /// Shows creatures by id. Leaves out unknown ones.
    void SetMonster(std::span<const int32_t> icons);

    LAYOUT_FIELDS(uiTable, uiDungeonIcon, labelFirst)

private:
    Ref<UIDungeonIcon> Add(size_t number) const;
};
LAYOUT_COMPILED_ONCE(UIDungeonIconList)
