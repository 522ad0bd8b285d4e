/*
 * Fills three reward panels from the player's attendance records. On opening, the base class lets
 * the panel build its items in SetData and then mark them in SetState, an order that matters
 * because SetState walks the items just built. The play time panel looks up a record for each
 * item, while the weekly and monthly panels each go by a single record that points at the current
 * day, from which the states of the other days follow.
 */
#include "features/events/UIAttendPanels.h"

#include "core/StringMng.h"
#include "engine/DateTime.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/Periods.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

#include <algorithm>

LAYOUT_COMPILED_HERE(UIAttendDaily)
LAYOUT_COMPILED_HERE(UIAttendWeekly)
LAYOUT_COMPILED_HERE(UIAttendMonthly)

namespace
{
COMPONENT(UIAttendDaily)
COMPONENT(UIAttendWeekly)
COMPONENT(UIAttendMonthly)

using enum eATTEND;
using enum eATTENDSTATE;

/// Returns all rewards with the attendance type and the player type of `attend`.
std::vector<const _TABLE_ATTEND*> rowsLike(const _ATTEND_DATA& attend)
{
    auto& tables = *TableManager::instance();
    // The record supplies only an id; its row supplies the two types to search for. An unknown id
    // gives an empty list.
    const auto* const row = tables.mTableAttend.Find(attend.nAttendID);
    if (!row) return {};
    return tables.Query("dwUserType = {0} and dwAttendType = {1}", tables.mTableAttend, row->dwUserType,
                        row->dwAttendType);
}
} // namespace

// ---- Base class

void UIAttendPanel::Opening()
{
    const auto game = GameData::Get();
    if (!game || !game->_UserData) return;
    SetData();
    SetState();
}

void UIAttendPanel::Clear(const Ref<Table>& table)
{
    items.clear();
    UICommon::DestroyActiveChild(table->object());
}

void UIAttendPanel::Add(const Ref<UIAttendItem>& item, const _TABLE_ATTEND& row, int32_t index)
{
    item->SetData(row, index);
    items.push_back(item);
}

void UIAttendPanel::SetState(const _ATTEND_DATA& present)
{
    // Relies on ids that grow with the days. With present at id 105, item 104 is complete, 105
    // takes the recorded state and 106 has to wait.
    for (const auto& item : items)
        item->SetState(item->attendID < present.nAttendID   ? ATTENDSTATE_COMPLETE
                       : item->attendID > present.nAttendID ? ATTENDSTATE_REGIST
                                                            : present.eAttendState);
}

void UIAttendPanel::SetStateComplete(int32_t id)
{
    for (const auto& item : items)
        if (item->attendID == id) item->SetStateComplete();
}

// ---- Play time

void UIAttendDaily::SetData()
{
    Clear(uiTable);
    for (int32_t i = 0; i < +ATTEND_WEEK; ++i)
        if (const auto* const row = TableManager::instance()->mTableAttend.Find(user().AttendData[i].nAttendID))
            Add(uiAttendItem.copy(uiTable->object()), *row, -1);
    uiTable->reposition();
}

void UIAttendDaily::SetState()
{
    for (const auto& item : items) {
        // Each play time reward has its own state, so the comparison by id in the base class would
        // not fit.
        const auto attend = std::ranges::find(user().AttendData, item->attendID, &_ATTEND_DATA::nAttendID);
        if (attend != user().AttendData.end()) item->SetState(attend->eAttendState);
    }
}

void UIAttendDaily::updated()
{
    constexpr uint32_t minutes = 248;
    // Integer division drops the started minute: 150 shows as 2.
    labelElapse->setText(std::to_string(user().nPoint[+ePOINT::PLAYTIME] / 60) + TableHelper::GetString(minutes));
}

// ---- Weekly

void UIAttendWeekly::SetData()
{
    // All three tables are cleared because an earlier opening may have filled a different one.
    for (const auto& table : {uiTable, uiTable_3, uiTable_8}) Clear(table);
    const auto rows = rowsLike(user().AttendData[+ATTEND_WEEK]);
    if (rows.empty()) return;
    labelPeriod->setText(periodText(rows[0]->dwAttendStartDate, rows[0]->dwAttendEndDate));

    // With fewer than eight rows, the last goes to the separate item: 7 rows put 6 in uiTable, 3
    // rows put 2 in uiTable_3, while 8 rows all go to uiTable_8. The list is not empty here, so
    // subtracting hasLast from its size cannot wrap.
    const bool hasLast = rows.size() < 8;
    const auto& table = rows.size() <= 3 ? uiTable_3 : hasLast ? uiTable : uiTable_8;
    for (size_t i = 0; i < rows.size() - hasLast; ++i) {
        const auto item = uiAttendItem.copy(table->object());
        item->object()->name = StringMng::Format("attend_{0}", rows[i]->dwID);
        Add(item, *rows[i], static_cast<int32_t>(i));
    }
    uiAttendItemLast->object()->setActive(hasLast);
    if (hasLast) Add(uiAttendItemLast, *rows.back(), -1);
    table->reposition();
}

void UIAttendWeekly::SetState() { UIAttendPanel::SetState(user().AttendData[+ATTEND_WEEK]); }

// ---- Monthly

void UIAttendMonthly::SetData()
{
    Clear(uiTable);
    for (int32_t i = 0; const _TABLE_ATTEND* row : rowsLike(user().AttendData[+ATTEND_MONTH])) {
        // The last gift of each week uses the long template: with 28 rows, i = 6, 13, 20 and 27.
        const auto& gift = i % 7 == 6 ? uiAttendItemLong : uiAttendItem;
        Add(gift.copy(uiTable->object()), *row, i++);
    }
    uiTable->reposition();
}

void UIAttendMonthly::SetState() { UIAttendPanel::SetState(user().AttendData[+ATTEND_MONTH]); }
