/*
 * Runs the events window, claims event rewards, and works out which event groups deserve a badge.
 * Creating the window marks the activated events in the event table and copies a tab for each
 * group that has one. Opening it shows or hides those tabs by the period of each group's first
 * event, and selecting a tab leads to OpenTab, which switches between the four content views. The
 * badge checks are static and work from the player's record and the tables, so they need no
 * window. Replies and broadcasts change the player's record first, because the badges are then
 * counted from it.
 */
#include "features/events/InterEvent.h"

#include "engine/LayoutBuilder.h"
#include "features/events/EventAlarm.h"
#include "net/protocol/packets/Events.h"
#include "packets/Covered.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/Periods.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeItem.h"
#include "ui/FilterComponent.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

#include <algorithm>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterEvent.prefab", InterEvent)

using enum eEVENTSTATE;

// Exclusive upper bound of the group numbers that MakeTabs tries, so 0 to 39. An event in group 40
// or above gets no tab.
constexpr int32_t groups = 40;

/// Marks the events that the server has activated: sets their CONTROL field to the id of the active event control.
void markEvents()
{
    const int32_t control = GameData::Inst()->eventControl;
    auto& tables = *TableManager::instance();
    const auto* const row = control ? tables.mTableEventControl.Find(control) : nullptr;
    if (!row) return;
    // The mark is written into the shared table row, so it outlasts the window. Marks of an
    // earlier control are not cleared; they stop counting because FirstOf compares them with the
    // current id.
    for (const int32_t id : row->GetEventList())
        if (const _TABLE_EVENT* const event = tables.mTableEvent.Find(id)) event->CONTROL = control;
}

/// Whether `now` is within the period of an event in `group`.
bool isThere(int32_t group, DateTime now)
{
    auto& tables = *TableManager::instance();
    // One running event is enough, and it need not be the one that FirstOf returns.
    return std::ranges::any_of(tables.Query("dwMainEventGroup = {0}", tables.mTableEvent, group),
                               [now](const _TABLE_EVENT* event) { return isRunning(*event, now); });
}
} // namespace

const _TABLE_EVENT* InterEvent::FirstOf(int32_t group)
{
    auto& tables = *TableManager::instance();
    // The row found here stands for its whole group: MakeTabs takes the tab's title from it, and
    // OnOpen its period.
    for (const _TABLE_EVENT* row : tables.Query("dwMainEventGroup = {0}", tables.mTableEvent, group))
        if (row->CONTROL == GameData::Inst()->eventControl) return row;
    return nullptr;
}

// ---- Tabs

void InterEvent::created()
{
    // Has to come before MakeTabs, which finds the groups through FirstOf and so depends on the
    // CONTROL marks.
    markEvents();
    MakeTabs();
}

void InterEvent::started()
{
    constexpr uint32_t title = 219;
    uiTitlebar->SetTitle(TableHelper::GetString(title));
}

void InterEvent::MakeTabs()
{
    // Tabs are made once, for activated groups whether they run now or not. OnOpen decides each
    // time which of them are visible.
    for (int32_t group = 0; group < groups; ++group) {
        const _TABLE_EVENT* const first = FirstOf(group);
        if (!first) continue;
        const auto tab = uiBaseTab.copy(uiTable->object());
        tab->onChange.add({this, &InterEvent::OnClickTab});
        // The tab carries its group number in this component. Tabs() recognises tabs by it, and
        // OnOpen and OnClickTab read the number back.
        tab->object()->getOrAdd<FilterComponent>()->filter = group;
        if (const auto labels = tab->object()->getAllBelow<Label>(true); !labels.empty())
            labels[0]->setText(first->MainGroupTitle());
        // The badge is registered under the group number, the same key that CheckNewContent
        // reports.
        if (const auto badges = tab->object()->getAllBelow<BadgeItem>(true); !badges.empty())
            AddBadgeItem(badges[0], group);
    }
}

std::vector<Ref<Toggle>> InterEvent::Tabs() const
{
    std::vector<Ref<Toggle>> tabs;
    // Children of the table without a FilterComponent are not tabs and are left out.
    for (const auto& object : uiTable->object()->children())
        if (object->get<FilterComponent>()) tabs.push_back(object->get<Toggle>());
    return tabs;
}

