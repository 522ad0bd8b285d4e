#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/UIInternalBase.h"

struct _TABLE_GUILDREWARD;

class UIAttendRewardItem : public UIInternalBase
{
public:
    Ref<Label> labelCount;
    Ref<Label> labelReward01, labelReward02; // merit, guild coins

    void SetData(const _TABLE_GUILDREWARD& row);

    LAYOUT_FIELDS(labelCount, labelReward01, labelReward02)
};

/// Attendance tab that lists the rewards by number of attendees.
class UIAttendReward : public UIInternalBase
{
public:
    Ref<Table> uitable;
    Template<UIAttendRewardItem> rewradItem;

    void OnOpen() override;

    LAYOUT_FIELDS(uitable, rewradItem)
};
