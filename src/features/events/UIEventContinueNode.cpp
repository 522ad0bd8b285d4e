/*
 * Places one step of an event chain on a winding grid and marks it as completed or claimable.
 * SetData has to run first, because it stores the eventID that UpdateEvent compares with the
 * current event and that OnClick passes to the UIEventContinue above.
 */
#include "features/events/UIEventContinueNode.h"

#include "engine/LayoutBuilder.h"
#include "features/events/UIEventContinue.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIEventContinueNode)

using enum eEVENTSTATE;
} // namespace

/// Shows a step. The path runs from left to right in the first row, back in the second, and so on.
void UIEventContinueNode::SetData(const _TABLE_EVENT& tblEvent, int32_t index, int32_t column, int32_t num)
{
    const int32_t line = index / column, step = index % column;
    const bool isEven = line % 2 == 0, isAtEnd = step == column - 1;
    place = line * column + (isEven ? step : column - 1 - step);
    // The arm points to the right neighbour. In a reversed row that is the previous step, so there
    // only step 0, at the right edge, has none.
    goArmRight->setActive(isEven ? !isAtEnd && index != num - 1 : step != 0);
    goArmDown->setActive(isAtEnd && index != num - 1);
    eventID = static_cast<int32_t>(tblEvent.dwID);
    if (const _TABLE_ITEM* const item = TableManager::instance()->mTableItem.Find(tblEvent.GetRewardItem(0)))
        AtlasLink::UISprite(spriteReward, item->dwIcon_index);
}

void UIEventContinueNode::UpdateEvent(const _EVENT_DATA& currentEvent)
{
    const bool isPresent = eventID == currentEvent.nEventID;
    // Chain ids must ascend: with event 12 current, 11 counts as completed and 13 does not.
    UICommon::Show(spriteComplete,
                   isPresent ? currentEvent.eEventState == EVENTSTATE_COMPLETE : eventID < currentEvent.nEventID);
    NGUIManager::ClearFx(spriteReward->object());
    if (isPresent && currentEvent.eEventState == EVENTSTATE_REWARD)
        NGUIManager::AddFx("FX_UI_AccessReward_01", spriteReward, 1);
}

void UIEventContinueNode::OnClick() { object()->getAbove<UIEventContinue>()->SelectEvent(eventID); }
