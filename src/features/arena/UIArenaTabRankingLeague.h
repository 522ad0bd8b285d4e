#pragma once

#include "engine/ui/Table.h"
#include "features/arena/UIArenaPlayerInfo.h"

class UIArenaTabRankingItem2 : public Component
{
public:
    int32_t rank = 0, point = 0;
    Ref<UIArenaPlayerInfo> uiPlayerInfo;
    Ref<Label> labelLeague;
    Ref<Sprite> spriteLeague, spriteNoLeague;
    Ref<Label> labelPoint;
    Ref<Sprite> spriteRanking; // trophy for ranks 1 to 3
    Ref<Label> labelRanking;

    void SetData(const _ARENA_DATA& data, bool league);

    LAYOUT_FIELDS(uiPlayerInfo, labelLeague, spriteLeague, spriteNoLeague, labelPoint, spriteRanking, labelRanking)
};

/// Ranking of the team arena, overall or within the player's league.
class UIArenaTabRankingLeague : public UIInternalBase
{
public:
    Ref<Label> labelMessage; // shown while the ranking is empty
    Template<UIArenaTabRankingItem2> baseRankingItem;
    Ref<Table> uiTable;
    bool league = false; // true: only the player's league

    /// Updates the ranking. The ranking of the league is empty while the player has no league.
    void SetData();

    LAYOUT_FIELDS(labelMessage, baseRankingItem, uiTable)

protected:
    void created() override;
    void enabled() override;

private:
    void SetData(const std::vector<_ARENA_DATA>& list);
};
