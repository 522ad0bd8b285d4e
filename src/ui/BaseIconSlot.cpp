/*
 * Fills an item slot from an item row or from a separate icon and name. The item overload
 * remembers the row, which a later click needs for the tooltip, and then hands over to the other
 * overload.
 */
#include "ui/BaseIconSlot.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/IconSlot.h"
#include "ui/InterToolTip.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/BaseIconSlot.json", BaseIconSlot)
}

void BaseIconSlot::buildParts(LayoutBuilder& builder)
{
    const Json* said = builder.said("tooltip");
    // A layout that does not mention the tooltip counts as true; only an explicit false leaves out
    // the body.
    if (!said || said->toBool()) buildBody(builder);
}

void BaseIconSlot::SetDataItem(int32_t nItemID, int32_t count, int32_t needCount)
{
    const _TABLE_ITEM* row = TableManager::instance()->mTableItem.Find(nItemID);
    if (!row) return;
    tblItem = row;
    SetDataItem(row->dwIcon_index, row->ItemName(), count, needCount);
}

void BaseIconSlot::SetDataItem(uint32_t iconIndex, const std::string& name, int32_t count, int32_t needCount)
{
    AtlasLink::UISprite(spriteIcon, iconIndex);
    labelName->setText(name);
    // Without a needed count, single items show no number: 1 gives an empty text, 2 gives its
    // digits.
    if (needCount != 0)
        labelCount->setText(IconSlot::CountOfNeeded(count, needCount));
    else
        labelCount->setText(count < 2 ? "" : UICommon::GetDigitNumber(count));
}

void BaseIconSlot::clicked()
{
    if (tooltip && tblItem) InterToolTip::ShowItem(static_cast<int32_t>(tblItem->dwID));
}
