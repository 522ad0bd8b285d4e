/*
 * Runs the shop panel: it builds two levels of tabs from the catalogue, lists the goods of the
 * selected tab and keeps timers and offers current. A click or ChangeTab() sets `shopType` and
 * `shopGroup`, UpdateTab() settles which sub tab is on, and UpdateData() then rebuilds the list.
 * Before started() has run, a selection is only stored. UpdateData() marks the existing rows, lets
 * RowFor() reuse those that still fit and removes the rest. Replies about the lucky shop go into
 * the user data first and reach the panel in the next frame.
 */
#include "features/shop/UIShop.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIScrollView.h"
#include "features/shop/InterShop.h"
#include "features/shop/ShopPriceButton.h"
#include "features/shop/ShopReplies.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/Purchases.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeItem.h"
#include "ui/FilterComponent.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
COMPONENT(UIShop)

using enum eSHOP_PRICE_TYPE;

// A tab without an entry is not logged, for example the sale tab 1001.
template <size_t n> void logTab(uint32_t filter, const std::pair<uint32_t, const char*> (&events)[n])
{
    const auto event = std::ranges::find(events, filter, &std::pair<uint32_t, const char*>::first);
    if (event != std::end(events)) Analytics::LogEvent(event->second);
}

/// Returns the type or group of the tab that was just switched on. 0: none.
uint32_t turnedOn()
{
    // Gives 0 for a toggle that went off, so that a change of tabs is handled only for the tab
    // that went on.
    const auto& toggle = Toggle::current();
    const auto tab = toggle && toggle->value() ? toggle->object()->get<FilterComponent>() : nullptr;
    return tab ? static_cast<uint32_t>(tab->filter) : 0;
}

bool isSaleTime() { return IsSaleTime(GameData::Inst()->SaleShopInfo); }

/// Whether the tab currently offers goods. The sale tab offers them only during the sale.
bool hasTab(const UIShop::ShopData& tab)
{
    return !tab.listGoods.empty() && (tab.filter != UIShop::SALEGROUP || isSaleTime());
}

// Stores the offers before the refresh, because ShowLuckyShop() reads them from the user data.
void takeOffers(const std::array<_LUCKY_SHOP_INFO, 200>& offers)
{
    user().LuckyShop.LuckyShopInfo = offers;
    UIShop::UpdateLuckyShop();
}
} // namespace

// ---- Tabs

void UIShop::enabled()
{
    UIInternalBase::enabled();
    // A period below one second keeps a countdown in seconds from regularly skipping a value.
    if (GameData::Inst()->_UserData) CallEvery(0, 0.9f, {this, &UIShop::InvokeTimer});
}

void UIShop::disabled()
{
    UIInternalBase::disabled();
    // Counterpart of the call in enabled(), without which the timer would go on for a hidden
    // panel.
    CancelCall({this, &UIShop::InvokeTimer});
}

void UIShop::started()
{
    // Comes first, because ChangeTab(), UpdateTab() and UpdateData() do no more than store a
    // selection while this is false.
    mStarted = true;
    SetTable();
    MakeTabs();
    // Without this row the cooltime stays 0, and ShowLuckyTime() leaves its label empty.
    if (const _TABLE_SHOP* const reset = tables().mTableShop.Find(luckyReset)) {
        spriteChangeLuckyShopPrice->setSpriteName(
            InterShop::GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE(reset->dwPriceType)));
        labelChangeLuckyShopPrice->setText(UICommon::GetDigitNumber(static_cast<int32_t>(reset->fPriceValue)));
        nChangeLuckyShopCooltime = static_cast<int32_t>(reset->dwFreeCooltime);
    }
    ShowLuckyTime();
    // Keeps a selection made before the start if its tab exists. Otherwise it takes the first type
    // with goods, and group 0 lets ChangeTab() choose the sub tab.
    const auto first = std::ranges::find_if(dicShopTypeData, [](const auto& type) { return type.GetGoodsCount() > 0; });
    if (FindGroup(shopType, shopGroup) || first == dicShopTypeData.end())
        ChangeTab(shopType, shopGroup);
    else
        ChangeTab(first->filter, 0);
}

