#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/growth/TitleItem.h"
#include "ui/UIInternalBase.h"

/// The list of all titles, one grade at a time.
class UITitleMain : public UIInternalBase
{
public:
    int32_t type = 1; // the grade that it shows, from 1 to 6

    /// Makes a row for each title.
    void SetData();
    /// What the player has of them.
    void UpdateData();
    /// Shows those that the tab and the toggles want, from the first one on.
    void UpdateFilter();
    int Sort(const Ref<GameObject>& a, const Ref<GameObject>& b);

    // ---- For toggles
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
    std::array<Opt<Label>, 6> labelCount; // how many the player has of each grade
    Ref<Toggle> toggleSort;               // those that he has come first
    Ref<Toggle> toggleExcept;             // without those that nobody can earn any more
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
    std::vector<Ref<TitleItem>> Rows() const; // hidden ones, too
};
