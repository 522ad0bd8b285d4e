/*
 * Lists opponents for the single arena and starts fights against them. The number of challenges
 * already made, nChallengeCount, decides whether a row offers a free fight, a paid one or none, so
 * SetData refreshes the rows as well as requesting opponents. The refresh button loads the list
 * again and then stays locked until a countdown in server time has run out, which `updated`
 * checks.
 */
#include "features/arena/UIArenaTabList.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/arena/ArenaRows.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"

namespace
{
COMPONENT(UIArenaTabListItem)
COMPONENT(UIArenaTabList)
} // namespace

void UIArenaTabListItem::SetData(const _ARENA_DATA& data)
{
    arenadata = data;
    uiArenaPlayerInfo->SetData(data, false);
    const int32_t count = ArenaManager::ArenaSingleData().nChallengeCount;
    // Each challenge beyond the free ones costs 10 more than the last: 10 when count equals
    // freeChallenges, 30 when it is two higher. Once count reaches `challenges` the cost is 0
    // again, and the ordinary button is shown but disabled with a reason.
    const bool isPaid = count >= UIArenaTabList::freeChallenges && count < UIArenaTabList::challenges;
    cost = isPaid ? 10 * (count - UIArenaTabList::freeChallenges + 1) : 0;
    buttonBattle->object()->setActive(!isPaid);
    buttonBattleEx->object()->setActive(isPaid);
    labelBattleCost->setText(UICommon::GetDigitNumber(cost));
    EnableUnless(buttonBattle, count < UIArenaTabList::challenges ? "" : Localization::text("Dungeon.UsedUp"));
}

void UIArenaTabListItem::OnClickBattle()
{
    constexpr uint32_t needsRubies = 4, question = 541;
    Analytics::LogEvent("arena_single_battle_start");
    if (user().nPoint[+ePOINT::RUBY] < cost)
        return MessageBox::Set(TableHelper::GetString(needsRubies), {}, 0, MessageBox::BS_OK);
    // The count is read again here, as it may have risen since the row was filled.
    if (ArenaManager::ArenaSingleData().nChallengeCount >= UIArenaTabList::challenges) return;
    // The opponent is copied into the callback, because the row may show someone else by the time
    // the question is answered.
    const auto fight = [opponent = arenadata] { ArenaManager::instance()->ReqEnterArena(opponent); };
    if (cost < 1) return fight();
    MessageBox::Ask(StringMng::Format(TableHelper::GetString(question), cost), fight);
}

// ---- List

void UIArenaTabList::created()
{
    UIInternalBase::created();
    sortRows<UIArenaTabListItem>(uiTable, &UIArenaTabListItem::ranking);
}

void UIArenaTabList::enabled()
{
    UIInternalBase::enabled();
    uiTable->repositionLater();
    // Enabling the tab ends a countdown left from before, so the list can be refreshed at once.
    StartCountDown(false);
}

void UIArenaTabList::SetData()
{
    requestArenaPlayers("arenalist", eARENATYPE::ARENATYPE_SINGLE,
                        {this, [this](const std::vector<_ARENA_DATA>& opponents) { SetData(opponents); }});
    // Paid challenges push the count past freeChallenges, so the difference is kept from going
    // below 0.
    const int32_t left = std::max(0, freeChallenges - ArenaManager::ArenaSingleData().nChallengeCount);
    labelCount->setText(StringMng::Format("{0}/{1}", left, freeChallenges));
    for (const auto& item : uiTable->items()) { // the costs may have changed
        const auto row = item->get<UIArenaTabListItem>();
        // The row is filled with its own stored opponent again, which recalculates cost and
        // buttons.
        row->SetData(row->arenadata);
    }
}

void UIArenaTabList::SetData(const std::vector<_ARENA_DATA>& opponents) { showRows(uiTable, baseListItem, opponents); }

void UIArenaTabList::OnClickReflesh()
{
    Analytics::LogEvent("arena_single_list_refresh");
    SetData();
    StartCountDown(true);
}

void UIArenaTabList::StartCountDown(bool start)
{
    countdown = start;
    UICommon::SetEnable(buttonReflesh, !start);
    // The end is stored as a point in server time and the rest is worked out from it on each
    // update, so no time is lost between frames.
    if (start) resetTime = GameData::Inst()->GetServerDateTimeNow() + TimeSpan::seconds(reset);
    labelReflesh->object()->setActive(!start);
    labelRefleshTime->object()->setActive(start);
}

void UIArenaTabList::updated()
{
    if (!countdown) return;
    const TimeSpan left = resetTime - GameData::Inst()->GetServerDateTimeNow();
    // The lock ends only once the difference is negative, so "00:00" can still be shown. With 65
    // seconds left the label reads "01:05".
    if (left < TimeSpan()) return StartCountDown(false);
    labelRefleshTime->setText(StringMng::Format("{0:00}:{1:00}", left.minutes(), left.seconds()));
}
