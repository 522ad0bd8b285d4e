#pragma once

#include "engine/ui/Sprite.h"
#include "features/quests/DungeonTabs.h"

#include <array>

/// Base of those where each day of the week has a dungeon of its own.
class DungeonDays : public DungeonTabs
{
public:
    std::array<Ref<Toggle>, 7> uiDayOfWeek; // from Monday on
    std::array<Ref<Sprite>, 7> uiImageOfDay;
    int32_t dayOfWeek = 0; // that shows; Monday is 0

    /// Chooses the day of the server's clock.
    void UpdateDayOfWeekTab();
    void Choose(int32_t zone) override;
    virtual void OnClickDayOfWeek(int32_t dayOfWeek);
    /// The zones of the chosen day.
    void UpdateDifficultTab();

    void OnClickMonday() { OnClickDay(0); }
    void OnClickTuesday() { OnClickDay(1); }
    void OnClickWednesday() { OnClickDay(2); }
    void OnClickThursday() { OnClickDay(3); }
    void OnClickFriday() { OnClickDay(4); }
    void OnClickSaturday() { OnClickDay(5); }
    void OnClickSunday() { OnClickDay(6); }

    /// By the server's clock; Monday is 0.
    static int32_t Today();
    /// Whether the hours of a zone say that it is closed now. One without hours is always closed.
    static bool IsClosed(int32_t zoneid);

    LAYOUT_FIELDS(uiDayOfWeek, uiImageOfDay)
    LAYOUT_HANDLERS(On(uiDayOfWeek, OnClickMonday, OnClickTuesday, OnClickWednesday, OnClickThursday, OnClickFriday,
                       OnClickSaturday, OnClickSunday))

protected:
    void created() override;
    /// The zones of Monday are in the group of this number, those of the next days in those 10 higher.
    virtual int32_t GroupOfMonday() const = 0;

private:
    void OnClickDay(int32_t day);
};
