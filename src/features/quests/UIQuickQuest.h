#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/quests/QuickQuestItem.h"
#include "ui/UIInternalBase.h"

#include <map>

/// The quests that the player has accepted, one below the other, and hints where he could accept some.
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

    Template<GameObject> selectFx;              // around what the character does by itself
    Ref<GameObject> indicatorUP, indicatorDOWN; // there is more

    void UpdateDungeonItem();
    void deleteDungeonItem(int32_t questid);
    /// The player has entered a dungeon, or left it.
    void UpdateDungeonItemEnable();
    void UpdateMainItem();
    void UpdateSubItem();
    void UpdateDailyItem();
    void UpdateWeeklyItem();
    void UpdateGuildItem();
    void ClearGuildItem();
    void UpdateEventItem();
    /// All of them.
    void UpdateQuickQuest();
    /// Another character has other ones.
    void Clear();
    /// What the character does has changed.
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

    std::map<int32_t, Ref<QuickQuestItem>> _dicDungeonItem; // by the quest's id
    float fViewPos = 0;                                     // of the list when the arrows were set
};
