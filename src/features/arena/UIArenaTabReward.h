/*
 * Declares the reward panel of the single arena and the item class that both of its tables share.
 */
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "ui/UIInternalBase.h"

struct _TABLE_ARENA_REWARD;

class UIArenaTabRewardItem : public Component
{
public:
    Ref<Label> labelRanking;
    // Optional, as only rank rewards use it.
    Opt<Sprite> spriteRanking; // trophy for ranks 1 to 3
    Ref<Label> labelCount;
    Ref<Sprite> spriteIcon;

    void SetReward(const _TABLE_ARENA_REWARD& reward);

    LAYOUT_FIELDS(labelRanking, spriteRanking, labelCount, spriteIcon)
};

/// Daily rewards for ranks and grades of the single arena.
class UIArenaTabReward : public UIInternalBase
{
public:
    Ref<Table> uiTableHonor, uiTableRanking;
    // Separate templates let the two tables differ in layout while sharing `SetReward`.
    Template<UIArenaTabRewardItem> baseRewardItemHonor, baseRewardItemRanking;
    Ref<Label> labelMessage;

    LAYOUT_FIELDS(uiTableHonor, uiTableRanking, baseRewardItemHonor, baseRewardItemRanking, labelMessage)

protected:
    void enabled() override;
    // Fills both tables from the local reward table.
    void started() override;
};
