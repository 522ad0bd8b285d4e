#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"

/// Leaderboard entry: a player's damage to the giant in the giant's grave.
struct DungeonRank
{
    int32_t rank = 0;
    int32_t zoneid = 0, playerid = 0;
    int32_t savetype = 0; // 1: today, 2: this week
    UserText nickname;
    int32_t damage = 0;

    FIELDS(rank, zoneid, playerid, savetype, nickname, damage)
};

/// List item with a player's rank, name and damage in the leaderboard of the giant's grave.
class UIDungeonStateBoardRank : public Component
{
public:
    Ref<Label> labelRank, labelName, labelDamage;

    /// Shows a leaderboard entry, or dashes if `rank` is null.
    void SetData(const DungeonRank* rank);

    LAYOUT_FIELDS(labelRank, labelName, labelDamage)
};
LAYOUT_COMPILED_ONCE(UIDungeonStateBoardRank)
