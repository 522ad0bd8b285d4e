#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Label.h"

/// What a player has done to the giant.
struct DungeonRank
{
    int32_t rank = 0;
    int32_t zoneid = 0, playerid = 0;
    int32_t savetype = 0; // 1: today, 2: this week
    UserText nickname;
    int32_t damage = 0;

    FIELDS(rank, zoneid, playerid, savetype, nickname, damage)
};

/// A player in the list of those who have hurt the giant.
class UIDungeonStateBoardRank : public Component
{
public:
    Ref<Label> labelRank, labelName, labelDamage;

    /// None: the player has not hurt him.
    void SetData(const DungeonRank* rank);

    LAYOUT_FIELDS(labelRank, labelName, labelDamage)
};
LAYOUT_COMPILED_ONCE(UIDungeonStateBoardRank)
