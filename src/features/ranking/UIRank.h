#pragma once

#include "engine/ui/Table.h"
#include "features/ranking/RankItem.h"
#include "ui/NameToggle.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReuseGrid.h"

#include <map>

struct _TABLE_RANKING;

/// Panel of the rankings, which are sorted into eight groups. Shows the selected ranking, and the entry of the player or of the
/// player's guild.
class UIRank : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 8> toggleGroup;
    Ref<Table> uiTableSubGroup;
    Template<NameToggle> baseSubGroup;
    Ref<Label> labelSubGroupInfo;
    Ref<UIReuseGrid> uiTableRank;
    Template<RankItem> baseRankItem;
    Ref<RankItem> rankItem; // own entry: the player or the player's guild

    /// Lists the rankings of a group, and selects the first one. 0: the current group.
    void UpdateRankGroup(int32_t rankGroup);

    LAYOUT_FIELDS(toggleGroup, uiTableSubGroup, baseSubGroup, labelSubGroupInfo, uiTableRank, baseRankItem, rankItem)
    LAYOUT_HANDLERS(On(toggleGroup, OnGroupTab1, OnGroupTab2, OnGroupTab3, OnGroupTab4, OnGroupTab5, OnGroupTab6,
                       OnGroupTab7, OnGroupTab8))

    void Closing() override { dicRankingData.clear(); }

private:
    void OnGroupTab1() { OnGroupTab(1); }
    void OnGroupTab2() { OnGroupTab(2); }
    void OnGroupTab3() { OnGroupTab(3); }
    void OnGroupTab4() { OnGroupTab(4); }
    void OnGroupTab5() { OnGroupTab(5); }
    void OnGroupTab6() { OnGroupTab(6); }
    void OnGroupTab7() { OnGroupTab(7); }
    void OnGroupTab8() { OnGroupTab(8); }
    void OnGroupTab(int32_t rankGroup);
    void OnSubGroupTab(const Ref<NameToggle>& nameToggle);

    using Ranking = std::vector<UIReuseGrid::Data>;
    void RequestRanking(const _TABLE_RANKING& row, int32_t typeKey);
    void UpdateRank(const Ranking& ranking);
    Held<RankingBase> OwnRank(const Ranking& ranking) const;

    std::map<int32_t, Ranking> dicRankingData; // cache while the window is open
    int32_t curRankGroup = 1;
    int32_t curTypeKey = 0;
};
