#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "features/quests/UIDungeonStateBoardRank.h"
#include "features/quests/UIDungeonStateBoardReward.h"

/// Leaderboard of the damage to the giant in the giant's grave, for today and this week, with the rewards for the best players.
class UIDungeonStateBoard : public Component
{
public:
    using Rank = DungeonRank;

    Ref<Button> buttonClose;
    Ref<Label> labelExplain;
    Ref<Label> labelDailyEnterance, labelWeeklyEnterance; // number of participants
    Ref<Table> tableDailyRank, tableWeeklyRank;
    Template<UIDungeonStateBoardRank> baseRankItem;
    Ref<UIDungeonStateBoardRank> myDailyRankItem, myWeeklyRankItem;
    Ref<Table> tableDailyReward, tableWeeklyReward;
    Template<UIDungeonStateBoardReward> baseRewardItem;
    int32_t zoneid = 0; // zone id of the giant's grave

    void OnClose() { object()->setActive(false); }

    LAYOUT_FIELDS(buttonClose, labelExplain, labelDailyEnterance, labelWeeklyEnterance, tableDailyRank, tableWeeklyRank,
                  baseRankItem, myDailyRankItem, myWeeklyRankItem, tableDailyReward, tableWeeklyReward, baseRewardItem)
    LAYOUT_HANDLERS(On(buttonClose, OnClose))

protected:
    void enabled() override;
    void started() override;

private:
    enum SaveType { Daily = 1, Weekly = 2 };
    void RequestRank(SaveType type);
    void SetRankList(const std::vector<Rank>& records, const Ref<Table>& table,
                     const Ref<UIDungeonStateBoardRank>& own) const;
    void SetRewardList() const;
};
LAYOUT_COMPILED_ONCE(UIDungeonStateBoard)
