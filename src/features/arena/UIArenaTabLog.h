#pragma once

#include "engine/ui/Table.h"
#include "features/arena/UIArenaPlayerInfo.h"

/// A fight between the player and another one, and how it has changed the player's rank.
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

/// What has been fought in the single arena, the latest first.
class UIArenaTabLog : public UIInternalBase
{
public:
    Template<UIArenaTabLogItem> baseLogItem;
    Ref<Table> uiTable;
    Opt<Label> labelNoLog;

    /// Asks for it.
    void SetData();

    LAYOUT_FIELDS(baseLogItem, uiTable, labelNoLog)

protected:
    void created() override;
    void enabled() override;
};