void InterEvent::OnOpen(int32_t openTab)
{
    NGUIBehaviour::OnOpen();
    uiTitlebar->UpdateData();
    CheckNewContent(false);
    uiEventList->UpdateEvent();
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    const ePERMISSION permission = user().ePermission;
    // The flag is static, so it stays set for windows that are opened later.
    if (permission == ePERMISSION::PERMISSION_DEVELOPER || permission == ePERMISSION::PERMISSION_GAMEMASTER)
        ShowHideTab = true;

    Ref<Toggle> chosen;
    for (const auto& tab : Tabs()) {
        const int32_t group = tab->object()->get<FilterComponent>()->filter;
        const _TABLE_EVENT* const row = FirstOf(group);
        // Normally a tab shows only while its event runs. With ShowHideTab, activated events
        // outside their period show too, with a red label instead of a white one.
        const bool runs = row && isRunning(*row, now), shows = runs || (row && ShowHideTab);
        tab->object()->setActive(shows);
        if (!shows) continue;
        if (ShowHideTab)
            tab->object()->getAllBelow<Label>(true).at(0)->setColor(runs ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1});
        // Takes the first visible tab, and replaces it if the requested one turns up. With visible
        // groups 3, 4 and 7 and openTab 7, the choice is 3, stays 3, then becomes 7. With openTab
        // -1 it stays 3.
        if (!chosen || group == openTab) chosen = tab;
    }
    uiTable->reposition();
    for (const auto& label : {labelNoHave, labelNoHave2}) UICommon::Show(label, !chosen);
    // No group has the number -1, so OpenTab then hides all four views. A tab that is already on
    // would not change by setValue(true), so OpenTab is called directly; otherwise the change
    // reaches it through OnClickTab.
    if (!chosen)
        OpenTab(-1);
    else if (chosen->value())
        OpenTab(chosen->object()->get<FilterComponent>()->filter);
    else
        chosen->setValue(true);
}

void InterEvent::OnClickTab()
{
    const auto tab = Toggle::current();
    // A tab that was switched off leaves the filter null, so only the tab that was switched on
    // opens its group.
    const auto filter = tab->value() ? tab->object()->get<FilterComponent>() : nullptr;
    if (filter) OpenTab(filter->filter);
}

void InterEvent::OpenTab(int32_t tab)
{
    curTab = tab;
    // Leaving the board hides the event balances. For the board itself they are left as they are
    // here.
    if (tab != Board) ShowPurse(eITEMTYPE::ITEMTYPE_NONE);
    UICommon::Show(uiEventRoulette, tab == Wheel);
    UICommon::Show(uiEventRouletteSquare, tab == Board);
    UICommon::Show(uiEventContinue, tab == Chain);
    // The list serves each group without a view of its own, such as Collection. The check for 0
    // keeps it hidden for -1.
    UICommon::Show(uiEventList, tab >= 0 && tab != Wheel && tab != Board && tab != Chain);
    // Relies on the line above having shown or hidden the list; a hidden list is not filtered.
    if (uiEventList->object()->isActive()) uiEventList->UpdateFilter(tab);
}

void InterEvent::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    checkBadge(NGType::Event);
}

// ---- Balances and badges

void InterEvent::ShowPurse(eITEMTYPE currency)
{
    // Each balance follows its own comparison, so at most one is visible, and ITEMTYPE_NONE hides
    // both.
    uiTitlebar->ShowLuckCoin(currency == eITEMTYPE::ITEMTYPE_LUCKY_COIN);
    uiTitlebar->ShowRoulettePoint2(currency == eITEMTYPE::ITEMTYPE_ROULETTEPOINT2);
}

void InterEvent::UpdateRubyGold() { uiTitlebar->UpdateData(true); }

void InterEvent::HoldPurse(bool holds)
{
    // On resuming, the balances catch up once before the regular updates start again. If they were
    // not paused, nothing is refreshed.
    if (!holds && !uiTitlebar->isEnabled()) uiTitlebar->UpdateData(true);
    uiTitlebar->setEnabled(!holds);
}

void InterEvent::UpdateData(const _EVENT_DATA& eventData)
{
    const _TABLE_EVENT* const row = TableManager::instance()->mTableEvent.Find(eventData.nEventID);
    // The wheel and the board take nothing from a changed event record. Of the others, the chain
    // view refreshes as a whole, while the list receives just the changed event.
    if (!row || row->dwMainEventGroup == Wheel || row->dwMainEventGroup == Board) return;
    if (row->dwMainEventGroup == Chain)
        uiEventContinue->UpdateEvent();
    else
        uiEventList->UpdateEvent(*row, eventData);
}

