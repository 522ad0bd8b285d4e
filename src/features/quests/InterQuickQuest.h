#pragma once

#include "engine/ui/Toggle.h"
#include "features/quests/UIQuickDamage.h"
#include "features/quests/UIQuickQuest.h"
#include "features/social/UIQuickParty.h"
#include "ui/NGUIBehaviour.h"

/// At the left edge of the field: the player's quests, his party, or who does how much damage.
class InterQuickQuest : public NGUIBehaviour
{
public:
    Ref<UIQuickQuest> uiQuickQuest;
    Ref<UIQuickParty> uiQuickParty;
    Ref<UIQuickDamage> uiQuickDamage;
    Ref<QuickQuestItem> quickQuestItem; // the main quest
    Ref<UIScrollView> viewport;         // the quests are seen through it
    std::array<Ref<Toggle>, 3> tab;
    Ref<GameObject> questNew, partyNew;

    // ---- The quests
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
    /// The character does it by itself, or no more.
    void MainQuestFxActive(bool on) { uiQuickQuest->mainQuestItem->selectFxActive(on); }
    void SubQuestFxActive(bool on) { uiQuickQuest->subQuestItem->selectFxActive(on); }
    void WeeklyQuestFxActive(bool on) { uiQuickQuest->weeklyQuestItem->selectFxActive(on); }
    void MainQuestCountTextUpdate(eQUESTSTATE state) { uiQuickQuest->mainQuestItem->CountTextUpdate(state); }
    /// To the first one.
    void viewCameraPosInit() { viewport->resetPosition(); }
    void UpdateLanguage() override;
    void ClearUI() override;

    // ---- The tabs
    /// In a new zone: in a party's dungeon the friends, and the quests again after it.
    void ShowWhatMatters();
    void QuestNewCheck(bool visible) { questNew->setActive(visible); }
    void PartyNewCheck(bool visible);
    void OnTab1() { SelectTab(0); }
    void OnTab2() { SelectTab(1); }
    void OnTab3() { SelectTab(2); }
    void ClickParty();

    // ---- The damage: its tab shows until ten seconds after the last news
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
    bool isWithFriends_ = false;  // in a party's dungeon
    double _fQuickDamageTime = 0; // when the last news came; 0: the tab does not show
};