void UIShop::MakeTabs()
{
    UICommon::DestroyActiveChild(uiTableMainTab->object());
    UICommon::DestroyActiveChild(uiTableTab->object());
    for (ShopTypeData& type : dicShopTypeData) {
        // Types without goods get no toggles, neither their own nor for sub tabs. UpdateTab() and
        // ChangeTab() therefore test for null.
        if (type.GetGoodsCount() == 0) continue;
        // Keeps the badge keys of types and groups apart: type 1 uses 100001, group 1 uses 1.
        constexpr int32_t mainTabKey = 100'000;
        type.toggle = MakeTab(baseMainTab, uiTableMainTab, type, mainTabKey + static_cast<int32_t>(type.filter));
        type.toggle->onChange.add(this, &UIShop::OnClickTabMain);
        for (ShopData& tab : type.dicSubTab) {
            tab.toggle = MakeTab(baseTab, uiTableTab, tab, static_cast<int32_t>(tab.filter));
            tab.toggle->onChange.add(this, &UIShop::OnClickTab);
            // Separates the sub tabs by type, so that one tab can stay on in each type.
            tab.toggle->group += static_cast<int>(type.filter);
            tab.toggle->object()->name =
                StringMng::Format("{0} {1} [{2}]", type.filter, tab.filter, tab.listGoods.size());
        }
    }
    uiTableMainTab->reposition();
}

Ref<Toggle> UIShop::MakeTab(const Template<Toggle>& base, const Ref<Table>& table, ShopData& data, int32_t badgeKey)
{
    const auto toggle = base.copy(table->object());
    toggle->label->setText(TableHelper::GetString(static_cast<uint32_t>(data.stringIndex)));
    // turnedOn() reads this id back when the tab is clicked.
    toggle->object()->getOrAdd<FilterComponent>()->filter = static_cast<int32_t>(data.filter);
    baseNGUI->AddBadgeItem(toggle->object()->getBelow<BadgeItem>(true), badgeKey);
    return toggle;
}

void UIShop::OnClickTabMain()
{
    const uint32_t type = turnedOn();
    if (type == 0) return;
    shopType = type;
    logTab(type, {{1, "shop_tab_base"}, {2, "shop_tab_ruby"}, {3, "shop_tab_diamond"}, {4, "shop_tab_limited"}});
    // Has to come before UpdateData(), because it sets `shopGroup` to a tab of the new type.
    UpdateTab();
    UpdateData(true);
}

void UIShop::OnClickTab()
{
    const uint32_t group = turnedOn();
    if (group == 0) return;
    shopGroup = group;
    logTab(group, {{1, "shop_summon"},
                   {2, "shop_supply"},
                   {3, "shop_gold"},
                   {4, "shop_friendspoint"},
                   {5, "shop_mileage"},
                   {6, "shop_package"},
                   {7, "shop_diamond"},
                   {9, "shop_lucky"},
                   {11, "shop_arena"},
                   {12, "shop_ruby"},
                   {13, "shop_payback"}});
    UpdateData(true);
}

