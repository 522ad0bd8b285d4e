#pragma once

#include "engine/ui/Table.h"
#include "features/quests/UIDungeonIcon.h"

#include <span>
#include <vector>

struct _REWARD_INFO;

/// The rewards of a dungeon, or who is in it.
class UIDungeonIconList : public Component
{
public:
    Ref<Table> uiTable;
    Template<UIDungeonIcon> uiDungeonIcon;

    /// What the tables say of rewards, for the own character. Those that they do not know are left out.
    void SetItem(std::span<const _REWARD_INFO> icons);
    /// With `showFX` they light up.
    void SetItem(const std::vector<Held<_ITEM_DATA>>& itemData, bool showFX);
    /// Creatures by their ids. Those that the tables do not know are left out.
    void SetMonster(std::span<const int32_t> icons);

    LAYOUT_FIELDS(uiTable, uiDungeonIcon)

private:
    Ref<UIDungeonIcon> Add(size_t number) const;
};
LAYOUT_COMPILED_ONCE(UIDungeonIconList)
