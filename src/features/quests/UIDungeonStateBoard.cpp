/*
 * Combines rankings from the leaderboard service with rewards from the local tables. started()
 * builds the reward lists, while enabled() clears the rankings and requests both of them anew
 * whenever the board is activated. One reply handler serves both requests and picks the widgets by
 * the type in the records. The zoneid has to be set before the board is activated, because the
 * requests contain it.
 */
#include "features/quests/UIDungeonStateBoard.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIDungeonStateBoard)

namespace
{
COMPONENT(UIDungeonStateBoard)

std::string fighters(int32_t count)
{
    constexpr uint32_t players = 996;
    return StringMng::Format(TableHelper::GetString(players), count);
}

/// Schedules the layout of a table. From now on, its scroll view returns to the start after each layout.
void show(const Ref<Table>& table)
{
    table->repositionLater();
    if (const auto view = table->object()->getAbove<UIScrollView>())
        table->onReposition.add(view, &UIScrollView::resetPosition);
}
} // namespace

void UIDungeonStateBoard::started()
{
    constexpr uint32_t explanation = 1008;
    labelExplain->setText(TableHelper::GetString(explanation));
    SetRewardList();
}

void UIDungeonStateBoard::SetRewardList() const
{
    // Each row describes one range of ranks and yields one item in each table. The tables are not
    // cleared first, so a second call would add every item again.
    for (const _TABLE_RANK_RAID* const row : TableManager::instance()->mTableRankRaid.Values()) {
        const auto addTo = [&](const Ref<Table>& table, const auto& rewards) {
            baseRewardItem.copy(table->object())->SetData(row->dwRankMin, row->dwRankMax, rewards);
        };
        addTo(tableDailyReward, row->dailyReward);
        addTo(tableWeeklyReward, row->weeklyReward);
    }
    show(tableDailyReward);
    show(tableWeeklyReward);
}

// ---- Opening

void UIDungeonStateBoard::enabled()
{
    // Resets everything before the requests, so that a failed or empty reply leaves 0
    // participants, dashes and empty tables instead of old rankings.
    for (const auto& label : {labelDailyEnterance, labelWeeklyEnterance}) label->setText(fighters(0));
    for (const auto& own : {myDailyRankItem, myWeeklyRankItem}) own->SetData(nullptr);
    for (const auto& table : {tableDailyRank, tableWeeklyRank}) UICommon::DestroyAllChild(table->object());
    for (const SaveType type : {Daily, Weekly}) RequestRank(type);
}

void UIDungeonStateBoard::RequestRank(SaveType type)
{
    const auto onReply = [this](ReturnCode code, const Json& reply) {
        const Json& data = reply["data"];
        const int32_t count = static_cast<int32_t>(data["count"].toInt());
        if (code != ReturnCode::OK || count <= 0) return;
        const auto records = fromJson<std::vector<Rank>>(data["data"]);
        if (records.empty()) return;
        // The first record decides for the whole reply; records of any other type are ignored.
        if (records.front().savetype == Weekly) {
            labelWeeklyEnterance->setText(fighters(count));
            SetRankList(records, tableWeeklyRank, myWeeklyRankItem);
        } else if (records.front().savetype == Daily) {
            labelDailyEnterance->setText(fighters(count));
            SetRankList(records, tableDailyRank, myDailyRankItem);
        }
    };
    const Json body =
        Json::object({{"zoneid", zoneid}, {"playerid", user().dwPlayerID}, {"type", static_cast<int>(type)}});
    Leaderboard::instance()->Request("loadzonedamagerankingall", body, {this, onReply});
}

void UIDungeonStateBoard::SetRankList(const std::vector<Rank>& records, const Ref<Table>& table,
                                      const Ref<UIDungeonStateBoardRank>& own) const
{
    // Cleared here as well, so that a further reply of the same type replaces the entries instead
    // of adding to them.
    UICommon::DestroyAllChild(table->object());
    int32_t place = 0;
    // Works on a copy, because the place is overwritten with the position in the reply: the third
    // record gets 3, and equal damage still gives different places.
    for (Rank rank : records) {
        rank.rank = ++place;
        // The player's own record appears both in the separate item and in the list. If it is not
        // among the records, the item keeps its dashes.
        if (std::cmp_equal(rank.playerid, user().dwPlayerID)) own->SetData(&rank);
        baseRankItem.copy(table->object())->SetData(&rank);
    }
    show(table);
}
