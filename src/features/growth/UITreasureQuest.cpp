/*
 * Builds the list of treasure quests with one entry for each zone. UpdateData recreates the
 * entries, and ItemOnClick expands those whose toggle is on and requests a new layout.
 */
#include "features/growth/UITreasureQuest.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/UIReposition.h"

LAYOUT_COMPILED_HERE(UITreasureQuest)

void UITreasureQuest::created() { uiReposition = uiTable->object()->add<UIReposition>(); }

void UITreasureQuest::UpdateData()
{
    constexpr int32_t ofTreasures = 20;
    for (const auto& item : _ItemList) UICommon::HideDestroy(item->object());
    _ItemList.clear();
    TableManager* const tables = TableManager::instance();
    int32_t zone = 0;
    for (const _TABLE_Quest* quest : tables->Query("dwQuestType = {0}", tables->mTableQuest, ofTreasures)) {
        // Keeps the first quest of each run with the same zone: zones 1, 1, 2 give two entries.
        // This needs the quests of a zone to be adjacent in the table.
        if (std::exchange(zone, quest->dwZoneQuestGroup) == quest->dwZoneQuestGroup) continue;
        const auto& item = _ItemList.emplace_back(Item.copy(uiTable->object()));
        item->SetData(ofTreasures, quest);
        item->toggle->onChange.add(this, &UITreasureQuest::ItemOnClick);
    }
    ItemOnClick();
}

void UITreasureQuest::ItemOnClick()
{
    for (const auto& item : _ItemList) item->subTable->object()->setActive(item->toggle->value());
    uiReposition->bDirty = true;
}
