/*
 * Fills one icon from a creature row or an item record and opens the matching tooltip on a click.
 * The setters store what they display, and OnClick() reads it back, with an item taking precedence
 * over a creature. A null or unknown argument leaves the icon as it was.
 */
#include "features/quests/UIDungeonIcon.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterToolTip.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIDungeonIcon)

namespace
{
PART("UI/Parts/UIDungeonIcon.json", UIDungeonIcon)
}

void UIDungeonIcon::buildParts(LayoutBuilder& builder) { buildBody(builder); }

void UIDungeonIcon::SetDataCreature(const _TABLE_CREATURE* tblCreature)
{
    if (!tblCreature) return;
    this->tblCreature = tblCreature;
    AtlasLink::UISprite(spriteIcon, tblCreature->dwIcon_index);
}

void UIDungeonIcon::SetDataItem(int32_t nItemID, int32_t count, int32_t countMax, bool tooltip)
{
    // Wraps the id and count in a new record so that both overloads share one path; level and
    // enchantment keep their defaults in the tooltip.
    SetDataItem(std::make_shared<_ITEM_DATA>(_ITEM_DATA{.nItemID = nItemID, .nCount = count}), countMax, tooltip);
}

void UIDungeonIcon::SetDataItem(const Held<_ITEM_DATA>& itemData, int32_t countMax, bool tooltip)
{
    const _TABLE_ITEM* const row = itemData ? TableManager::instance()->mTableItem.Find(itemData->nItemID) : nullptr;
    if (!row) return;
    // Stored only once the row is found, so that the tooltip always matches the picture.
    this->itemData = itemData;
    this->tooltip = tooltip;
    AtlasLink::UISprite(spriteIcon, row->dwIcon_index);
    labelName->setText(row->ItemName());
    const int32_t count = itemData->nCount;
    // With a maximum, a count of 0 stays visible, as in "0/5".
    if (countMax != 0)
        labelCount->setText(StringMng::Format("{0:N0}/{1:N0}", count, countMax));
    else
        labelCount->setText(count != 0 ? UICommon::GetDigitNumber(count) : "");
}

void UIDungeonIcon::OnClick()
{
    if (!tooltip) return;
    if (itemData)
        InterToolTip::ShowItem(itemData->nItemID, itemData->nLevel, itemData->nEnchant);
    else if (tblCreature)
        InterToolTip::ShowCreature(tblCreature->dwID);
}
