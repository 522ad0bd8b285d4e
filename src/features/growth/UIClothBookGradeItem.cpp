/*
 * Shows the number of a costume level with one line for each of its abilities. The static helpers
 * do the actual work and need no item, so other panels can use them with their own tables and line
 * templates.
 */
#include "features/growth/UIClothBookGradeItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIClothBookGradeItem.json", UIClothBookGradeItem)
}

bool UIClothBookGradeItem::HasLevel(const _TABLE_CLOTH_BOOK* tblBook, int32_t level)
{
    // Levels count from 1, so level 0 does not exist.
    return tblBook && level > 0 && level <= tblBook->dwmax_level;
}

std::string UIClothBookGradeItem::LevelText(int32_t level)
{
    return StringMng::Format(TableHelper::GetString(717), level);
}

void UIClothBookGradeItem::AddAbilities(const _TABLE_CLOTH_BOOK& tblBook, int32_t level,
                                        const Template<NameValue>& line, const Ref<Table>& table)
{
    // Level 1 reads data[0]. Level 0 would wrap around to a huge index, so callers check HasLevel
    // first.
    const auto* const row =
        TableManager::instance()->mTableClothBookAbility.Find(tblBook.data[static_cast<size_t>(level) - 1].ability);
    if (row)
        row->info.GetAbility([&](int32_t ability, float value) {
            if (ability != +eABILITY::BATTLE_POWER) line.copy(table->object())->SetAbility(ability, value);
        });
    table->reposition();
}

void UIClothBookGradeItem::SetData(const _TABLE_CLOTH_BOOK* tblBook, int32_t level)
{
    labelLevel->setText(LevelText(level));
    // Removes the old lines first, so a level that does not exist leaves an empty table.
    UICommon::DestroyActiveChild(uiTable->object());
    if (HasLevel(tblBook, level)) AddAbilities(*tblBook, level, baseAbility, uiTable);
}
