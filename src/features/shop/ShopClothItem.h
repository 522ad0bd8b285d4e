#pragma once

#include "engine/ui/Toggle.h"
#include "ui/IconSlot.h"

struct _TABLE_CLOTH_BOOK;
struct _TABLE_SHOP;

/// Costume in a list: owned, for sale, or in the costume book.
struct Cloth
{
    int32_t nItemID = 0;
    Held<_ITEM_DATA> itemData;
    const _TABLE_SHOP* tblShop = nullptr;
    const _TABLE_CLOTH_BOOK* tblBook = nullptr;
    int32_t level = 0; // in the costume book
};

/// List item of a costume.
class ShopClothItem : public Button
{
public:
    int32_t index = 0; // position in the list
    Cloth cloth;
    Callback<void(const Ref<ShopClothItem>&)> onSelect;

    void SetData(const Cloth& newCloth);
    void SetSelect(bool select);
    /// Returns the text "Yours" if the costume is in the player's inventory, otherwise "For sale".
    static std::string SaleText(int32_t nItemID);

    void clicked() override;

    Ref<IconSlot> iconSlot;
    Ref<Sprite> spriteSelect;
    Ref<Toggle> toggle; // on: equipped
    Ref<Label> labelRemain, labelLevel;
    Ref<Sprite> spriteZero; // not registered

    LAYOUT_FIELDS(iconSlot, spriteSelect, toggle, labelRemain, labelLevel, spriteZero)
    LAYOUT_HANDLERS(On(toggle, OnToggleEquip))

protected:
    void created() override;

private:
    void OnToggleEquip();
};
