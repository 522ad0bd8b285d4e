#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/growth/TitleItem.h"
#include "ui/UIInternalBase.h"

/// List of titles, filtered by grade.
class UITitleMain : public UIInternalBase
{
public:
    int32_t type = 1; // displayed grade, 1 to 6

    /// Creates the list items.
    void SetData();
    /// Updates the list and the worn title from the player's record.
    void UpdateData();
    /// Shows the titles of the selected grade, except those that have expired or that the filter hides, and scrolls to the top.
    void UpdateFilter();
    int Sort(const Ref<GameObject>& a, const Ref<GameObject>& b);

    // ---- Widget handlers
    void OnClickTab(int32_t type);
    void OnClickLegend() { OnTurnedOn(1); }
    void OnClickHere() { OnTurnedOn(2); }
    void OnClickRare() { OnTurnedOn(3); }
    void OnClickHigh() { OnTurnedOn(4); }
    void OnClickNormal() { OnTurnedOn(5); }
    void OnClickEvent() { OnTurnedOn(6); }
    void OnClickExcept();
    void OnClickSort();

    std::array<Ref<Toggle>, 6> toggleGrade;
    std::array<Opt<Label>, 6> labelCount; // owned titles of each grade
    Ref<Toggle> toggleSort;               // shows owned titles first
    Ref<Toggle> toggleExcept;             // hides titles that can no longer be earned
    Ref<Table> uiTable;
    Template<TitleItem> baseTitleItem;

    LAYOUT_FIELDS(toggleGrade, labelCount, toggleSort, toggleExcept, uiTable, baseTitleItem)
    LAYOUT_HANDLERS(On(toggleGrade, OnClickLegend, OnClickHere, OnClickRare, OnClickHigh, OnClickNormal, OnClickEvent),
                    On(toggleSort, OnClickSort), On(toggleExcept, OnClickExcept))

protected:
    void created() override;
    void Opening() override;

private:
    void OnTurnedOn(int32_t type);
    std::vector<Ref<TitleItem>> Rows() const; // including hidden ones
};
