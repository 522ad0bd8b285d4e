#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

class BookItem;

/// List of equipment sets in the item book, by grade.
class UIItemBook : public UIInternalBase
{
public:
    static constexpr size_t TABSIZE = 7;
    static constexpr int32_t highestGrade = 7;

    std::vector<Ref<BookItem>> _itemBookList; // all grades
    int32_t nTab = 0;                         // 0 is the highest grade

    /// Shows the equipment sets of the selected tab, and how many of their items the player has collected.
    void UpdateData();

    // ---- Widget handlers
    void OnTabUR() { OnTurnedOn(0); }
    void OnTabSR() { OnTurnedOn(1); }
    void OnTabS() { OnTurnedOn(2); }
    void OnTabA() { OnTurnedOn(3); }
    void OnTabB() { OnTurnedOn(4); }
    void OnTabC() { OnTurnedOn(5); }
    void OnTabD() { OnTurnedOn(6); }

    std::array<Ref<Toggle>, TABSIZE> toggleTab;
    std::array<Opt<GameObject>, TABSIZE> _new; // badges of the tabs: rewards to claim
    Ref<Table> uiTabTable;                     // contains the tabs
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
