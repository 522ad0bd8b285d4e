#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"

struct _BOSS_DAMAGE_DATA;
struct _DAMAGE_METER;

/// List item of the damage meter: the share of one player.
class QuickDamageItem : public Component
{
public:
    Ref<Label> labelNum; // rank
    Ref<Label> labelName, labelPercent;
    Ref<ProgressBar> slider;
    float fContribution = 0;

    void SetData(const _DAMAGE_METER& meter, int64_t totalDamage);
    void UpdateData(const _DAMAGE_METER& meter, int64_t totalDamage);
    /// Shows an entry of a boss's damage ranking: the player's name, rank and share.
    void SetFieldData(const _BOSS_DAMAGE_DATA& meter);
    void UpdateFieldData(const _BOSS_DAMAGE_DATA& meter);
    void SetRankNum(int32_t n) { labelNum->setText(std::to_string(n)); }

    LAYOUT_FIELDS(labelNum, labelName, labelPercent, slider)
};
