#pragma once

#include "engine/ui/Toggle.h"
#include "features/quests/UIQuickDamage.h"
#include "features/quests/UIQuickQuest.h"
#include "features/social/UIQuickParty.h"
#include "ui/NGUIBehaviour.h"

/// Quest tracker at the left edge of the screen, with tabs for the quests, the party and the damage meter.
class InterQuickQuest : public NGUIBehaviour
{
public:
    Ref<UIQuickQuest> uiQuickQuest;
    Ref<UIQuickParty> uiQuickParty;
    Ref<UIQuickDamage> uiQuickDamage;
    Ref<QuickQuestItem> quickQuestItem; // template of the main quest's item
    Ref<UIScrollView> viewport;         // scroll view of the quests
    std::array<Ref<Toggle>, 3> tab;
    Ref<GameObject> questNew, partyNew;

    // ---- Quests
    void UpdateDungeonItem() { uiQuickQuest->UpdateDungeonItem(); }
    void deleteDungeonItem(int32_t questid) { uiQuickQuest->deleteDungeonItem(questid); }
    void UpdateMainItem() { uiQuickQuest->UpdateMainItem(); }
    void UpdateSubItem() { uiQuickQuest->UpdateSubItem(); }
    void UpdateDailyItem() { uiQuickQuest->UpdateDailyItem(); }
    void UpdateWeeklyItem() { uiQuickQuest->UpdateWeeklyItem(); }
    void UpdateEventItem() { uiQuickQuest->UpdateEventItem(); }
    void UpdateGuildItem() { uiQuickQuest->UpdateGuildItem(); }

    Ref<QuickQuestItem> mainQuestItem() const { return uiQuickQuest->mainQuestItem; }
    Ref<QuickQuestItem> subQuestItem() const { return uiQuickQuest->subQuestItem; }
    Held<QuestInfo> MainQuestInfo() const { return uiQuickQuest->mainQuestItem->questdata; }
    Held<QuestInfo> SubQuestInfo() const { return uiQuickQuest->subQuestItem->questdata; }
    Held<QuestInfo> WeeklyQuestInfo() const { return uiQuickQuest->weeklyQuestItem->questdata; }
    /// Shows the mark for automatic play on the main quest. With `on` false, hides the mark unless the quest is in automatic
    /// play.
    void MainQuestFxActive(bool on) { uiQuickQuest->mainQuestItem->selectFxActive(on); }
    void SubQuestFxActive(bool on) { uiQuickQuest->subQuestItem->selectFxActive(on); }
    void WeeklyQuestFxActive(bool on) { uiQuickQuest->weeklyQuestItem->selectFxActive(on); }
    void MainQuestCountTextUpdate(eQUESTSTATE state) { uiQuickQuest->mainQuestItem->CountTextUpdate(state); }
    /// Scrolls to the first quest.
    void viewCameraPosInit() { viewport->resetPosition(); }
    void UpdateLanguage() override;
    void ClearUI() override;

    // ---- Tabs
    /// Selects the party tab when the player has entered a party dungeon, and the quest tab when the player has left it.
    void ShowWhatMatters();
    void QuestNewCheck(bool visible) { questNew->setActive(visible); }
    void PartyNewCheck(bool visible);
    void OnTab1() { SelectTab(0); }
    void OnTab2() { SelectTab(1); }
    void OnTab3() { SelectTab(2); }
    void ClickParty();

    // ---- Damage meter: its tab is visible until ten seconds after the last update
    void UpdateQuickDamage(const std::array<_DAMAGE_METER, 10>& meters);
    void UpdateQuickDamageBoss(const std::array<_BOSS_DAMAGE_DATA, 10>& meters, const _BOSS_DAMAGE_DATA& own);
    void CloseQuickDamage();

    LAYOUT_FIELDS(uiQuickQuest, uiQuickParty, uiQuickDamage, quickQuestItem, viewport, tab, questNew, partyNew)
    LAYOUT_HANDLERS(On(tab, OnTab1, OnTab2, OnTab3), ClickParty)

protected:
    void created() override;
    void updated() override;

private:
    void OpenTab(int32_t index);
    void SelectTab(int32_t index);
    void UpdateTab();
    void ShowDamageTab();

    int32_t nTab = 0;
    bool isWithFriends_ = false;  // in a party dungeon
    double _fQuickDamageTime = 0; // time of the last damage meter packet; 0: the tab is hidden
};
