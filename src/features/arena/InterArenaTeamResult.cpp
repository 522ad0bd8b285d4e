/*
 * Builds the table of fighters after a team match. Each row also carries the damage totals of the
 * fighter's team, so a first pass adds up both teams before a second one creates the rows. The
 * toggles then switch the rows between damage dealt and taken.
 */
#include "features/arena/InterArenaTeamResult.h"

#include "engine/LayoutBuilder.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterArenaTeamResult.prefab", InterArenaTeamResult)
}

void InterArenaTeamResult::SetResult(const std::array<_ARENA_DATA, 6>& arenaData)
{
    const auto arena = ArenaManager::instance();
    struct Damage
    {
        int32_t given = 0, taken = 0;
    };
    std::array<Damage, 2> teams; // opponents, own team
    const auto teamOf = [&](const _ARENA_DATA& fighter) -> Damage& {
        // The bool serves as the index: false is 0, the opponents, and true is 1, the player's own
        // team.
        return teams[arena->IsMyArenaParty(fighter.nPlayerID)];
    };
    for (const _ARENA_DATA& fighter : arenaData) {
        teamOf(fighter).given += fighter.nGiveDamage;
        teamOf(fighter).taken += fighter.nGetDamage;
    }
    // Remove the rows of an earlier result, or the new ones would be added to them.
    UICommon::DestroyActiveChild(uiTable->object());
    // An entry with id 0 gets no row.
    for (const _ARENA_DATA& fighter : arenaData)
        if (fighter.nPlayerID != 0)
            baseResultItem.copy(uiTable->object())
                ->SetData(fighter, teamOf(fighter).given, teamOf(fighter).taken,
                          arena->GetTeamColor(fighter.nPlayerID));
    uiTable->reposition();
    // The new rows must take on the toggle's current choice.
    ChangeDamage();
}

void InterArenaTeamResult::ChangeDamage()
{
    for (const auto& row : uiTable->object()->children())
        if (const auto item = row->get<UIArenaTeamResultItem>(); item && row->isOn())
            item->ChangeDamage(!toggleDamage[1]->value());
}
