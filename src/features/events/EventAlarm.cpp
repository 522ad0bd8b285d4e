/*
 * Keeps the widget in line with one event record. SetData finds the table row, hides the widget if
 * the row is missing or its period isn't running, and lets SetState choose the visible parts.
 * Updates and language changes lead back to SetData, so tblEvent decides whether they matter.
 */
#include "features/events/EventAlarm.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/events/InterEvent.h"
#include "player/GameData.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/Periods.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/EventAlarm.json", EventAlarm)

using enum eEVENTSTATE;
} // namespace

Ref<EventAlarm> EventAlarm::Get() { return partOf<EventAlarm>(NGType::MiniMap); }

void EventAlarm::SetState(eEVENTSTATE state)
{
    constexpr uint32_t takeIt = 610;
    const bool isDue = state == EVENTSTATE_REWARD;
    UICommon::Show(btnEvent, state != EVENTSTATE_COMPLETE);
    UICommon::Show(labelComment, state != EVENTSTATE_COMPLETE && !isDue);
    // The comment and this label are not shown together by SetState. SetRemainTime can show this
    // label again beside the comment.
    UICommon::Show(labelText, isDue);
    if (goFx) goFx->setActive(isDue);
    if (isDue) labelText->setText(TableHelper::GetString(takeIt));
}

void EventAlarm::SetData()
{
    // Without a current event the widget stays as it is.
    if (const _EVENT_DATA* const present = UIEventContinue::CurrentEventID()) SetData(*present);
}

void EventAlarm::SetData(const _EVENT_DATA& event)
{
    // Stored even if the event isn't running, so that UpdateData still recognises its ID later.
    tblEvent = TableManager::instance()->mTableEvent.Find(event.nEventID);
    const bool shows = tblEvent && isRunning(*tblEvent, GameData::Inst()->GetServerDateTimeNow());
    object()->setActive(shows);
    if (!shows) return;
    // Must come before SetRemainTime, because it hides labelText for an event that is still in
    // progress.
    SetState(event.eEventState);
    if (const _TABLE_ITEM* const item = TableManager::instance()->mTableItem.Find(tblEvent->GetRewardItem(0)))
        AtlasLink::UISprite(spriteReward, item->dwIcon_index, true);
    labelComment->setText(tblEvent->EventComment());
    const auto& goal = tblEvent->eventInfo[0];
    if (event.eEventState == EVENTSTATE_REGIST && goal.dwEventClearType == +eQUESTTRIGGER::QUESTTRIGGER_PLAYTIME)
        SetRemainTime(static_cast<int32_t>(int64_t{goal.dwEventClearCount} - event.nCount[0]));
}

void EventAlarm::SetRemainTime(int32_t remainTime)
{
    UICommon::Show(labelText, true);
    labelText->setText(UICommon::GetStringMinutes(remainTime));
}

void EventAlarm::UpdateData(const _EVENT_DATA& event)
{
    // Updates for other events are ignored, as are all updates while no table row is known.
    if (tblEvent && static_cast<int32_t>(tblEvent->dwID) == event.nEventID) SetData(event);
}

void EventAlarm::UpdateLanguage()
{
    if (tblEvent) SetData();
}

void EventAlarm::OnClickButton()
{
    Analytics::LogEvent("event_alarm");
    if (const auto events = window<InterEvent>(NGType::Event)) events->OpenTabContinueEvent();
}
