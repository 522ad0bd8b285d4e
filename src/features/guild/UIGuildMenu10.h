#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "features/guild/UIGuildMenu.h"

struct _MUNPA_DUNGEON;

/// One who has hurt the boss.
class UIGuildMenu10Item : public Component
{
public:
    Ref<Label> labelRank, labelName;
    Ref<ProgressBar> sliderContribution;

    /// With his share, from 0 to 1.
    void SetData(const UserText& name, float contribution);

    LAYOUT_FIELDS(labelRank, labelName, sliderContribution)
};

/// How the fight against the boss of the guild's dungeon stands, and who has done how much.
class UIGuildMenu10 : public UIGuildMenu
{
public:
    Ref<Label> labelStep; // the boss's level
    Ref<ProgressBar> sliderHP;
    Template<UIGuildMenu10Item> item;
    Ref<Table> uiTable;

    void SetData(const _MUNPA_DUNGEON& data, int64_t fTotalDamage, int32_t nLevel);

    LAYOUT_FIELDS(labelStep, sliderHP, item, uiTable)
};
