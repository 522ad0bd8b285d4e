/*
 * Fills and runs the popup for one potion slot, HP or MP. SetData puts two shop rows into the
 * first entries and potions from the inventory into the rest, then fits the panel to the number of
 * entries. The tap handlers from created() tell the two groups apart by index alone, so both sides
 * must keep the same split at `goods`. Buying asks a question first, while choosing hands the
 * potion to InterMainQuickSlot.
 */
#include "hud/UIQuickSlotShop.h"

#include "engine/LayoutBuilder.h"
#include "features/shop/InterShop.h"
#include "features/shop/ShopItem.h"
#include "features/shop/ShopPriceButton.h"
#include "hud/InterMainQuickSlot.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/QuickSlotItem.json", QuickSlotItem)
COMPONENT(UIQuickSlotShop)

constexpr std::array<std::array<int32_t, 2>, 2> shopID{{{2101, 2103}, {2102, 2104}}}; // HP, MP
constexpr size_t goods = 2;
// Two entries give 62 + 68 * 2 = 198 units, all eight give 606.
constexpr int32_t width(size_t entries) { return 62 + 68 * static_cast<int32_t>(entries); }
} // namespace

void UIQuickSlotShop::created()
{
    for (size_t i = 0; i < quickSlotItems.size(); ++i)
        quickSlotItems[i]->itemSlot->onClickItem = {this, [this, i](const auto&) {
                                                        // The shop row is read at the time of the tap, so
                                                        // handlers set once here follow every later SetData.
                                                        if (i >= goods) return ChangePotion(static_cast<int32_t>(i));
                                                        BuyPotion(tblShop[i]);
                                                        OnClose();
                                                    }};
}

void UIQuickSlotShop::SetData(int32_t curItemID, bool newHP, std::span<const int32_t> listKey)
{
    OnOpen();
    bHP = newHP;
    UICommon::Show(buttonClose[1], bHP);
    UICommon::Show(buttonClose[2], !bHP);
    for (const auto& entry : quickSlotItems)
        entry->itemOutline->setSpriteName(bHP ? "UI_CollectBtn_slide" : "UI_CollectBtn_slide_02");

    // Items that are no longer sold leave an empty entry, which keeps the order of the others.
    for (size_t i = 0; i < goods; ++i) {
        const _TABLE_SHOP* const row = tblShop[i] = TableManager::instance()->mTableShop.Find(shopID[bHP ? 0 : 1][i]);
        quickSlotItems[i]->itemSlot->SetItemIcon(row ? static_cast<int32_t>(row->dwBuyValue) : 0,
                                                 row ? static_cast<int32_t>(row->dwValueCount) : 0);
        quickSlotItems[i]->itemSlot->setEnabled(row != nullptr);
    }
    size_t shown = goods;
    for (const int32_t id : listKey) {
        const auto count = static_cast<int32_t>(GetItemData_ItemCount(user(), id));
        // Leaves out potions that are used up and the one already in the slot. Once all eight
        // entries are taken, further ids are dropped, so the order of `listKey` decides.
        if (count == 0 || id == curItemID || shown == quickSlotItems.size()) continue;
        const auto& slot = quickSlotItems[shown++]->itemSlot;
        slot->SetItemIcon(id, count);
        slot->ShowCoolTime();
    }
    for (size_t i = goods; i < quickSlotItems.size(); ++i) UICommon::Show(quickSlotItems[i], i < shown);
    bg->setWidth(width(shown));
    // The button follows the panel's width: three entries make it 266 wide, which puts the button
    // at x = 22 - 266 = -244.
    const Vec3 end = buttonClose[0]->object()->position();
    buttonClose[0]->object()->setPosition({22 - static_cast<float>(bg->width()), end.y, end.z});
    uiTable->reposition();
}

void UIQuickSlotShop::BuyPotion(const _TABLE_SHOP* tbl)
{
    if (!tbl) return; // not for sale
    // The condition is checked when the player answers, so a change since the question appeared
    // still counts.
    const auto answer = [tbl] {
        if (ShopItem::CheckBuyCondition(*tbl, 0))
            InterShop::Send_ReqItemBuy(static_cast<int32_t>(tbl->dwShopID), {}, eSHOP_BUY_TYPE{}, true);
    };
    const std::string price = ShopItem::PriceText(ShopItem::PriceOf(*tbl, 0));
    ShopPriceButton::Ask(tbl->ShopName(), tbl->Description(), price, answer);
}

void UIQuickSlotShop::ChangePotion(int32_t index)
{
    const _TABLE_ITEM* const row = quickSlotItems.at(index)->itemSlot->tblItem;
    const auto slots = baseNGUI.as<InterMainQuickSlot>();
    if (!row || !slots) return;
    slots->ChoosePotion(bHP ? 0 : 1, static_cast<int32_t>(row->dwID));
    OnClose();
}
