/*
 * Shows the event chain one page of steps at a time, with marks for the current and the selected
 * step and a box of details. SetData builds the page that holds the current step, then UpdateEvent
 * places the marks, fills the details and copies the record to shown. The updated method compares
 * the record with that copy and rebuilds on a difference. SelectEvent claims a due reward or
 * selects a step; after a claim, OnTaken moves on to the next step.
 */
#include "features/events/UIEventContinue.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/events/EventAlarm.h"
#include "features/events/InterEvent.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/EventRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
COMPONENT(UIEventContinue)
using UIEventContinueInfo = UIEventContinue::UIEventContinueInfo;
COMPONENT(UIEventContinueInfo)

using enum eEVENTSTATE;

const _TABLE_EVENT* rowOf(int32_t id) { return id ? TableManager::instance()->mTableEvent.Find(id) : nullptr; }
} // namespace

_EVENT_DATA* UIEventContinue::CurrentEventID()
{
    for (_EVENT_DATA& event : user().EventData)
        if (const _TABLE_EVENT* const row = rowOf(event.nEventID); row && row->dwMainEventGroup == InterEvent::Chain)
            return &event;
    return nullptr;
}

void UIEventContinue::created()
{
    uiTable->sorting = Container::Sorting::Custom;
    uiTable->compare = [](const Ref<GameObject>& a, const Ref<GameObject>& b) {
        return a->get<UIEventContinueNode>()->place - b->get<UIEventContinueNode>()->place;
    };
}

void UIEventContinue::enabled() { SetData(); }

/// Polls the current step of the event chain, and updates the panel when the step or its state has changed. Some changes come
/// without a notification, for example after a reconnect.
void UIEventContinue::updated()
{
    const _EVENT_DATA* const current = CurrentEventID();
    // Progress counts are not compared, so a new count alone does not rebuild the page.
    if (current && (current->nEventID != shown.nEventID || current->eEventState != shown.eEventState)) SetData();
}

void UIEventContinue::SetData()
{
    const _EVENT_DATA* const current = CurrentEventID();
    if (!current) return;
    auto& tables = *TableManager::instance();
    auto steps = tables.Query("dwMainEventGroup = {0}", tables.mTableEvent, +InterEvent::Chain);
    // Has to happen before startID is read, so that the pages count from the first step that
    // remains.
    std::erase_if(steps, [](const _TABLE_EVENT* row) { return row->CONTROL != GameData::Inst()->eventControl; });
    if (steps.empty()) return;
    startID = static_cast<int32_t>(steps.front()->dwID);
    for (const auto& step : uiTable->object()->getAllBelow<UIEventContinueNode>())
        UICommon::HideDestroy(step->object());
    // Rounds down to the start of a page: 20 steps after startID gives 20 / 18 = 1, so first is
    // 18. This takes the distance between ids as a position in the list, so the ids need to be
    // consecutive. An id below startID ends at 0.
    const int32_t first = std::max(0, numPerPage * ((current->nEventID - startID) / numPerPage));
    const auto count = static_cast<int32_t>(steps.size());
    for (int32_t i = 0; i < numPerPage && first + i < count; ++i)
        uiEventContinueNode.copy(uiTable->object())
            ->SetData(*steps[static_cast<size_t>(first + i)], i, uiTable->columns, std::min(numPerPage, count - first));
    // The steps must be in position before UpdateEvent copies their places to the marks.
    uiTable->reposition();
    uiEventPanel->SetData(InterEvent::Chain);
    UpdateEvent(0);
}

void UIEventContinue::UpdateEvent()
{
    // A hidden panel can skip this, since enabled calls SetData.
    if (object()->isActive()) UpdateEvent(selectEvent);
}

void UIEventContinue::UpdateEvent(int32_t selectEvent)
{
    const _EVENT_DATA* const current = CurrentEventID();
    if (!current) return;
    shown = *current;
    this->selectEvent = selectEvent ? selectEvent : current->nEventID;
    for (const auto& step : uiTable->object()->getAllBelow<UIEventContinueNode>()) {
        const auto mark = [&](const Ref<GameObject>& sign) {
            // The mark and the step can have different parents, so the position goes through world
            // space.
            sign->setPosition(sign->parent()->fromWorld(step->object()->toWorld({})));
        };
        if (step->eventID == this->selectEvent) mark(spriteSelect);
        if (step->eventID == current->nEventID) {
            mark(spriteActive);
            spriteActive->setActive(current->eEventState != EVENTSTATE_COMPLETE);
        }
        step->UpdateEvent(*current);
    }
    if (this->selectEvent == current->nEventID)
        uiEventContinueInfo->SetEventInfo(*current);
    else
        uiEventContinueInfo->SetEventInfo(this->selectEvent);
}

void UIEventContinue::SelectEvent(int32_t eventID)
{
    const _EVENT_DATA* const current = CurrentEventID();
    if (!current) return;
    if (eventID != current->nEventID || current->eEventState != EVENTSTATE_REWARD) return UpdateEvent(eventID);
    InterEvent::Take(eventID, [self = Ref(this)](const _EVENT_DATA& next) {
        // The panel may be closed or gone when the reply arrives; the alarm is updated in either
        // case.
        if (self && self->object()->isActive()) self->OnTaken(next);
        if (const auto alarm = EventAlarm::Get()) alarm->SetData(next);
    });
}

void UIEventContinue::OnTaken(const _EVENT_DATA& next)
{
    // With startID 1001, step 1019 has distance 18 and opens a new page, while 1020 only moves the
    // marks.
    if ((next.nEventID - startID) % numPerPage == 0)
        SetData(); // next page
    else
        UpdateEvent(0);
}

// ---- Selected step

const _TABLE_EVENT* UIEventContinue::UIEventContinueInfo::SetEventInfo(int32_t eventID)
{
    const _TABLE_EVENT* const row = rowOf(eventID);
    labelTitle->setText(row ? row->MainGroupTitle() : "");
    labelComment->setText(row ? row->EventComment() : "");
    // Hidden by default; the overload for the current step shows it again when a reward is due.
    labelTake->object()->setActive(false);
    uiItemReward->SetDataItem(row ? row->GetRewardItem(0) : 0, row ? row->rewardInfo[0].dwCompensationCount : 0, 0,
                              true);
    return row;
}

void UIEventContinue::UIEventContinueInfo::SetEventInfo(const _EVENT_DATA& eventData)
{
    const _TABLE_EVENT* const row = SetEventInfo(eventData.nEventID);
    labelTake->object()->setActive(row && eventData.eEventState == EVENTSTATE_REWARD);
    if (!row || eventData.eEventState != EVENTSTATE_REGIST) return;
    const auto& goal = row->eventInfo[0];
    // With a goal of 30 and a count of 12, a play time event shows the remaining 18 as minutes,
    // others show 12/30.
    labelComment->setText(
        goal.dwEventClearType == +eQUESTTRIGGER::QUESTTRIGGER_PLAYTIME
            ? StringMng::Format("{0} ({1})", row->EventComment(),
                                UICommon::GetStringMinutes(int64_t{goal.dwEventClearCount} - eventData.nCount[0]))
            : StringMng::Format("{0} ({1}/{2})", row->EventComment(), eventData.nCount[0], goal.dwEventClearCount));
}
