/*
 * Shows one attendance reward and passes a tap on it to the attendance window. SetData takes the
 * id, type and label from a table row, SetState switches the marks, and OnClick uses both: the
 * state decides between claim and tooltip, the type decides which request is sent.
 */
#include "features/events/UIAttendItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Tweener.h"
#include "features/events/InterAttend.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UIAttendItem)

namespace
{
COMPONENT(UIAttendItem)

using enum eATTENDTYPE;
using enum eATTENDSTATE;
} // namespace

void UIAttendItem::SetData(const _TABLE_ATTEND& tblAttend, int32_t index)
{
    const int32_t item = tblAttend.GetItemID();
    const auto* const row = TableManager::instance()->mTableItem.Find(item);
    // Without an item row the label shows the missing id, and the fields and the tap handler stay
    // as they were.
    if (!row) return labelDate->setText(StringMng::Format("Item Table is Null - {0}", item));
    attendID = tblAttend.dwID;
    attendType = tblAttend.dwAttendType;
    this->index = index;

    constexpr uint32_t minutes = 248;
    // The last two digits of the id are the day: an id of 30215 gives 15.
    const int32_t day = tblAttend.dwID % 100;
    if (attendType == +eATTENDTYPE_MONTH)
        labelDate->setText(std::to_string(day));
    else if (attendType == +eATTENDTYPE_WEEK)
        labelDate->setText(StringMng::Format(Localization::text("InterAttend.Day"), day));
    else
        labelDate->setText(std::to_string(tblAttend.dwAttendTime) + TableHelper::GetString(minutes));

    const bool isWorn = row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP || row->dwItemType == eITEMTYPE::ITEMTYPE_COSTUME;
    iconSlot->SetItemIcon(item, isWorn ? 0 : tblAttend.dwCompensationCount);
    iconSlot->onClickItem = {this, [this](const Ref<IconSlot>&) { OnClick(); }};
}

void UIAttendItem::SetState(eATTENDSTATE state)
{
    eventState = state;
    goReady->setActive(state == ATTENDSTATE_REWARD);
    goComplete->setActive(state == ATTENDSTATE_COMPLETE);
}

void UIAttendItem::SetStateComplete()
{
    // SetState comes first because it activates the stamp whose animation the next line replays.
    SetState(ATTENDSTATE_COMPLETE);
    Tweener::replay(goComplete);
}

void UIAttendItem::OnClick()
{
    if (eventState != ATTENDSTATE_REWARD) return iconSlot->ShowToolTip();
    // Play time rewards are logged on each claim, the other types only for the item with index 0.
    if (attendType == +eATTENDTYPE_DAY)
        Analytics::LogEvent("reward_daily");
    else if (index == 0)
        Analytics::LogEvent(attendType == +eATTENDTYPE_MONTH ? "reward_monthly" : "reward_special");
    const auto window = baseNGUI.as<InterAttend>();
    if (attendType == +eATTENDTYPE_DAY)
        window->RequestRewardDaily();
    else
        window->RequestReward(attendID);
}
