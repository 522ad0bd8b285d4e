/*
 * Fills one line of the leaderboard. The board passes null to clear the player's own entry before
 * a reply arrives.
 */
#include "features/quests/UIDungeonStateBoardRank.h"

#include "engine/LayoutBuilder.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIDungeonStateBoardRank)

namespace
{
PART("UI/Parts/UIDungeonStateBoardRank.json", UIDungeonStateBoardRank)
}

void UIDungeonStateBoardRank::SetData(const DungeonRank* rank)
{
    // The entry is only read during the call, so a local variable will do.
    labelRank->setText(rank ? std::to_string(rank->rank) : "-");
    labelName->setText(rank ? rank->nickname.ToString() : "-");
    labelDamage->setText(rank ? UICommon::GetUnitNumber(rank->damage) : "-");
}
