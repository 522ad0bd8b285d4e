#pragma once

#include "engine/Unbuilt.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/Groups.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// One of the quests that the player follows.
class QuickQuestItem : public Component
{
public:
    /// Plays it.
    void OnClick() { UNBUILT(); }
};

/// The quests that the player follows.
class InterQuickQuest : public NGUIBehaviour
{
public:
    Ref<QuickQuestItem> quickQuestItem; // the main quest
    void UpdateMainItem() { UNBUILT(); }
    void UpdateSubItem() { UNBUILT(); }
    void UpdateDungeonItem() { UNBUILT(); }
    void UpdateWeeklyItem() { UNBUILT(); }
    /// Highlights what the own character is doing.
    void MainQuestFxActive(bool on) { UNBUILT(); }
    void SubQuestFxActive(bool on) { UNBUILT(); }
    void WeeklyQuestFxActive(bool on) { UNBUILT(); }
    void UpdateQuickDamage(const std::array<_DAMAGE_METER, 10>& meters) { UNBUILT(); }
    void UpdateQuickDamageBoss(const std::array<_BOSS_DAMAGE_DATA, 10>& meters, const _BOSS_DAMAGE_DATA& own)
    {
        UNBUILT();
    }
    void viewCameraPosInit() { UNBUILT(); }
};
