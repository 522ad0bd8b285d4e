/*
 * Declares the tabbed shop panel: the templates are copied into the tables, and the selected tab
 * numbers decide which subtabs and rows exist. UpdateData rebuilds those but leaves the main tabs
 * alone.
 */
#pragma once

#include "engine/ui/Grid.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIScrollView.h"
#include "features/guild/ShopGuildItem.h"
#include "ui/UIInternalBase.h"

#include <map>
#include <vector>

/// Panel with the goods of the guild shop, in tabs.
class UIGuildShop : public UIInternalBase
{
public:
    void UpdateData() { UpdateDataSubTab(); }
    void UpdateDataSubTab();
    void UpdateDataItem();

    void OnToggleMainTab();
    void OnToggleSubTab();

    Ref<Table> uiTableMainTab;
    Template<Toggle> baseMainTab;
    Ref<Table> uiTableSubTab;
    Template<Toggle> baseSubTab;
    Ref<Grid> uiTableShopItem;
    Template<ShopGuildItem> baseShopGuildItem;
    Ref<Label> labelNoHave;

    // Rows of the selected subtab; InvokeTimer walks this list, so it must drop rows that are
    // destroyed.
    std::vector<Ref<ShopGuildItem>> listShopGuildItem;
    std::map<int32_t, Ref<Toggle>> dicMainTab, dicSubTab;
    // tabSub moves to another tab when its own has no visible goods but others do.
    int32_t tabMain = 1, tabSub = 1;

    LAYOUT_FIELDS(uiTableMainTab, baseMainTab, uiTableSubTab, baseSubTab, uiTableShopItem, baseShopGuildItem,
                  labelNoHave)

protected:
    void enabled() override;
    void disabled() override;
    void started() override;

private:
    void InvokeTimer();

    std::map<int32_t, std::vector<uint32_t>> goods_; // goods by tab
};
