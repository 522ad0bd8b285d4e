#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/arena/UIArenaTeamResultItem.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Statistics of all fighters after a match of the team arena.
class InterArenaTeamResult : public NGUIBehaviour
{
public:
    std::array<Ref<Toggle>, 2> toggleDamage; // dealt, taken
    Ref<Table> uiTable;
    Template<UIArenaTeamResultItem> baseResultItem;

    void SetResult(const std::array<_ARENA_DATA, 6>& arenaData);
    void OnClickClose() { OnClose(false); }
    void ChangeDamage();

    LAYOUT_FIELDS(toggleDamage, uiTable, baseResultItem)
    LAYOUT_HANDLERS(On(toggleDamage, ChangeDamage, ChangeDamage), OnClickClose)
};
