/*
 * Marks one zone of a chapter as completed, current or neither, and opens the reward popup of the
 * enclosing UIMainQuest on a tap. SetData keeps only a pointer to the table row, so the row must
 * outlive this item.
 */
#include "features/quests/UIQuestPgItem.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/QuestManager.h"
#include "features/quests/UIMainQuest.h"
#include "tables/rows/QuestRows.h"

namespace
{
PART("UI/Parts/UIQuestPgItem.json", UIQuestPgItem)
}

void UIQuestPgItem::SetData(const _TABLE_Quest& row)
{
    _tbl = &row;
    Label->setText(row.ZoneGroupTitle());
    const auto quests = QuestManager::instance();
    const auto& own = quests->_mainQeust;
    // Without a main quest, only the title changes, and the marks stay as they were.
    if (!own) return;
    const bool isHere = row.dwMainQuestGroup == own->dwMainQuestGroup && row.dwZoneQuestGroup == own->dwZoneQuestGroup;
    // For the current zone, the end flag of the main quest decides. Other zones are looked up by
    // quest id.
    const bool isDone = isHere ? quests->_mainQeustEndComplete : quests->IsClearQuest(row.dwID);
    Clear->setActive(isDone);
    Select->setActive(isHere && !isDone);
    Label->object()->setActive(!isDone);
}

void UIQuestPgItem::OnInfoClick()
{
    const auto panel = object()->getAbove<UIMainQuest>();
    if (_tbl && panel) panel->PopupWnd->OnOpen(*_tbl, object());
}
