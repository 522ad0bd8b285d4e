#pragma once

#include "engine/ui/Table.h"
#include "features/arena/UIArenaPlayerInfo.h"

class UIArenaTabRankingItem : public Component
{
public:
    int32_t rank = 0;
    Ref<UIArenaPlayerInfo> uiPlayerInfo;
    Ref<Sprite> spriteRanking; // trophy for ranks 1 to 3
    Ref<Label> labelRanking;

    void SetData(const _ARENA_DATA& data);

    LAYOUT_FIELDS(uiPlayerInfo, spriteRanking, labelRanking)
};

/// Ranking of the single arena, with the player's own rank.
class UIArenaTabRanking : public UIInternalBase
{
public:
    Ref<UIArenaTabRankingItem> uiMyRankingItem;
    Template<UIArenaTabRankingItem> baseRankingItem;
    Ref<Table> uiTable;

    /// Requests the ranking.
    void SetData();

    LAYOUT_FIELDS(uiMyRankingItem, baseRankingItem, uiTable)

protected:
    void created() override;
    void enabled() override;
};
