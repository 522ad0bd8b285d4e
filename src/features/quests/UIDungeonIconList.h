#pragma once

#include "engine/ui/Table.h"
#include "features/quests/UIDungeonIcon.h"

#include <span>
#include <vector>

struct _REWARD_INFO;
struct _TABLE_ZONE;

/// The rewards of a dungeon, or who is in it.
class UIDungeonIconList : public Component
{
public:
    Ref<Table> uiTable;
    Template<UIDungeonIcon> uiDungeonIcon;
    Opt<Label> labelFirst; // beside what only the first victory of the day brings

    /// What the tables say of rewards, for the own character. Those that they do not know are left out.
    void SetItem(std::span<const _REWARD_INFO> icons);
    /// The same before one enters: those of the day's first victory stand there as long as it is still to come.
    void SetItem(std::span<const _REWARD_INFO> icons, const _TABLE_ZONE& dungeon);
    /// With `showFX` they light up.
    void SetItem(const std::vector<Held<_ITEM_DATA>>& itemData, bool showFX);
    /// Creatures by their ids. Those that the tables do not know are left out.
    void SetMonster(std::span<const int32_t> icons);

    LAYOUT_FIELDS(uiTable, uiDungeonIcon, labelFirst)

private:
    Ref<UIDungeonIcon> Add(size_t number) const;
};
LAYOUT_COMPILED_ONCE(UIDungeonIconList)
