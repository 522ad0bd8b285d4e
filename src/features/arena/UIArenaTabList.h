#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "features/arena/UIArenaPlayerInfo.h"

/// List item of an opponent in the single arena, with a button to challenge the opponent.
class UIArenaTabListItem : public Component
{
public:
    Ref<UIArenaPlayerInfo> uiArenaPlayerInfo;
    Ref<Button> buttonBattle, buttonBattleEx;
    Ref<Label> labelBattleCost;
    _ARENA_DATA arenadata;
    int32_t cost = 0;

    /// Returns the rank for sorting. Players without a rank come last.
    int32_t ranking() const { return arenadata.nRanking ? arenadata.nRanking : INT32_MAX; }
    void SetData(const _ARENA_DATA& data);
    void OnClickBattle();

    LAYOUT_FIELDS(uiArenaPlayerInfo, buttonBattle, buttonBattleEx, labelBattleCost)
    LAYOUT_HANDLERS(On(buttonBattle, OnClickBattle), On(buttonBattleEx, OnClickBattle))
};

/// List of opponents in the single arena.
class UIArenaTabList : public UIInternalBase
{
public:
    static constexpr int32_t freeChallenges = 5, challenges = 10; // per day

    Ref<Label> labelCount, labelReflesh, labelRefleshTime;
    Ref<Button> buttonReflesh;
    Template<UIArenaTabListItem> baseListItem;
    Ref<Table> uiTable;
    int32_t reset = 3; // cooldown of the refresh button, in seconds

    /// Requests the current opponents, and updates the number of free challenges.
    void SetData();
    void SetData(const std::vector<_ARENA_DATA>& opponents);
    void OnClickReflesh();

    LAYOUT_FIELDS(labelCount, labelReflesh, labelRefleshTime, buttonReflesh, baseListItem, uiTable, reset)
    LAYOUT_HANDLERS(On(buttonReflesh, OnClickReflesh))

protected:
    void created() override;
    void enabled() override;
    void updated() override;

private:
    void StartCountDown(bool start);

    bool countdown = false;
    DateTime resetTime;
};
