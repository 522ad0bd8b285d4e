#pragma once

#include "engine/ui/Table.h"
#include "features/events/UIAttendItem.h"

struct _ATTEND_DATA;

/// Base of the panels with gifts for being there. Each time that one shows, it shows what is due by then.
class UIAttendPanel : public UIInternalBase
{
public:
    void Opening() override;
    virtual void SetState() = 0;
    void SetStateComplete(int32_t id);

protected:
    /// Makes the gifts anew.
    virtual void SetData() = 0;
    void Clear(const Ref<Table>& table);
    void Add(const Ref<UIAttendItem>& item, const _TABLE_ATTEND& row, int32_t index);
    /// Those before the one that the player has come to are taken, and those after it are still to come.
    void SetState(const _ATTEND_DATA& present);

    std::vector<Ref<UIAttendItem>> items;
};

/// For the time that the player has played today.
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

/// For each day of a week, or of another short time.
class UIAttendWeekly : public UIAttendPanel
{
public:
    void SetState() override;

    Template<UIAttendItem> uiAttendItem;
    Ref<UIAttendItem> uiAttendItemLast; // of the last day, unless there are many
    Opt<Label> labelPeriod;
    Ref<Table> uiTable, uiTable_3, uiTable_8; // for so many days

    LAYOUT_FIELDS(uiAttendItem, uiAttendItemLast, labelPeriod, uiTable, uiTable_3, uiTable_8)

protected:
    void SetData() override;
};
LAYOUT_COMPILED_ONCE(UIAttendWeekly)

/// For each day of four weeks.
class UIAttendMonthly : public UIAttendPanel
{
public:
    void SetState() override;

    Template<UIAttendItem> uiAttendItem, uiAttendItemLong; // the other one for the last day of each week
    Ref<Table> uiTable;

    LAYOUT_FIELDS(uiAttendItem, uiAttendItemLong, uiTable)

protected:
    void SetData() override;
};
LAYOUT_COMPILED_ONCE(UIAttendMonthly)
