#include "features/social/UICoupleCalendar.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/social/CoupleLeaderboard.h"
#include "player/GameData.h"
#include "tables/rows/SocialRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/ToggleMonth.json", ToggleMonth)
PART("UI/Parts/UICoupleCalendarDay.json", UICoupleCalendarDay)
PART("UI/Parts/UICoupleCalendar.json", UICoupleCalendar)

DateTime today() { return GameData::Inst()->GetServerDateTimeNow().date(); }

int32_t numberOf(int32_t month, int32_t day) { return month * 100 + day; }
} // namespace

// ---- Months

void ToggleMonth::SetMonth(int32_t number, bool enabled, bool selected)
{
    month = number;
    labelMonth->setText(StringMng::Format(TableHelper::GetString(1130), number));
    object()->setActive(enabled);
    toggleMonth->setValue(false);
    if (selected) CoroutineAgent::OnNextFrameRoutine({this, [this] { toggleMonth->setValue(true); }});
}

void ToggleMonth::SetOnToggle(Callback<void(int32_t)> onToggle)
{
    toggleMonth->onChange.add({this, [this, onToggle] {
                                   if (toggleMonth->value()) onToggle(month);
                               }});
}

// ---- Days

void UICoupleCalendarDay::Set(int32_t day, int32_t weekday)
{
    constexpr int32_t sunday = 0, saturday = 6;
    DAY = day;
    UICommon::Show(button, day != blank);
    labelDay->setText(day == blank ? "" : std::to_string(day));
    labelDay->setColor(weekday == sunday ? crSunday : weekday == saturday ? crSaturday : Theme::color("paper"));
    ReceiveHeart(false);
}

void UICoupleCalendarDay::ReceiveHeart(bool received) { UICommon::Show(spriteHeart, received); }

// ---- Calendar

void UICoupleCalendar::created()
{
    UICommon::Show(baseCalendarDay, false);
    for (const auto& toggle : toggleMonth) toggle->SetOnToggle({this, &UICoupleCalendar::OnClickMonth});
}

void UICoupleCalendar::enabled()
{
    UIInternalBase::enabled();
    ShowMonths();
}

void UICoupleCalendar::updated()
{
    if (today_ != today()) ShowMonths(); // midnight
}

void UICoupleCalendar::ShowMonths()
{
    today_ = today();
    const int32_t now = today_.month();
    for (int32_t month = 1; const auto& toggle : toggleMonth) {
        toggle->SetMonth(month, month >= now, month == now);
        ++month;
    }
    uiTableMonth->reposition();
}

/// Loads the hearts that a player has received. If `playerid` has not changed, the days that are already marked stay marked
/// until the new list arrives.
void UICoupleCalendar::Init(uint32_t playerid)
{
    if (std::exchange(playerid_, playerid) != playerid) listHeartDate.clear();
    ShowHearts();
    const auto answered = [this, playerid](const Couple::Leaderboard::Hearts& hearts) {
        if (!hearts || playerid != playerid_) return;
        listHeartDate.clear();
        for (const Couple::HeartInfo& heart : *hearts)
            listHeartDate.insert(numberOf(heart.recvtime.month(), heart.recvtime.day()));
        ShowHearts();
    };
    Couple::Leaderboard::RequestReceiveHeart(playerid, {this, answered});
}

void UICoupleCalendar::ShowHearts()
{
    for (const auto& cell : cells_)
        cell->ReceiveHeart(cell->DAY > 0 && listHeartDate.contains(numberOf(selectedMonth, cell->DAY)));
}

void UICoupleCalendar::OnClickMonth(int32_t month)
{
    const DateTime now = today(), first(now.year(), month, 1);
    const int32_t blanks = first.dayOfWeek(), days = (first.addMonths(1) - first).days();
    selectedMonth = month;
    selectedDay = month == now.month() ? now.day() : 1;
    while (std::cmp_less(cells_.size(), blanks + days)) {
        cells_.push_back(baseCalendarDay.copy(uiTableDay->object()));
        cells_.back()->onClick = {this, &UICoupleCalendar::OnClickDay};
    }
    for (int32_t i = 0; const auto& cell : cells_) {
        UICommon::Show(cell, i < blanks + days);
        const bool isDay = i >= blanks && i < blanks + days;
        cell->Set(isDay ? i - blanks + 1 : UICoupleCalendarDay::blank, i % 7);
        ++i;
    }
    uiTableDay->reposition();
    ShowHearts();
    OnClickDay(cells_[static_cast<size_t>(blanks + selectedDay - 1)]);
}

/// Selects a day, and shows its events.
void UICoupleCalendar::OnClickDay(const Ref<UICoupleCalendarDay>& cell)
{
    selectedDay = cell->DAY;
    spriteSelected->object()->setParent(cell->object(), false);
    spriteSelected->object()->setPosition({});
    const DateTime now = today();
    const int32_t daysFromNow = (DateTime(now.year(), selectedMonth, selectedDay) - now).days() + 1;
    TableManager* const tables = TableManager::instance();
    std::string text;
    const auto add = [&](const char* condition, int32_t value) {
        for (const auto* feast : tables->Query(condition, tables->mTableCouple, value))
            text += (text.empty() ? "" : "\n") + feast->dwDescription.text();
    };
    add("dwDayType = 0 and dwCountValue = {0}", numberOf(selectedMonth, selectedDay));
    add("dwDayType = 1 and dwCountValue = {0}", daysFromNow);
    labelEventDay->setText(text);
}
