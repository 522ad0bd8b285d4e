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
    Ref<Sprite> spriteRanking; // of the best three
    Ref<Label> labelRanking;

    void SetData(const _ARENA_DATA& data, bool league);

    LAYOUT_FIELDS(uiPlayerInfo, labelLeague, spriteLeague, spriteNoLeague, labelPoint, spriteRanking, labelRanking)
};

/// Who is the best in the team arena, or in the player's league there.
class UIArenaTabRankingLeague : public UIInternalBase
{
public:
    Ref<Label> labelMessage; // until there is somebody
    Template<UIArenaTabRankingItem2> baseRankingItem;
    Ref<Table> uiTable;
    bool league = false; // only the player's own one

    /// Asks for them.
    void SetData();

    LAYOUT_FIELDS(labelMessage, baseRankingItem, uiTable)

protected:
    void created() override;
    void enabled() override;

private:
    void SetData(const std::vector<_ARENA_DATA>& list);
};