void UIShop::UpdateTab()
{
    if (!mStarted) return;
    for (ShopTypeData& type : dicShopTypeData) {
        // `first` is the first visible sub tab and `on` the visible one that is switched on. Both
        // stay null for types other than the current one, so `shopGroup` is set at most once.
        ShopData *first = nullptr, *on = nullptr;
        for (ShopData& tab : type.dicSubTab) {
            if (!tab.toggle) continue;
            const bool shows = type.filter == shopType && hasTab(tab);
            tab.toggle->object()->setActive(shows);
            if (shows && !first) first = &tab;
            if (shows && tab.toggle->value()) on = &tab;
        }
        if (!first) continue;
        // If tabs 1, 2 and 6 are visible and 2 is on, group 2 remains. If 2 disappears, tab 1 is
        // switched on instead, without notice so that OnClickTab() does not run.
        if (!on) first->toggle->setWithoutNotice(true);
        shopGroup = (on ? on : first)->filter;
    }
    uiTableTab->reposition();
    if (const auto view = uiTableTab->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void UIShop::ChangeTab(uint32_t newShopType, uint32_t newShopGroup)
{
    ShopTypeData* const type = FindType(newShopType);
    // Group 0 becomes the first sub tab that has goods to offer now, which skips the sale tab
    // outside a sale.
    if (newShopGroup == 0 && type) {
        const auto first = std::ranges::find_if(type->dicSubTab, hasTab);
        if (first != type->dicSubTab.end()) newShopGroup = first->filter;
    }
    // An invalid target leaves the current selection as it is.
    if (!IsValidTab(newShopType, newShopGroup)) return;
    shopType = newShopType;
    shopGroup = newShopGroup;
    if (!mStarted) return; // started() selects the tab
    // Relies on IsValidTab() to accept only pairs that FindGroup() can find, because the result is
    // dereferenced.
    const ShopData& tab = *FindGroup(shopType, shopGroup);
    // Set without notice, because the two updates below already do the work of the click handlers.
    for (const auto& toggle : {FindType(shopType)->toggle, tab.toggle})
        if (toggle) toggle->setWithoutNotice(true);
    UpdateTab();
    UpdateData(true);
}

// ---- Goods

std::vector<Ref<ShopItem>> UIShop::Rows() const
{
    // A separate vector lets callers add or destroy list items while they loop over it.
    std::vector<Ref<ShopItem>> rows;
    for (const auto& object : uiTableShopItem->items())
        if (const auto row = object->get<ShopItem>(); row && row->tbl) rows.push_back(row);
    return rows;
}

Ref<ShopItem> UIShop::RowFor(const _TABLE_SHOP& tbl, const Template<ShopItem>& base)
{
    const auto rows = Rows();
    // Only rows still marked by UpdateData() can be reused, so a row is not given out twice in one
    // update. Comparing `itemSlot` keeps large and small list items apart, since the goods may
    // need the other template this time.
    const auto found = std::ranges::find_if(rows, [&](const Ref<ShopItem>& row) {
        return row->remove && row->tbl->dwShopID == tbl.dwShopID && bool(row->itemSlot) == bool(base->itemSlot);
    });
    const auto row = found != rows.end() ? *found : base.copy(uiTableShopItem->object());
    row->SetData(tbl);
    return row;
}

void UIShop::UpdateData(bool resetPosition)
{
    if (!mStarted) return;
    // Marks the rows for removal. Rows that RowFor() does not take up again keep the mark and are
    // destroyed below.
    for (const auto& row : Rows()) row->remove = true;
    const ShopData* const tab = FindGroup(shopType, shopGroup);
    const bool isLucky = shopGroup == LUCKYGROUP;
    goChangeLuckyShop->setActive(isLucky);
    const size_t shown = !tab ? 0 : isLucky ? ShowLuckyShop() : ShowGoods(*tab);
    labelNoHave->object()->setActive(shown == 0);

    // Starts at 1, so that the division by the cell width also works for an empty list.
    Vec2 cell{1, 1};
    for (const auto& row : Rows()) {
        if (row->remove) {
            UICommon::HideDestroy(row->object());
            continue;
        }
        constexpr float gap = 6;
        const Rect area = TouchArea::on(row->object())->rect();
        // The largest row decides the cell size. With a widest row of 200 the cell is 206 wide,
        // and a view of 1000 holds 4 per line.
        cell = {std::max(cell.x, area.width() + gap), std::max(cell.y, area.height() + gap)};
    }
    const auto view = uiTableShopItem->object()->getAbove<UIScrollView>();
    uiTableShopItem->cellWidth = cell.x;
    uiTableShopItem->cellHeight = cell.y;
    uiTableShopItem->perLine = std::max(static_cast<int>(view->panel()->viewSize().x / cell.x), 1);
    uiTableShopItem->reposition();
    // Skipped for updates in the background, so that the player keeps the place in the list.
    if (resetPosition) view->resetPosition();
}

size_t UIShop::ShowLuckyShop()
{
    // Showing the offers counts as having seen them, so the flag and the badge are cleared.
    bUpdateLuckyShop = false;
    if (const auto badge = baseNGUI->GetBadgeTabItem(LUCKYGROUP)) badge->ClearCurData();
    // Empty arguments hide the special balances and the sale timer.
    ShowCounters({}, {});
    size_t shown = 0;
    for (const _LUCKY_SHOP_INFO& offer : user().LuckyShop.LuckyShopInfo) {
        // Shop id 0 marks an empty slot among the 200. Ids without a table row are skipped too.
        const _TABLE_SHOP* const goods = offer.nShopID == 0 ? nullptr : tables().mTableShop.Find(offer.nShopID);
        if (!goods || goods->dwShopType != shopType || goods->dwShopGroup != shopGroup || !IsForPlayer(*goods))
            continue;
        RowFor(*goods, baseLuckyShopItem)->UpdateLuckyShop(offer);
        ++shown;
    }
    return shown;
}

size_t UIShop::ShowGoods(const ShopData& tab)
{
    // Opening the sale tab marks this sale as seen.
    if (tab.filter == SALEGROUP) nSeenSale = GameData::Inst()->SaleShopInfo.nSaleID;
    std::vector<const _TABLE_SHOP*> shown;
    for (const uint32_t id : tab.listGoods) {
        // May return other goods than `id`, namely those to buy first, or null to leave out the
        // entry.
        const _TABLE_SHOP* const goods = GetShownGoods(id);
        if (!goods) continue;
        // In a sale, goods keep the size that they have in their own tab.
        const bool isSale = tab.filter == SALEGROUP;
        const bool isLarge = (isSale ? ShopUIType(goods->dwShopGroup) : tab.sizeType) == 2;
        const auto row = RowFor(*goods, isLarge ? baseShopItem : baseLuckyShopItem);
        if (isSale) row->UpdateSaleData();
        if (!isLarge && eSHOP_PRICE_TYPE(goods->dwPriceType) == SHOP_PRICE_TYPE_ITEM) row->ShowBoughtItem();
        // Collects what is really listed, so that the counters fit the visible prices and not the
        // skipped goods.
        shown.push_back(goods);
    }
    ShowCounters(tab, shown);
    return shown.size();
}

/// Updates the title bar for the current tab: the balances of special currencies, and the time of a sale.
void UIShop::ShowCounters(const ShopData& tab, const std::vector<const _TABLE_SHOP*>& goods)
{
    const auto shop = baseNGUI.as<InterShop>();
    if (!shop) return;
    bool mileage = false, social = false, arena = false;
    // The title bar shows one item balance, so the last goods with an item price decide.
    uint32_t item = 0;
    for (const _TABLE_SHOP* tbl : goods) {
        // Tests both prices of the goods. The chain below counts them for its first match only:
        // mileage together with arena points shows just the mileage.
        const auto costs = [&](eSHOP_PRICE_TYPE type) {
            return eSHOP_PRICE_TYPE(tbl->dwPriceType) == type || eSHOP_PRICE_TYPE(tbl->dwPriceType2) == type;
        };
        if (costs(SHOP_PRICE_TYPE_MILEAGE))
            mileage = true;
        else if (costs(SHOP_PRICE_TYPE_SOCIAL_POINT))
            social = true;
        else if (costs(SHOP_PRICE_TYPE_ARENA3VS3))
            arena = true;
        else if (!costs(SHOP_PRICE_TYPE_MUNPA_GOLD) && tbl->dwPriceItemID != 0)
            item = tbl->dwPriceItemID;
    }
    UITitlebar& bar = *shop->uiTitlebar;
    bar.ShowMileage(mileage);
    bar.ShowSocial(social);
    bar.ShowArenaPoint(arena);
    // Id 0 means that no goods cost an item. An id that is not in the map hides the item balance
    // as well.
    const auto icon = InterShop::dicEventItemID.find(static_cast<int32_t>(item));
    const bool hasItem = icon != InterShop::dicEventItemID.end();
    bar.ShowItem(hasItem, hasItem ? icon->first : 0, hasItem ? icon->second : "");

    const _SALE_SHOP_INFO& sale = GameData::Inst()->SaleShopInfo;
    // The sale tab shows a timer even without an active sale, then with 0. Other tabs hide it.
    if (tab.filter != SALEGROUP)
        bar.ShowRemainTimer(false, 0);
    else if (sale.nActive == 1)
        bar.ShowRemainTimer(true, GetDateTime(sale.dtStartTime), GetDateTime(sale.dtExpireTime));
    else
        bar.ShowRemainTimer(true, 0);
}

void UIShop::UpdatePrices()
{
    // Leaves out rows whose button text is switched on.
    for (const auto& row : Rows())
        if (!row->labelButtonText->object()->isOn()) row->UpdatePrice();
}

void UIShop::InvokeTimer()
{
    ShowLuckyTime();
    for (const auto& row : Rows()) row->UpdateTimer(false);
    baseNGUI->CheckNewContent(false);
    // Goes on only when a sale starts or ends. The flag is false at first, so the first tick
    // during a sale also gets through.
    if (lastSaleGroup == isSaleTime()) return;
    lastSaleGroup = !lastSaleGroup;
    UpdateSaleShop();
}

void UIShop::OnRecommend()
{
    if (const auto shop = baseNGUI.as<InterShop>(); shop && shop->uiShopRecommend) shop->uiShopRecommend->OnOpen();
}

// ---- Lucky shop

void UIShop::ShowLuckyTime()
{
    if (nChangeLuckyShopCooltime <= 0) return labelChangeLuckyShopTime->setText("");
    constexpr int hour = 3600;
    const auto now = static_cast<int>(GameData::Inst()->GetServerDateTimeNow().timeOfDay().totalSeconds());
    // Counts down to the next full hour, cut down to the cooltime. At 14:23:30 there are 2190
    // seconds left in the hour; with a cooltime of 10 minutes the rest is 390, shown as 06:30. The
    // 64-bit factor prevents an overflow for a large cooltime.
    const auto left = static_cast<int>((hour - now % hour) % (nChangeLuckyShopCooltime * int64_t(60)));
    const int hours = left / hour;
    // Shows hours and minutes from one hour on, below that minutes and seconds.
    labelChangeLuckyShopTime->setText(StringMng::Format(" {0:00}:{1:00}", hours != 0 ? hours : left / 60 % 60,
                                                        hours != 0 ? left / 60 % 60 : left % 60));
}

void UIShop::Send_ReqLuckyShopList()
{
    packets().Send_ReqLuckyShopList([](const auto& reply) {
        // Other return codes leave the stored offers unchanged.
        if (reply->nReturnCode > 0) takeOffers(reply->LuckyShopInfo);
        return reply->nReturnCode;
    });
}

void UIShop::UpdateLuckyShop()
{
    // Waits for the next frame, so that the handling of the reply is finished before the list is
    // rebuilt.
    CoroutineAgent::OnNextFrameRoutine([] {
        showOrMark<InterShop>(NGType::Shop, [](InterShop& shop) {
            // Has to run before the badge test. If the lucky tab is open, UpdateData() clears
            // `bUpdateLuckyShop`, and no badge appears for offers that the player already sees.
            if (shop.uiShop->shopGroup == LUCKYGROUP) shop.uiShop->UpdateData(false);
            if (bUpdateLuckyShop) shop.AddBadgeTabCurData(LUCKYGROUP, 1, {});
        });
    });
}

void UIShop::OnChangeLuckyShop()
{
    const _TABLE_SHOP* const reset = tables().mTableShop.Find(luckyReset);
    if (!reset) return;
    // Passed to the question below as its callback, so asking alone sends no request. The reply
    // brings the new balances together with the new offers.
    const auto answered = [] {
        packets().Send_ReqResetLuckyShopItem(covered([](const auto& reply) {
            takeBalances(*reply);
            takeOffers(reply->LuckyShopInfo);
        }));
    };
    const std::string price = ShopItem::PriceText(ShopItem::PriceOf(*reset, 0));
    ShopPriceButton::Ask(reset->ShopName(), reset->Description(), price, answered);
}
