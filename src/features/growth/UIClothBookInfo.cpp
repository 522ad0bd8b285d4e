/*
 * Shows the abilities of a costume at two successive levels, both filled by the same helper. The
 * outer table is repositioned last, when its contents are final, and its callback then scrolls the
 * view back to the start.
 */
#include "features/growth/UIClothBookInfo.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/UIClothBookGradeItem.h"
#include "player/GameData.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIClothBookInfo.json", UIClothBookInfo)
}

void UIClothBookInfo::created() { tableList->onReposition.add(this, &UIClothBookInfo::ResetView); }

void UIClothBookInfo::ResetView()
{
    if (const auto view = tableList->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void UIClothBookInfo::SetData(int32_t level, const _TABLE_CLOTH_BOOK* tblBook)
{
    tblClothBook = tblBook;
    // The id of the book row is also an item id, and the item supplies the name and the grade
    // color. Without an item, the label keeps its text.
    const _TABLE_ITEM* const item = tblBook ? TableManager::instance()->mTableItem.Find(tblBook->dwID) : nullptr;
    if (item) labelName->setText(std::string(GameData::gradeColor[item->dwGrade]) + item->ItemName());
    SetClothBookAbility(level, tblBook, tableCurrentAbility, labelCurrentLevel);
    // At level 0 only this part is filled, with level 1; at the maximum level only the part above
    // is.
    SetClothBookAbility(level + 1, tblBook, tableNextAbility, labelNextLevel);
    goSeperateLine->setActive(UIClothBookGradeItem::HasLevel(tblBook, level) &&
                              UIClothBookGradeItem::HasLevel(tblBook, level + 1));
    tableList->reposition();
}

void UIClothBookInfo::SetClothBookAbility(int32_t level, const _TABLE_CLOTH_BOOK* tblBook, const Ref<Table>& table,
                                          const Ref<Label>& label) const
{
    // Clears the table before the level is checked, so no abilities of the previous costume remain
    // if the level does not exist.
    UICommon::DestroyAllChild(table->object());
    const bool hasLevel = UIClothBookGradeItem::HasLevel(tblBook, level);
    UICommon::Show(label, hasLevel);
    if (!hasLevel) return;
    label->setText(UIClothBookGradeItem::LevelText(level));
    UIClothBookGradeItem::AddAbilities(*tblBook, level, baseBookAbility, table);
}
