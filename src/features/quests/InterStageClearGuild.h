#pragma once

#include "engine/ui/Table.h"
#include "features/quests/StageClear.h"
#include "features/quests/UIDungeonIcon.h"

/// The result of a guild dungeon.
class InterStageClearGuild : public StageClear
{
public:
    Template<UIDungeonIcon> rewardIcon;
    Ref<Table> uiTable1, uiTable2; // what the guild gets, and what each member does
    Ref<Label> labelRewardText;    // leads to the guild's shop

    void ShowStageClear(int32_t dungeonID, int32_t clearTime);

    LAYOUT_FIELDS(rewardIcon, uiTable1, uiTable2, labelRewardText)

protected:
    void ShowResult() override { SetData(mClearTime); }

private:
    void SetData(int32_t clearTime);
};
