#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/quests/QuickQuestItem.h"
#include "ui/UIInternalBase.h"

#include <map>

/// Quest tracker: lists quests of the player, such as the main quest, and running dungeons that the player can join. Hints
/// point to further quests.
class UIQuickQuest : public UIInternalBase
{
public:
    Ref<UIScrollView> draggable;
    Ref<Table> uiTable;
    Template<QuickQuestItem> dungeonItem;
    Ref<QuickQuestItem> mainQuestItem, subQuestItem, weeklyQuestItem;
    std::array<Ref<QuickQuestItem>, 3> dailyQuestItem, guildQuestItem;
    Ref<QuickQuestItem> eventQuestTitle;
    std::array<Ref<QuickQuestItem>, 5> eventQuestSubItem;

    // ---- Hints
    Ref<GameObject> dailyQuestItemInfo, weeklyQuestItemInfo, subQuestItemInfo;
    Ref<Label> dailyQuestInfoTitle, weeklyQuestInfoTitle, subQuestInfoTitle;

    Template<GameObject> selectFx;              // mark of the quest in automatic play
    Ref<GameObject> indicatorUP, indicatorDOWN; // arrows that show that the list continues

    void UpdateDungeonItem();
    void deleteDungeonItem(int32_t questid);
    /// Shows the tracker's dungeon entries if the player is in the field, otherwise hides them.
    void UpdateDungeonItemEnable();
    void UpdateMainItem();
    void UpdateSubItem();
    void UpdateDailyItem();
    void UpdateWeeklyItem();
    void UpdateGuildItem();
    void ClearGuildItem();
    void UpdateEventItem();
    /// Updates all entries of the quest tracker.
    void UpdateQuickQuest();
    /// Hides all entries, and forgets their quests.
    void Clear();
    /// Updates the marks that show which quest is in automatic play.
    void OnClickQuestItem();

    void OnClickDailyQuestInfo();
    void OnClickWeeklyQuestInfo();
    void OnClickSubQuestInfo();
    void OnClickguildQuestInfo();
    void OnClickEventCheck();

    LAYOUT_FIELDS(draggable, uiTable, dungeonItem, mainQuestItem, subQuestItem, weeklyQuestItem, dailyQuestItem,
                  guildQuestItem, eventQuestTitle, eventQuestSubItem, dailyQuestItemInfo, weeklyQuestItemInfo,
                  subQuestItemInfo, dailyQuestInfoTitle, weeklyQuestInfoTitle, subQuestInfoTitle, selectFx, indicatorUP,
                  indicatorDOWN)
    LAYOUT_HANDLERS(OnClickDailyQuestInfo, OnClickWeeklyQuestInfo, OnClickSubQuestInfo, OnClickguildQuestInfo,
                    OnClickEventCheck)

protected:
    void created() override;
    void updated() override;
    void Opening() override;

private:
    Task RefreshData();
    void Reposition();
    void IndicatorCalc();

    std::map<int32_t, Ref<QuickQuestItem>> _dicDungeonItem; // by quest id
    float fViewPos = 0;                                     // scroll position at the last update of the arrows
};
