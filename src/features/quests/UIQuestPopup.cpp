/*
 * Shows the rewards of a zone in a popup that is attached to the tapped object. OnOpen looks up
 * the zone's reward row in the quest table and passes it to ShowRewards, which fills or hides the
 * slots.
 */
#include "features/quests/UIQuestPopup.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIRoot.h"
#include "features/quests/UIQuestRewardItem.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"

void UIQuestPopup::OnOpen(const _TABLE_Quest& row, const Ref<GameObject>& anchor)
{
    constexpr float farthest = 460; // largest distance from the centre of the screen
    labelTitle->setText(StringMng::Format("{0} {1}", row.ZoneGroupTitle(), row.ZoneQuestTitle()));
    object()->setParent(anchor, false);
    const float x = UIRoot::find()->object()->fromWorld(anchor->worldPosition()).x;
    // The position is relative to the anchor, which is now the parent. An anchor at x = 600 gives
    // 460 - 600 = -140, which moves the popup back to 460. Between -460 and 460 the offset is 0.
    object()->setPosition({std::clamp(x, -farthest, farthest) - x, 0, 0});
    object()->setActive(true);
    TableManager* const tables = TableManager::instance();
    const auto rewards =
        tables->Query("dwMainQuestGroup = {0} and dwZoneQuestGroup = {1} and dwQuestType = {2}", tables->mTableQuest,
                      row.dwMainQuestGroup, row.dwZoneQuestGroup, +eQUESTTYPE::QUESTTYPE_ZONE_REWARD);
    // If the zone has no reward row, an empty row stands in for it.
    ShowRewards(rewards.empty() ? _TABLE_Quest() : *rewards.front(), icon);
    uiTable->repositionLater();
}

void UIQuestPopup::OnContinue() { object()->setActive(false); }

void UIQuestPopup::ShowRewards(const _TABLE_Quest& row, const std::array<Ref<IconSlot>, 3>& slots)
{
    for (size_t i = 0; i < slots.size(); ++i) {
        const auto& reward = row.Reward[i];
        slots[i]->object()->setActive(reward._dwReardID > 0);
        if (reward._dwReardID > 0) slots[i]->SetItemIcon(UIQuestRewardItem::ItemOf(reward._dwReardID), reward._dwCount);
    }
}
