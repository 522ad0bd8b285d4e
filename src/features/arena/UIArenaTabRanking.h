#pragma once

#include "engine/ui/Table.h"
#include "features/arena/UIArenaPlayerInfo.h"

class UIArenaTabRankingItem : public Component
{
public:
    int32_t rank = 0;
    Ref<UIArenaPlayerInfo> uiPlayerInfo;
    Ref<Sprite> spriteRanking; // of the best three
    Ref<Label> labelRanking;

    void SetData(const _ARENA_DATA& data);

    LAYOUT_FIELDS(uiPlayerInfo, spriteRanking, labelRanking)
};

/// Who is the best in the single arena, and where the player stands.
class UIArenaTabRanking : public UIInternalBase
{
public:
    Ref<UIArenaTabRankingItem> uiMyRankingItem;
    Template<UIArenaTabRankingItem> baseRankingItem;
    Ref<Table> uiTable;

    /// Asks for them.
    void SetData();

    LAYOUT_FIELDS(uiMyRankingItem, baseRankingItem, uiTable)

protected:
    void created() override;
    void enabled() override;
};
