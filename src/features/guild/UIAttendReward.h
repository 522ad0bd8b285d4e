#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/UIInternalBase.h"

struct _TABLE_GUILDREWARD;

class UIAttendRewardItem : public UIInternalBase
{
public:
    Ref<Label> labelCount;
    Ref<Label> labelReward01, labelReward02; // merit, and guild coins

    void SetData(const _TABLE_GUILDREWARD& row);

    LAYOUT_FIELDS(labelCount, labelReward01, labelReward02)
};

/// What everybody gets when so many sign in at the guild.
class UIAttendReward : public UIInternalBase
{
public:
    Ref<Table> uitable;
    Template<UIAttendRewardItem> rewradItem;

    void OnOpen() override;

    LAYOUT_FIELDS(uitable, rewradItem)
};
