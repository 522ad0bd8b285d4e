/*
 * Runs the attendance window from the records in the player's data. CheckEnableReward works out
 * the visible tabs, the badges and the flags that OpenTab relies on, so it has to run before a tab
 * is chosen automatically. Claims go out as one request per attendance ID, and their replies are
 * treated as a batch: the badges, the message and the change of tab wait for the last one.
 * Notifications and resets change the record first and then come back through CheckEnableReward.
 */
#include "features/events/InterAttend.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "net/protocol/packets/Events.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/Periods.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeItem.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"

#include <algorithm>

LAYOUT_COMPILED_HERE(InterAttend)

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterAttend.prefab", InterAttend)

using enum eATTEND;
using enum eATTENDSTATE;

// The values are indexes into uiTab, so their order must match the order of the toggles there.
enum Tab : int32_t { RestTab, DailyTab, WeeklyTab, MonthlyTab };
constexpr int32_t restKey = +eATTENDTYPE::eATTENDTYPE_RESTTIME; // badge key

const _ATTEND_DATA& record(eATTEND attend) { return user().AttendData[+attend]; }

// Relies on the order of eATTEND: the records for play time come before ATTEND_WEEK, whose value
// is therefore their count.
auto daily() { return std::span(user().AttendData).first(+ATTEND_WEEK); }
} // namespace

void InterAttend::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Has to precede OpenTab, which reads the badge entries and the weekly and monthly flags set
    // here.
    CheckEnableReward();
    OpenTab();
}

void InterAttend::OnOpen(Action result)
{
    OnOpen();
    callbackResult = std::move(result);
}

void InterAttend::OnClose(bool bBack)
{
    // Clears the callback before running it, so that it runs once even if it opens or closes this
    // window again.
    if (const Action result = std::exchange(callbackResult, {})) result();
    NGUIBehaviour::OnClose(bBack);
}

// ---- Content

bool InterAttend::CheckEnable(eATTEND attend)
{
    // An attendance ID without a table row counts as not running.
    const auto* const row = TableManager::instance()->mTableAttend.Find(record(attend).nAttendID);
    return row && isRunning(*row, GameData::Inst()->GetServerDateTimeNow());
}

void InterAttend::SetVisible(int32_t tab, bool enable)
{
    uiTab.at(static_cast<size_t>(tab))->object()->setActive(enable);
    uiTable->reposition();
}

bool InterAttend::CheckEnableReward()
{
    // The assignment inside the call also keeps the result for the loop below and for OpenTab.
    SetVisible(WeeklyTab, enableWeekly = CheckEnable(ATTEND_WEEK));
    SetVisible(MonthlyTab, enableMonthly = CheckEnable(ATTEND_MONTH));

    auto& tables = *TableManager::instance();
    // The entries are rebuilt from nothing at each call; otherwise rewards already claimed would
    // keep their badge.
    ClearBadgeTabCurData();
    bool hasReward = false;
    const auto add = [&](int32_t key, int32_t id) {
        AddBadgeTabCurData(key, static_cast<uint32_t>(id), {});
        hasReward = true;
    };
    for (int32_t i = 0; i < +TOTAL_ATTEND; ++i) {
        const eATTEND attend{i};
        // A reward outside its period gets no badge, because its tab is hidden.
        if ((attend == ATTEND_WEEK && !enableWeekly) || (attend == ATTEND_MONTH && !enableMonthly)) continue;
        const auto* const row = tables.mTableAttend.Find(record(attend).nAttendID);
        if (row && record(attend).eAttendState == ATTENDSTATE_REWARD) add(row->dwAttendType, row->dwID);
    }
    // Rest rewards depend on the player's rest points, not on a stored state. With rows that need
    // 10 and 30 points, 20 points match the first. One entry is added, however many rows match.
    if (!tables
             .Query("dwAttendType = {0} and dwNeedRestPoint <= {1}", tables.mTableAttend, restKey,
                    user().nPoint[+ePOINT::RESTTIME])
             .empty())
        add(restKey, 1);
    ShowBadgePath(hasReward);
    // The badge depends on hasReward alone, but the result is also true while the record
    // ATTEND_PLAYTIME_8 is not complete.
    return hasReward || record(ATTEND_PLAYTIME_8).eAttendState != ATTENDSTATE_COMPLETE;
}

void InterAttend::UpdateStateDaily()
{
    if (IsActive() && uiTab[DailyTab]->value()) uiAttendDaily->SetState();
}

void InterAttend::Renew()
{
    if (const auto attendance = NGUIManager::instance()->GetUI<InterAttend>(NGType::Attend, false))
        attendance->UpdateAll();
}

void InterAttend::UpdateAll()
{
    // Runs for a closed window too, because the badge has to be right without it.
    CheckEnableReward();
    if (!IsActive()) return;
    const int32_t tab = shownTab();
    if (!uiTab.at(static_cast<size_t>(tab))->object()->isActive()) return OpenTab(); // the tab's period has ended
    // No tab has the index -1, so this hides all four panels. The next call then really activates
    // the shown panel again instead of finding it already active.
    OnClickToggle(-1);
    OnClickToggle(tab);
}

