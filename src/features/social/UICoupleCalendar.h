#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

#include <array>
#include <set>

class ToggleMonth : public UIInternalBase
{
public:
    int32_t month = 0;
    Ref<Toggle> toggleMonth;
    Ref<Label> labelMonth;

    /// Sets the month of the toggle. `enabled`: whether the toggle is visible. `selected`: selects the toggle in the next
    /// frame.
    void SetMonth(int32_t month, bool enabled, bool selected);
    /// Adds a handler for the selection of this month. `onToggle` receives the number of the month.
    void SetOnToggle(Callback<void(int32_t)> onToggle);

    LAYOUT_FIELDS(toggleMonth, labelMonth)
};

/// Calendar cell of a day, or an empty cell before the first day.
class UICoupleCalendarDay : public UIInternalBase
{
public:
    static constexpr int32_t blank = -1;

    Color crSunday, crSaturday;
    int32_t DAY = blank;
    Callback<void(const Ref<UICoupleCalendarDay>&)> onClick;

    Ref<Button> button;
    Ref<Label> labelDay;
    Ref<Sprite> spriteHeart;

    void Set(int32_t day, int32_t weekday);
    void ReceiveHeart(bool received);

    LAYOUT_FIELDS(crSunday, crSaturday, button, labelDay, spriteHeart)
    LAYOUT_HANDLERS(On(button, OnClick))

private:
    void OnClick() { onClick(this); }
};

/// Calendar from this month to the end of the year. Marks the days with received hearts, and shows the events of the selected
/// day.
class UICoupleCalendar : public UIInternalBase
{
public:
    std::array<Ref<ToggleMonth>, 12> toggleMonth;
    Ref<Table> uiTableMonth, uiTableDay;
    Template<UICoupleCalendarDay> baseCalendarDay;
    Ref<Sprite> spriteSelected;
    Ref<Label> labelEventDay;
    int32_t selectedMonth = 0, selectedDay = 0;

    /// Loads the hearts that a player has received, and marks their days in the calendar.
    void Init(uint32_t playerid);

    LAYOUT_FIELDS(toggleMonth, uiTableMonth, uiTableDay, baseCalendarDay, spriteSelected, labelEventDay)

protected:
    void created() override;
    void enabled() override;
    void updated() override;

private:
    void ShowMonths();
    void OnClickMonth(int32_t month);
    void OnClickDay(const Ref<UICoupleCalendarDay>& cell);
    void ShowHearts();

    uint32_t playerid_ = 0;
    DateTime today_;                 // displayed date
    std::set<int32_t> listHeartDate; // month * 100 + day, for any year
    std::vector<Ref<UICoupleCalendarDay>> cells_;
};
