/*
 * Fills the header of a zone from its representative quest and lists the zone's quests below it in
 * story order. The sub-items are rebuilt on each call, and the last quest given is kept in qData
 * so that a later call with null can refresh the same zone.
 */
#include "features/quests/UIMainQuestListItem.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/QuestManager.h"
#include "tables/rows/QuestRows.h"
#include "tables/Story.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIMainQuestListItem.json", UIMainQuestListItem)
}

void UIMainQuestListItem::SetData(int32_t questType, const _TABLE_Quest* row)
{
    const auto quests = QuestManager::instance();
    if (row) qData = row;
    // The player's main quest is also needed further down, where its id marks the current
    // sub-item.
    if (!quests->_mainQeust || !qData) return;
    labelName->setText(qData->ZoneQuestTitle());
    labelIndex->setText(qData->ZoneGroupTitle());
    clear->setActive(quests->IsClearQuest(qData->dwID));
    // Leaves the item collapsed without running the toggle's handler; the owner expands it
    // afterwards if needed.
    toggle->setWithoutNotice(false);

    UICommon::DestroyActiveChild(subTable->object());
    TableManager* const tables = TableManager::instance();
    auto rows = tables->Query("dwMainQuestGroup = {0} and dwZoneQuestGroup = {1} and dwQuestType = {2}",
                              tables->mTableQuest, qData->dwMainQuestGroup, qData->dwZoneQuestGroup, questType);
    Story(*tables).sort(rows);
    for (const _TABLE_Quest* quest : rows) {
        const auto item = subItem.copy(subTable->object());
        // Kept for OnRead() of the sub-item, which takes the dialogue from it.
        item->row = quest;
        item->SetData(quest->TitleName(), quests->IsClearQuest(quest->dwID),
                      quest->dwID == quests->_mainQeust->QuestID);
    }
}