// ---- Tabs

int32_t InterAttend::shownTab() const
{
    const auto shown = std::ranges::find_if(uiTab, [](const auto& tab) { return tab->value(); });
    return shown == uiTab.end() ? RestTab : static_cast<int32_t>(shown - uiTab.begin());
}

void InterAttend::OpenTab()
{
    const auto isDue = [](const _ATTEND_DATA& attend) { return attend.eAttendState == ATTENDSTATE_REWARD; };
    // The entry comes from CheckEnableReward, while the checks below read the records directly.
    const auto rest = GetBadgeTabItem(restKey);
    if (rest && !rest->curData().empty()) return OpenTab(RestTab);
    if (std::ranges::any_of(daily(), isDue)) return OpenTab(DailyTab);
    if (enableWeekly && isDue(record(ATTEND_WEEK))) return OpenTab(WeeklyTab);
    if (enableMonthly && isDue(record(ATTEND_MONTH))) return OpenTab(MonthlyTab);
    OpenTab(RestTab);
}

void InterAttend::OpenTab(int32_t index)
{
    uiTab.at(static_cast<size_t>(index))->setValue(true);
    // Switches the panels directly, so they are right even if the tab was already selected and its
    // value doesn't change.
    OnClickToggle(index);
}

void InterAttend::OnClickToggle(int32_t index)
{
    uiAttendRestReward->object()->setActive(index == RestTab);
    uiAttendDaily->object()->setActive(index == DailyTab);
    uiAttendWeekly->object()->setActive(index == WeeklyTab);
    uiAttendMonthly->object()->setActive(index == MonthlyTab);
}

void InterAttend::OnChange(int32_t index)
{
    // A tab that is being switched off does nothing here; the one switched on chooses the panel.
    if (Toggle::current()->value()) OnClickToggle(index);
}

// ---- Claiming rewards

void InterAttend::RequestRewardDaily()
{
    // Sends one request per reward. ReturnRequestReward combines the replies into a single
    // message.
    for (const _ATTEND_DATA& attend : daily())
        if (attend.eAttendState == ATTENDSTATE_REWARD) RequestReward(attend.nAttendID);
}

void InterAttend::RequestReward(int32_t attendID)
{
    // Ignores repeated clicks while the request is pending. The reply removes the ID, so a failed
    // claim can be tried again.
    if (std::ranges::find(requested, attendID) != requested.end()) return;
    requested.push_back(attendID);
    packets().Send_ReqAttendReward({this,
                                    [this, attendID](const Held<_PACKET_RESPONSE_ATTEND_REWARD>& reply) {
                                        return ReturnRequestReward(attendID, *reply);
                                    }},
                                   attendID);
}

int32_t InterAttend::ReturnRequestReward(int32_t attendID, const _PACKET_RESPONSE_ATTEND_REWARD& reply)
{
    // Uses the ID that was requested, not the one in the reply, so a failed request also leaves
    // the list and can't hold up the batch.
    std::erase(requested, attendID);
    if (reply.nReturnCode > 0) {
        isRewarded = true;
        const auto stored = std::ranges::find(user().AttendData, reply.nAttendID, &_ATTEND_DATA::nAttendID);
        if (stored != user().AttendData.end()) stored->eAttendState = ATTENDSTATE_COMPLETE;
        for (UIAttendPanel* panel :
             std::initializer_list<UIAttendPanel*>{uiAttendDaily.get(), uiAttendWeekly.get(), uiAttendMonthly.get()})
            panel->SetStateComplete(reply.nAttendID);
    }
    // With three pending requests, the first two replies end here and the third continues.
    if (!requested.empty()) return reply.nReturnCode;

    CheckEnableReward();
    // Reads and resets the flag for the next batch. One success among several failures is enough
    // for the message.
    if (!std::exchange(isRewarded, false)) return reply.nReturnCode;
    constexpr uint32_t thereItIs = 447;
    InterMessage::Set(TableHelper::GetString(thereItIs));
    BadgeManager::instance()->CheckBadgePath(NGType::Mail);
    // The capture keeps the tab shown now, to compare it with the tab shown when the time is up.
    // OpenTab then moves on to the next reward that is due.
    CallAfter(0.5f, {this, [this, tab = shownTab()] {
                         if (IsActive() && tab == shownTab()) OpenTab(); // unless the player has switched tabs
                     }});
    return reply.nReturnCode;
}

// ---- Notifications

RECV(_PACKET_BROADCAST_ATTEND_UPDATE, News::FromLogin)
{
    // Captures `data` by value, because the function may run after this handler has returned, once
    // the player's record is there.
    PacketDispatcher::whenUserRecordIsHere([data](_USER_DATA& user) {
        const auto stored = std::ranges::find(user.AttendData, data->AttendData.nAttendID, &_ATTEND_DATA::nAttendID);
        // An ID that isn't in the record is ignored, and the window stays as it is.
        if (stored == user.AttendData.end()) return;
        *stored = data->AttendData;
        if (const auto attend = window<InterAttend>(NGType::Attend)) {
            attend->CheckEnableReward();
            attend->UpdateStateDaily();
        }
    });
    return 0;
}
