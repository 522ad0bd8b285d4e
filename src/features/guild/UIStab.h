/*
 * Declares the window with the four lists. All arrays, including the rows in listStabs, use the
 * tab index from 0 to 3, and the four toggle handlers differ in that index alone.
 */
#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/guild/UIStabItem.h"

#include <array>

class Json;

/// Bounty lists: active targets, requested targets, kills by members, and killers of members.
class UIStab : public UIInternalBase
{
public:
    static constexpr size_t MAX_TAB = 4;

    std::array<Ref<Toggle>, MAX_TAB> toggle;
    std::array<Ref<Table>, MAX_TAB> uiTable;
    std::array<Template<UIStabItem>, MAX_TAB> baseStabItem;
    Ref<Label> labelCountValue, labelEmptyMessage;
    Ref<Button> OnRefresh;
    // The open tab. Parameters of the same name in Request and Fill mean the tab being loaded.
    int32_t tab = 0;

    // Pass a separate Ref, not an element of listStabs, because erasing shifts the elements while
    // comparing with it.
    void RemoveStabItem(int32_t tabIndex, const Ref<UIStabItem>& row);

    LAYOUT_FIELDS(toggle, uiTable, baseStabItem, labelCountValue, labelEmptyMessage, OnRefresh)
    LAYOUT_HANDLERS(On(toggle, OnTab1, OnTab2, OnTab3, OnTab4), On(OnRefresh, OnEnemy_Refresh))

protected:
    void created() override;

private:
    void OnTab1() { SetToggleTab(0); }
    void OnTab2() { SetToggleTab(1); }
    void OnTab3() { SetToggleTab(2); }
    void OnTab4() { SetToggleTab(3); }
    void SetToggleTab(int32_t newTab);
    void OnEnemy_Refresh() { Request(tab); }

    void Request(int32_t tab);
    void Fill(int32_t tab, const Json& players);
    void DoneReposition();

    std::array<std::vector<Ref<UIStabItem>>, MAX_TAB> listStabs;
};
