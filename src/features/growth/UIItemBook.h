#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

class BookItem;

/// Sets of equipment, one grade at a time.
class UIItemBook : public UIInternalBase
{
public:
    static constexpr size_t TABSIZE = 7;
    static constexpr int32_t highestGrade = 7;

    std::vector<Ref<BookItem>> _itemBookList; // of all grades
    int32_t nTab = 0;                         // the highest grade stands first

    /// Shows the sets of the present tab, and how much of them the player has.
    void UpdateData();

    // ---- For toggles
    void OnTabUR() { OnTurnedOn(0); }
    void OnTabSR() { OnTurnedOn(1); }
    void OnTabS() { OnTurnedOn(2); }
    void OnTabA() { OnTurnedOn(3); }
    void OnTabB() { OnTurnedOn(4); }
    void OnTabC() { OnTurnedOn(5); }
    void OnTabD() { OnTurnedOn(6); }

    std::array<Ref<Toggle>, TABSIZE> toggleTab;
    std::array<Opt<GameObject>, TABSIZE> _new; // on them: there is a reward to take
    Ref<Table> uiTabTable;                     // where they stand
    Ref<Label> labelAmount;
    Ref<Table> uiTable;

    LAYOUT_FIELDS(toggleTab, _new, uiTabTable, labelAmount, uiTable)
    LAYOUT_HANDLERS(On(toggleTab, OnTabUR, OnTabSR, OnTabS, OnTabA, OnTabB, OnTabC, OnTabD))

protected:
    void created() override;

private:
    void UpdateTab();
    void OnTurnedOn(int32_t tab);
    int Sort(const Ref<GameObject>& a, const Ref<GameObject>& b);
};
