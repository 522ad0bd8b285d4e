#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBehaviour.h"

#include <array>
#include <span>

struct _TABLE_SHOP;

/// Entry of the potion popup (UIQuickSlotShop): a potion to buy, or one to select for the slot.
class QuickSlotItem : public Component
{
public:
    Ref<IconSlot> itemSlot;
    Ref<Sprite> itemOutline; // colour by type

    LAYOUT_FIELDS(itemSlot, itemOutline)
};

/// Popup that a long press on a potion slot opens. It offers potions to buy, and other potions from the inventory for the slot.
class UIQuickSlotShop : public UIInternalBehaviour
{
public:
    Ref<Sprite> bg;
    Ref<Table> uiTable;
    std::array<Ref<QuickSlotItem>, 8> quickSlotItems; // the first two are for sale
    std::array<Ref<Button>, 3> buttonClose;           // end of the panel, HP slot, MP slot

    /// Opens the popup for the HP potion slot (`bHP`) or the MP potion slot. `curItemID`: the potion that the slot uses now.
    /// `listKey`: ids of all potions for the slot.
    void SetData(int32_t curItemID, bool bHP, std::span<const int32_t> listKey);
    void BuyPotion(const _TABLE_SHOP* tbl);
    void ChangePotion(int32_t index);

    LAYOUT_FIELDS(bg, uiTable, quickSlotItems, buttonClose)
    LAYOUT_HANDLERS(On(buttonClose, OnClose, OnClose, OnClose))

protected:
    void created() override;

private:
    bool bHP = true;
    std::array<const _TABLE_SHOP*, 2> tblShop{};
};
