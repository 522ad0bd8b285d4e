/*
 * Shows a crafted item on a card, refreshes the inventory window if there is one, and reports
 * through `onResultDone` when the card closes.
 */
#include "features/items/UIItemMakingResult.h"

#include "engine/LayoutBuilder.h"
#include "features/items/InterInventory.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"

void UIItemMakingResult::OnOpen(const _ITEM_DATA& item)
{
    constexpr uint32_t doneText = 118;
    OnOpen();
    // The slot gets its own copy, since `item` is only borrowed for this call.
    resultSlot->SetItemIcon(std::make_shared<_ITEM_DATA>(item));
    labelName->setText(resultSlot->tblItem ? resultSlot->tblItem->ItemName() : "");
    abilities->SetData(item);
    if (const std::string text = TableHelper::GetString(doneText); !text.empty()) MessageBox::Set(text);
    if (const auto bag = NGUIManager::instance()->GetUI<InterInventory>(NGType::Inventory, false))
        bag->UpdateInvenData(false);
}

void UIItemMakingResult::OnClose()
{
    UIInternalBase::OnClose();
    onResultDone();
}
