#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "features/guild/UIGuildMenu.h"

struct _MUNPA_DUNGEON;

/// List item of a player's damage to the guild boss.
class UIGuildMenu10Item : public Component
{
public:
    Ref<Label> labelRank, labelName;
    Ref<ProgressBar> sliderContribution;

    /// Shows a player. `contribution`: share of the damage, from 0 to 1.
    void SetData(const UserText& name, float contribution);

    LAYOUT_FIELDS(labelRank, labelName, sliderContribution)
};

/// Dialog with the state of the guild boss fight and the damage of each player.
class UIGuildMenu10 : public UIGuildMenu
{
public:
    Ref<Label> labelStep; // boss level
    Ref<ProgressBar> sliderHP;
    Template<UIGuildMenu10Item> item;
    Ref<Table> uiTable;

    void SetData(const _MUNPA_DUNGEON& data, int64_t fTotalDamage, int32_t nLevel);

    LAYOUT_FIELDS(labelStep, sliderHP, item, uiTable)
};
