#pragma once

#include "engine/ui/Sprite.h"
#include "features/quests/DungeonTabs.h"

#include <array>

/// Base of the dungeon windows in which each day of the week has its own dungeons.
class DungeonDays : public DungeonTabs
{
public:
    std::array<Ref<Toggle>, 7> uiDayOfWeek; // from Monday to Sunday
    std::array<Ref<Sprite>, 7> uiImageOfDay;
    int32_t dayOfWeek = 0; // selected day; Monday is 0

    /// Selects the current day of the server clock.
    void UpdateDayOfWeekTab();
    void Choose(int32_t zone) override;
    virtual void OnClickDayOfWeek(int32_t dayOfWeek);
    /// Shows the tabs for the zones of the selected day.
    void UpdateDifficultTab();

    void OnClickMonday() { OnClickDay(0); }
    void OnClickTuesday() { OnClickDay(1); }
    void OnClickWednesday() { OnClickDay(2); }
    void OnClickThursday() { OnClickDay(3); }
    void OnClickFriday() { OnClickDay(4); }
    void OnClickSaturday() { OnClickDay(5); }
    void OnClickSunday() { OnClickDay(6); }

    /// Returns the day of the week by the server clock; Monday is 0.
    static int32_t Today();
    /// Whether the zone's schedule closes it now. True for a zone without a schedule.
    static bool IsClosed(int32_t zoneid);

    LAYOUT_FIELDS(uiDayOfWeek, uiImageOfDay)
    LAYOUT_HANDLERS(On(uiDayOfWeek, OnClickMonday, OnClickTuesday, OnClickWednesday, OnClickThursday, OnClickFriday,
                       OnClickSaturday, OnClickSunday))

protected:
    void created() override;
    /// Returns the zone group of Monday. Each following day adds 10.
    virtual int32_t GroupOfMonday() const = 0;

private:
    void OnClickDay(int32_t day);
};
