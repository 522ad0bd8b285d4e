/*
 * Fills one costume entry from a Cloth and reports clicks on it through onSelect. SetData keeps a
 * copy of the Cloth and uses its pointers to decide what is visible: an inventory record brings
 * the equip toggle, a shop row the ownership text, a book row the level or the zero sprite. The
 * toggle's handler works from that copy, so it does nothing until SetData has supplied an owned
 * costume.
 */
#include "features/shop/ShopClothItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/items/UIEquip.h"
#include "features/shop/InterShopClothes.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/ShopClothItem.json", ShopClothItem)
}

void ShopClothItem::created()
{
    iconSlot->onClickItem = {this, [this](const Ref<IconSlot>&) { onSelect(this); }};
}

void ShopClothItem::clicked()
{
    Button::clicked();
    onSelect(this);
}

std::string ShopClothItem::SaleText(int32_t nItemID)
{
    constexpr uint32_t yours = 539, forSale = 845;
    return TableHelper::GetString(GetItemData_ItemCount(user(), nItemID) > 0 ? yours : forSale);
}

void ShopClothItem::SetData(const Cloth& newCloth)
{
    cloth = newCloth;
    if (cloth.itemData)
        iconSlot->SetItemIcon(cloth.itemData);
    else
        iconSlot->SetItemIcon(cloth.nItemID, 1);
    // The color code goes in front of the name. If the slot found no item row, its name is left as
    // it was.
    if (iconSlot->tblItem)
        iconSlot->SetName(std::string(GameData::gradeColor[iconSlot->tblItem->dwGrade]) +
                          iconSlot->tblItem->ItemName());

    UICommon::Show(toggle, cloth.itemData != nullptr);
    // Set without notice, because this shows the current state and must not count as the player's
    // own switch, which would start an equip change.
    if (cloth.itemData) toggle->setWithoutNotice(IsEquip(user(), cloth.itemData->nSerial, false, true));
    UICommon::Show(labelRemain, cloth.tblShop != nullptr);
    if (cloth.tblShop) labelRemain->setText(SaleText(cloth.nItemID));
    UICommon::Show(labelLevel, cloth.tblBook && cloth.level > 0);
    UICommon::Show(spriteZero, cloth.tblBook && cloth.level == 0);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), cloth.level));
}

void ShopClothItem::SetSelect(bool select) { UICommon::Show(spriteSelect, select); }

void ShopClothItem::OnToggleEquip()
{
    if (!cloth.itemData || !iconSlot->tblItem) return;
    if (toggle->value()) Analytics::LogEvent("costume_equip");
    // The window is looked up when the answer arrives, since the shop may be closed by then. The
    // list is refreshed after a failure too.
    UIEquip::ChangeEquip(cloth.itemData, *iconSlot->tblItem, [](bool) {
        if (const auto shop = shownWindow<InterShopClothes>(NGType::ShopClothes)) shop->uiShopClothes->UpdateData();
    });
    onSelect(this);
}
