/*
 * Builds the shop in three steps, each leading to the next: started makes the main tabs,
 * UpdateDataSubTab makes the subtabs from the visible goods and groups their ids in goods_, and
 * UpdateDataItem makes the rows of the chosen subtab. The toggle handlers store the selection and
 * enter this chain at their level. While the panel is enabled, a timer refreshes the limits on the
 * current rows.
 */
#include "features/guild/UIGuildShop.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/FilterComponent.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIGuildShop)

/// Text ids of the tab captions, by main tab: the caption of the main tab, then the captions of its subtabs.
const std::map<int32_t, std::vector<uint32_t>> stringIndex{{1, {196, 176, 175}}};

// Stores the tab numbers in a FilterComponent, from which the toggle handlers read them back.
// tabMain must be a key of stringIndex, or at() throws; a subtab beyond the texts gets an empty
// caption. For main tab 1, subtab 2 takes text 175 and subtab 0 the main caption 196.
Ref<Toggle> makeTab(const Template<Toggle>& base, const Ref<Table>& table, int32_t tabMain, int32_t tabSub)
{
    const auto toggle = base.copy(table->object());
    const auto& texts = stringIndex.at(tabMain);
    const auto text = static_cast<size_t>(tabSub);
    toggle->label->setText(text < texts.size() ? TableHelper::GetString(texts[text]) : "");
    const auto filter = toggle->object()->getOrAdd<FilterComponent>();
    filter->filter = tabMain;
    filter->filter2 = tabSub;
    return toggle;
}

// Returns null for a toggle that was turned off, so a switch of tabs acts only for the new one.
Ref<FilterComponent> turnedOn()
{
    const auto toggle = Toggle::current();
    return toggle && toggle->value() ? toggle->object()->get<FilterComponent>() : nullptr;
}
} // namespace

void UIGuildShop::enabled()
{
    UIInternalBase::enabled();
    CallEvery(0, 1, {this, &UIGuildShop::InvokeTimer});
}

void UIGuildShop::disabled()
{
    UIInternalBase::disabled();
    CancelCall({this, &UIGuildShop::InvokeTimer});
}

void UIGuildShop::InvokeTimer()
{
    for (const auto& row : listShopGuildItem) row->UpdateLimitInfo();
}

void UIGuildShop::started()
{
    UICommon::DestroyActiveChild(uiTableMainTab->object());
    for (const auto& [tab, texts] : stringIndex) {
        const auto toggle = dicMainTab[tab] = makeTab(baseMainTab, uiTableMainTab, tab, 0);
        // The state is set before the handler is added, so that building the tabs starts no update
        // of its own.
        toggle->setWithoutNotice(tab == tabMain);
        toggle->onChange.add(this, &UIGuildShop::OnToggleMainTab);
    }
    uiTableMainTab->reposition();
    UpdateDataSubTab();
}

void UIGuildShop::UpdateDataSubTab()
{
    for (const auto& [tab, toggle] : dicSubTab) UICommon::HideDestroy(toggle->object());
    dicSubTab.clear();
    goods_.clear();
    for (const _TABLE_GUILD_STORE* row : tables().Query("dwID != 0", tables().mTableGuildStore)) {
        if (row->dwVisible != 1 || row->dwTabMain != tabMain) continue;
        // The first row of a subtab creates its toggle, so subtabs without visible goods don't
        // appear.
        auto& toggle = dicSubTab[row->dwTabSub];
        if (!toggle) toggle = makeTab(baseSubTab, uiTableSubTab, tabMain, row->dwTabSub);
        goods_[row->dwTabSub].push_back(row->dwID);
    }
    // A subtab missing under the new main tab gives way to the lowest number: with subtabs 2 and
    // 3, a selection of 1 becomes 2.
    if (!dicSubTab.empty() && !dicSubTab.contains(tabSub)) tabSub = dicSubTab.begin()->first;
    for (const auto& [tab, toggle] : dicSubTab) {
        toggle->setWithoutNotice(tab == tabSub);
        toggle->onChange.add(this, &UIGuildShop::OnToggleSubTab);
    }
    uiTableSubTab->reposition();
    UpdateDataItem();
}

void UIGuildShop::UpdateDataItem()
{
    for (const auto& row : listShopGuildItem) UICommon::HideDestroy(row->object());
    listShopGuildItem.clear();
    // For a subtab without goods this adds an empty entry, and labelNoHave is shown.
    for (const uint32_t id : goods_[tabSub]) {
        const _TABLE_GUILD_STORE* const goods = tables().mTableGuildStore.Find(id);
        if (!goods) continue;
        listShopGuildItem.push_back(baseShopGuildItem.copy(uiTableShopItem->object()));
        listShopGuildItem.back()->SetData(*goods);
    }
    UICommon::Show(labelNoHave, listShopGuildItem.empty());
    uiTableShopItem->reposition();
    if (const auto view = uiTableShopItem->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void UIGuildShop::OnToggleMainTab()
{
    const auto tab = turnedOn();
    if (!tab) return;
    tabMain = tab->filter;
    UpdateDataSubTab();
}

void UIGuildShop::OnToggleSubTab()
{
    const auto tab = turnedOn();
    if (!tab) return;
    tabSub = tab->filter2;
    if (tabSub == 1) Analytics::LogEvent("guild_personalshop");
    if (tabSub == 2) Analytics::LogEvent("guild_guildshop");
    UpdateDataItem();
}
