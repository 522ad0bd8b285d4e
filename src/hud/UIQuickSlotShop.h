#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBehaviour.h"

#include <array>
#include <span>

struct _TABLE_SHOP;

/// A potion that the player can buy or choose.
class QuickSlotItem : public Component
{
public:
    Ref<IconSlot> itemSlot;
    Ref<Sprite> itemOutline; // in the colour of its kind

    LAYOUT_FIELDS(itemSlot, itemOutline)
};

/// Beside a potion slot that is held: two kinds of potions to buy, and those that the slot could use instead.
class UIQuickSlotShop : public UIInternalBehaviour
{
public:
    Ref<Sprite> bg;
    Ref<Table> uiTable;
    std::array<Ref<QuickSlotItem>, 8> quickSlotItems; // the first two are for sale
    std::array<Ref<Button>, 3> buttonClose;           // at the end of the panel, and over each slot: for HP and MP

    /// `listKey`: all potions of this kind; `curItemID`: the one that the slot uses.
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
