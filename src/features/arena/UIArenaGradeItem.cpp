/*
 * Shows a grade with its icon and ability bonuses, and marks it if it is the player's own. The
 * mark is checked again whenever the item is enabled, because the player's grade can change in
 * between.
 */
#include "features/arena/UIArenaGradeItem.h"

#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

void UIArenaGradeItem::SetData(const _TABLE_ARENA_GRADE& tblGrade)
{
    grade = tblGrade.dwID;
    // The engine may have enabled the item before its grade was known, so the mark is updated
    // here.
    enabled();
    labelGrade->setText(tblGrade.GradeName());
    AtlasLink::UISprite(spriteGrade, static_cast<uint32_t>(tblGrade.dwIcon));
    for (const auto& row : abilityInfo) UICommon::Show(row, false);
    const auto* const abilities = TableManager::instance()->mTableArenaAbility.Find(tblGrade.dwArenaAbility);
    if (!abilities) return;
    size_t next = 0;
    // Nonzero abilities fill the rows without gaps: types 2 and 7 take rows 0 and 1. Those beyond
    // the last row are left out.
    for (int32_t type = 0; type < +eABILITY::TOTAL_ABILITY && next < abilityInfo.size(); ++type) {
        const float value = abilities->info.value[static_cast<size_t>(type)];
        if (value == 0) continue;
        UICommon::Show(abilityInfo[next], true);
        abilityInfo[next++]->SetAbility(type, value);
    }
}

void UIArenaGradeItem::enabled() { goTween->setActive(grade == ArenaManager::ArenaSingleData().nHonorGrade); }
