#pragma once

#include "engine/ui/Table.h"
#include "features/quests/StageClear.h"
#include "features/quests/UIDungeonIcon.h"

/// Result window of a guild dungeon.
class InterStageClearGuild : public StageClear
{
public:
    Template<UIDungeonIcon> rewardIcon;
    Ref<Table> uiTable1, uiTable2; // rewards of the guild; rewards of each member
    Ref<Label> labelRewardText;    // hint about goods in the guild shop

    void ShowStageClear(int32_t dungeonID, int32_t clearTime);

    LAYOUT_FIELDS(rewardIcon, uiTable1, uiTable2, labelRewardText)

protected:
    void ShowResult() override { SetData(mClearTime); }

private:
    void SetData(int32_t clearTime);
};
