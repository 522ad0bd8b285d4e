#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

#include <array>
#include <set>

/// A month to choose.
class ToggleMonth : public UIInternalBase
{
public:
    int32_t month = 0;
    Ref<Toggle> toggleMonth;
    Ref<Label> labelMonth;

    /// The selected one is chosen as soon as the calendar shows.
    void SetMonth(int32_t month, bool enabled, bool selected);
    /// Told of its month whenever that is chosen.
    void SetOnToggle(Callback<void(int32_t)> onToggle);

    LAYOUT_FIELDS(toggleMonth, labelMonth)
};

/// A day of the month, or nothing before the first.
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

/// The months from now to the end of the year: on which days the partner has got a heart, and what there is to celebrate.
class UICoupleCalendar : public UIInternalBase
{
public:
    std::array<Ref<ToggleMonth>, 12> toggleMonth;
    Ref<Table> uiTableMonth, uiTableDay;
    Template<UICoupleCalendarDay> baseCalendarDay;
    Ref<Sprite> spriteSelected;
    Ref<Label> labelEventDay;
    int32_t selectedMonth = 0, selectedDay = 0;

    /// Asks for the hearts of this player.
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
    DateTime today_;                 // that it shows
    std::set<int32_t> listHeartDate; // 1224: on December 24, of whatever year
    std::vector<Ref<UICoupleCalendarDay>> cells_;
};
