/*
 * Fills a list button with the name and grade frame of the item that a recipe makes, and keeps
 * both table rows for the owner of the list.
 */
#include "features/items/MakingItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/IconSlot.h"

namespace
{
PART("UI/Parts/MakingItem.json", MakingItem)

constexpr uint32_t levelText = 717;
} // namespace

void MakingItem::SetData(const _TABLE_ITEM_COMBINE& recipe)
{
    // Only the address is kept, so the recipe row must outlive the button.
    tblItemCombine = &recipe;
    tblItem = TableManager::instance()->mTableItem.Find(recipe.item_id);
    object()->name = std::to_string(recipe.item_id);
    // For an unknown item, the button shows the id in red and no grade frame.
    if (!tblItem) {
        labelName->setText("[ff0000]" + std::to_string(recipe.item_id));
        return spriteGrade->setSpriteName("");
    }
    // The grade indexes both gradeColor and ItemGradeSpriteName, so a new grade needs an entry in
    // each.
    std::string name = std::string(GameData::gradeColor[tblItem->dwGrade]) + tblItem->ItemName();
    if (tblItem->dwItemType == eITEMTYPE::ITEMTYPE_QUESTSCROLL)
        name += " " + StringMng::Format(TableHelper::GetString(levelText), tblItem->dwReqgrade);
    labelName->setText(name);
    spriteGrade->setSpriteName(IconSlot::ItemGradeSpriteName[tblItem->dwGrade]);
}

void MakingItem::SetSelect(bool select) { spriteSelect->object()->setActive(select); }
