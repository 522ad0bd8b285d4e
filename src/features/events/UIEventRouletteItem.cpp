/*
 * Shows a prize with its name, count and icon, and opens its tooltip on a click.
 */
#include "features/events/UIEventRouletteItem.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterToolTip.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIEventRouletteItem.json", UIEventRouletteItem)
}

void UIEventRouletteItem::SetItem(int32_t id, int32_t count)
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(id);
    // An unknown id keeps the previous prize, including its marks.
    if (!row) return;
    itemID = id;
    labelName->setText(row->ItemName());
    labelCount->setText(UICommon::GetDigitNumber(count));
    AtlasLink::UISprite(spriteIcon, row->dwIcon_index);
    // Both marks are cleared, so the state of a won prize has to be set again after SetItem.
    SetSelect(false);
    SetReceive(false);
}

void UIEventRouletteItem::SetSelect(bool select) { UICommon::Show(spriteSelect, select); }

void UIEventRouletteItem::SetReceive(bool receive) { UICommon::Show(spriteReceive, receive); }

void UIEventRouletteItem::OnClick()
{
    // itemID stays 0 until SetItem has found a prize.
    if (itemID != 0) InterToolTip::ShowItem(itemID, 1, 0, {});
}
