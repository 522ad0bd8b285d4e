#pragma once

#include "engine/ui/Table.h"
#include "features/arena/UIArenaPlayerInfo.h"

/// List item of a past match in the single arena, with the change of the player's rank.
class UIArenaTabLogItem : public Component
{
public:
    Ref<UIArenaPlayerInfo> uiAttackerInfo, uiDefenderInfo;
    Ref<Label> labelRankBefore, labelRankAfter;
    std::array<Ref<GameObject>, 2> goAttackerResult, goDefenderResult; // won, lost
    ArenaLogData arenaLogData;

    void SetData(const ArenaLogData& log);

    LAYOUT_FIELDS(uiAttackerInfo, uiDefenderInfo, labelRankBefore, labelRankAfter, goAttackerResult, goDefenderResult)
};

/// Match history of the single arena, latest first.
class UIArenaTabLog : public UIInternalBase
{
public:
    Template<UIArenaTabLogItem> baseLogItem;
    Ref<Table> uiTable;
    Opt<Label> labelNoLog;

    /// Requests the match history.
    void SetData();

    LAYOUT_FIELDS(baseLogItem, uiTable, labelNoLog)

protected:
    void created() override;
    void enabled() override;
};
