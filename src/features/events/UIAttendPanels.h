#pragma once

#include "engine/ui/Table.h"
#include "features/events/UIAttendItem.h"

struct _ATTEND_DATA;

/// Base class of the panels with rewards for logins or play time. Updates the rewards each time the panel opens.
class UIAttendPanel : public UIInternalBase
{
public:
    void Opening() override;
    virtual void SetState() = 0;
    void SetStateComplete(int32_t id);

protected:
    virtual void SetData() = 0;
    void Clear(const Ref<Table>& table);
    void Add(const Ref<UIAttendItem>& item, const _TABLE_ATTEND& row, int32_t index);
    /// Updates the states of all rewards. Rewards before `present` are claimed, later rewards are not available yet.
    void SetState(const _ATTEND_DATA& present);

    std::vector<Ref<UIAttendItem>> items;
};

/// Rewards for today's play time.
class UIAttendDaily : public UIAttendPanel
{
public:
    void SetState() override;

    Template<UIAttendItem> uiAttendItem;
    Ref<Label> labelElapse;
    Ref<Table> uiTable;

    LAYOUT_FIELDS(uiAttendItem, labelElapse, uiTable)

protected:
    void SetData() override;
    void updated() override;
};
LAYOUT_COMPILED_ONCE(UIAttendDaily)

/// Rewards for each day of a week, or of another short period.
class UIAttendWeekly : public UIAttendPanel
{
public:
    void SetState() override;

    Template<UIAttendItem> uiAttendItem;
    Ref<UIAttendItem> uiAttendItemLast; // last day, if there are fewer than eight
    Opt<Label> labelPeriod;
    Ref<Table> uiTable, uiTable_3, uiTable_8; // for different numbers of days

    LAYOUT_FIELDS(uiAttendItem, uiAttendItemLast, labelPeriod, uiTable, uiTable_3, uiTable_8)

protected:
    void SetData() override;
};
LAYOUT_COMPILED_ONCE(UIAttendWeekly)

/// Rewards for each day of four weeks.
class UIAttendMonthly : public UIAttendPanel
{
public:
    void SetState() override;

    Template<UIAttendItem> uiAttendItem, uiAttendItemLong; // second: last day of each week
    Ref<Table> uiTable;

    LAYOUT_FIELDS(uiAttendItem, uiAttendItemLong, uiTable)

protected:
    void SetData() override;
};
LAYOUT_COMPILED_ONCE(UIAttendMonthly)