void InterEvent::CheckBadgeTab(const Callback<void(int32_t, uint32_t)>& actionTab)
{
    constexpr int32_t pointsForATurn = 10;
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    auto& tables = *TableManager::instance();
    for (const _EVENT_DATA& event : user().EventData) {
        // An id of 0 marks a slot without an event. A group is reported once for each of its
        // claimable events, so callers must expect repeats.
        const bool isDue = event.nEventID != 0 && event.eEventState == EVENTSTATE_REWARD;
        const _TABLE_EVENT* const row = isDue ? tables.mTableEvent.Find(event.nEventID) : nullptr;
        if (row && row->dwMainEventGroup != Wheel && isRunning(*row, now)) actionTab(row->dwMainEventGroup, row->dwID);
    }
    // The wheel is left out of the loop above because its badge depends on points: 10 points are
    // enough for a turn, 9 are not. The id 1 is a fixed one, as no single event is the reason.
    if (user().nPoint[+ePOINT::ROULETTEPOINT] >= pointsForATurn && isThere(Wheel, now)) actionTab(Wheel, 1);
    // For the board, both the currency and the price of a spin come from its table row. Without
    // that row there is no badge.
    const auto* const board = tables.mTableEventRoulette2.Find(UIEventRouletteSquare::ROULETTEINDEX());
    if (board && GetPointByItemType(user(), board->dwSpinItem) >= board->dwSpinItemValue && isThere(Board, now))
        actionTab(Board, 1);
}

void InterEvent::CheckNewContent(bool)
{
    // Clearing first removes badges whose reason is gone, since CheckBadgeTab reports only the
    // reasons that hold now.
    ClearBadgeTabCurData();
    CheckBadgeTab([this](int32_t group, uint32_t id) { AddBadgeTabCurData(group, id, nullptr); });
}

BADGE(NGType::Event, InterEvent, Start)
void InterEvent::CheckBadgePath(Callback<void(bool)> actionResult)
{
    bool isThere = false;
    // CheckBadgeTab runs the callback before it returns, so the flag is final when it is passed
    // on.
    CheckBadgeTab([&](int32_t, uint32_t) { isThere = true; });
    actionResult(isThere);
}

void InterEvent::MarkNew()
{
    showOrMark<InterEvent>(NGType::Event, [](InterEvent& events) { events.CheckNewContent(false); });
}

// ---- Rewards

void InterEvent::Take(int32_t eventID, Callback<void(const _EVENT_DATA&)> actionTaken)
{
    const auto onTaken = [actionTaken](const auto& reply) {
        constexpr uint32_t hereItIs = 447;
        // Looks up the slot when the reply arrives, as the record may have changed since the
        // request. An id of 0 is refused, because it would match an empty slot.
        const auto own = std::ranges::find(user().EventData, reply->nEventID, &_EVENT_DATA::nEventID);
        if (reply->nEventID == 0 || own == user().EventData.end()) return;
        InterMessage::Set(TableHelper::GetString(hereItIs));
        // The next event takes over the slot of the claimed one: after claiming event 11 with 12
        // as the next, the slot holds 12. Without a next event the slot is completed, so that
        // CheckBadgeTab no longer reports it.
        if (reply->NextEventData.nEventID != 0)
            *own = reply->NextEventData;
        else
            own->eEventState = EVENTSTATE_COMPLETE;
        actionTaken(*own);
        MarkNew();
    };
    packets().Send_ReqEventReward(covered(onTaken), eventID);
}

// ---- Notifications

RECV(_PACKET_BROADCAST_EVENT_UPDATE, News::FromLogin)
{
    PacketDispatcher::whenUserRecordIsHere([data](_USER_DATA& user) {
        const auto stored = std::ranges::find(user.EventData, data->EventData.nEventID, &_EVENT_DATA::nEventID);
        // Only events that the record already holds are updated. Others are dropped, as is an id
        // of 0.
        if (data->EventData.nEventID == 0 || stored == user.EventData.end()) return;
        *stored = data->EventData;
        const auto windows = NGUIManager::instance();
        if (windows->IsLoaded(NGType::Event))
            if (const auto events = window<InterEvent>(NGType::Event)) events->UpdateData(data->EventData);
        if (const auto alarm = EventAlarm::Get()) alarm->UpdateData(data->EventData);
        // Other states add no reason for a badge, so the badges are recounted only for this one.
        if (data->EventData.eEventState == eEVENTSTATE::EVENTSTATE_REWARD) InterEvent::MarkNew();
    });
    return 1;
}

RECV(_PACKET_BROADCAST_ROULETTEPOINT_UPDATE)
{
    auto& points = user().nPoint;
    // The packet brings totals, which replace the stored values. The badges follow, because
    // CheckBadgeTab compares the points with the price of a turn.
    points[+ePOINT::ROULETTEPOINT] = data->nRoulettePoint;
    points[+ePOINT::ROULETTEDAILYPOINT] = data->nRouletteDailyPoint;
    InterEvent::MarkNew();
    return 1;
}
