/*
 * Fills a list item with the text, icons, progress and rewards of an event and keeps its button in
 * step with the event state. SetData draws everything and ends in SetButtonState, which stores the
 * state in curState. That field drives both the sort order in Compare and the change check in
 * updated, so a new state has to go through SetButtonState.
 */
#include "features/events/UIEventListNode.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/events/InterEvent.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/EventRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
COMPONENT(UIEventListNode)

using enum eEVENTSTATE;
} // namespace

void UIEventListNode::SetData(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData)
{
    EventID = static_cast<int32_t>(tblEvent.dwID);
    std::string comment = tblEvent.EventComment();
    if (InterEvent::ShowHideTab) comment += StringMng::Format(" [FF4040]id : {0}[-]", EventID);
    labelComment->setText(comment);
    // dwCount serves as the id of a text here, and 0 leaves the label empty. The inserted counter
    // is capped at the goal: 12 with a goal of 10 is shown as 10.
    labelSubComment->setText(
        tblEvent.dwCount == 0
            ? ""
            : StringMng::Format(TableHelper::GetString(static_cast<uint32_t>(tblEvent.dwCount)),
                                std::min(eventData.nCount[0], tblEvent.eventInfo[0].dwEventClearCount)));
    SetEventIcon(tblEvent);
    SetItemIcon(tblEvent, eventData);
    SetButtonState(eventData.eEventState);
}

void UIEventListNode::updated()
{
    // Only the state is compared. SetData stores the new one in curState, so a change causes one
    // redraw and not one per update.
    const auto own = std::ranges::find(user().EventData, EventID, &_EVENT_DATA::nEventID);
    if (EventID != 0 && own != user().EventData.end() && own->eEventState != curState)
        if (const auto* const row = TableManager::instance()->mTableEvent.Find(EventID)) SetData(*row, *own);
}

void UIEventListNode::SetEventIcon(const _TABLE_EVENT& tblEvent)
{
    const auto icon = [&]() -> int32_t {
        switch (tblEvent.dwMainEventGroup) {
        // Here the icon depends on the class: an eClass of 3 gives icon 23.
        case 1: return +user().eClass + 20;
        case 5:
        case 16: return 10;
        case 6: return 9;
        case 18: return 31;
        default: return GameData::GetClassIcon(user().eGender, user().eClass);
        }
    };
    if (imgIcon) AtlasLink::UISprite(imgIcon, static_cast<uint32_t>(icon()));
}

void UIEventListNode::SetItemIcon(const _TABLE_EVENT& tblEvent, const _EVENT_DATA& eventData)
{
    const auto& rewards = tblEvent.rewardInfo;
    for (size_t i = 0; i < uiItemCollect.size(); ++i) {
        // A goal of 0 or less means that the slot has nothing to collect and is hidden.
        const int32_t need = tblEvent.eventInfo[i].dwEventClearCount;
        UICommon::Show(uiItemCollect[i], need > 0);
        if (need > 0)
            uiItemCollect[i]->SetItemIcon(tblEvent.GetEventItem(i), std::min(eventData.nCount[i], need), need);
    }
    uiItemReward->SetItemIcon(tblEvent.GetRewardItem(0), rewards[0].dwCompensationCount);
    if (!tableRewardList || !uiItemReward) return;
    // The slot of the first reward is passed along because it is the source of the copies below.
    UICommon::DestroyAllChild(tableRewardList->object(), uiItemReward->object());
    // Starts at 1, as reward 0 is already in uiItemReward, and stops at the first empty entry:
    // rewards 5, 7, 0, 9 add a single copy, for 7.
    for (size_t i = 1; i < rewards.size() && rewards[i].dwCompensationReward != 0; ++i)
        Layouts::copy(uiItemReward->object(), tableRewardList->object(), true)
            ->get<IconSlot>()
            ->SetItemIcon(tblEvent.GetRewardItem(i), rewards[i].dwCompensationCount);
    tableRewardList->repositionLater();
}

void UIEventListNode::SetButtonState(eEVENTSTATE state)
{
    curState = state;
    const bool isDone = state == EVENTSTATE_COMPLETE;
    UICommon::Show(btnReward, !isDone);
    UICommon::Show(imgComplete, isDone);
    UICommon::SetEnable(btnReward, state == EVENTSTATE_REWARD);
}

int UIEventListNode::Compare(const UIEventListNode& a, const UIEventListNode& b)
{
    const auto key = [](const UIEventListNode& row) {
        // false sorts before true, so a claimable event 7 precedes a completed event 3. Equal
        // states are ordered by EventID.
        return std::tuple(row.curState != EVENTSTATE_REWARD, row.curState, row.EventID);
    };
    return key(a) < key(b) ? -1 : 1;
}

void UIEventListNode::OnClickReward()
{
    InterEvent::Take(EventID, {this, [this](const _EVENT_DATA& event) {
                                   // The state has to be set before the table is repositioned,
                                   // because Compare reads curState.
                                   SetButtonState(event.eEventState);
                                   object()->getAbove<Table>()->reposition();
                               }});
}
