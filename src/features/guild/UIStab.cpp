/*
 * Loads four guild lists from the leaderboard service and shows one for each tab. A tab change or
 * a refresh calls Request, whose reply goes to Fill. Fill replaces the rows, and DoneReposition
 * updates the count, the empty message and the layout. The tab index selects the table, row
 * template and row list alike. RemoveStabItem takes out a single row without a new request.
 */
#include "features/guild/UIStab.h"

#include "core/StringMng.h"
#include "engine/Json.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/guild/StabData.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIStab.json", UIStab)

template <class Row> std::vector<Row> byCount(const Json& players)
{
    // Highest count first. The stable sort keeps the received order for equal counts: 5, 9, 5
    // becomes 9 and then the two fives as they came.
    auto rows = fromJson<std::vector<Row>>(players);
    std::ranges::stable_sort(rows, std::greater(), &Row::count);
    return rows;
}
} // namespace

void UIStab::created() { ReloadOnRefusal::loadWhenRefused(this, &UIStab::OnEnemy_Refresh); }

void UIStab::SetToggleTab(int32_t newTab)
{
    // Ignores the call from a toggle that was switched off, which would otherwise select its tab.
    if (!Toggle::current()->value()) return;
    tab = newTab;
    for (size_t i = 0; i < MAX_TAB; ++i)
        uiTable[i]->object()->getAbove<UIScrollView>()->object()->setActive(static_cast<int32_t>(i) == tab);
    Request(tab);
}

void UIStab::Request(int32_t tab)
{
    constexpr std::array actions{"munpawantedplayers", "munpawantedplayers", "munpabutcherranking",
                                 "munpaenemyranking"};
    Json body = Json::object({{"munpaid", user().MunpaData.dwMunpaID}});
    // The first two tabs share one action and differ in this state. The ranking requests go
    // without it.
    if (tab < 2) body.set("state", tab == 0 ? 1 : 0); // 1: active, 0: requested
    // Keeps the requested tab, so a late reply fills its own list even if another tab is open. A
    // failed request leaves the old rows in place.
    const auto onReply = [this, tab](ReturnCode code, const Json& reply) {
        if (code == ReturnCode::OK) Fill(tab, reply["returncode"]["players"]);
    };
    Leaderboard::instance()->Request(actions.at(static_cast<size_t>(tab)), body, {this, onReply});
}

void UIStab::Fill(int32_t tab, const Json& players)
{
    const auto place = static_cast<size_t>(tab);
    auto& list = listStabs.at(place);
    for (const auto& row : list) row->object()->destroy();
    list.clear();
    if (!players.isArray()) return;
    const auto add = [&] {
        list.push_back(baseStabItem.at(place).copy(uiTable.at(place)->object()));
        return list.back();
    };
    if (tab < 2)
        for (const auto& player : fromJson<std::vector<StabPlayer>>(players)) add()->SetData(player, tab);
    // Ranks follow the sorted order, so equal counts still get different numbers.
    int32_t ranking = 0;
    if (tab == 2)
        for (const auto& member : byCount<StabMember>(players)) add()->SetData(member, ++ranking);
    if (tab == 3)
        for (const auto& enemy : byCount<StabEnemy>(players)) add()->SetData(enemy, ++ranking);
    DoneReposition();
}

void UIStab::DoneReposition()
{
    constexpr int32_t huntedCount = 827, askedCount = 822, nobody = 45;
    // Uses the open tab, which can differ from the one that Fill has just loaded.
    const auto& list = listStabs.at(static_cast<size_t>(tab));
    labelCountValue->setText(
        tab < 2 ? StringMng::Format(TableHelper::GetString(tab == 0 ? huntedCount : askedCount), list.size()) : "");
    labelEmptyMessage->setText(TableHelper::GetString(nobody));
    UICommon::Show(labelEmptyMessage, list.empty());
    uiTable.at(static_cast<size_t>(tab))->repositionLater();
}

void UIStab::RemoveStabItem(int32_t tabIndex, const Ref<UIStabItem>& row)
{
    // A row that a reload has already replaced is no longer in the list and must not be destroyed
    // twice.
    if (std::erase(listStabs.at(static_cast<size_t>(tabIndex)), row) == 0) return;
    row->object()->destroy();
    // A hidden tab needs no new layout now, since opening it requests its list again.
    if (tabIndex == tab) NGUIManager::StartCoroutine_NextFrame({Action(this, &UIStab::DoneReposition)});
}
