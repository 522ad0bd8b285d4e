#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

struct _TABLE_SCHEDULE;

/// Faction war widget of the minimap. Announces the war, lets the player enter it, and shows its result. Times of day have the
/// format hhmmss.
class FactionAlarm : public Component
{
public:
    static constexpr int32_t zone = 1601;

    Ref<Button> btnEvent;
    Ref<Label> labelText;
    Ref<GameObject> fxObj; // effect while the gate is open

    /// Whether to hide the button while the gate is open, because the player has already entered or declined the war.
    bool bEnterFaction = false;
    int32_t nWaitOpenTime = 0, nOpenTime = 0; // start of the announcement; opening of the gate
    int32_t nPlayTime = 0, nEndPlayTime = 0;  // start and end of the battle

    /// Returns this widget of the minimap. Loads the minimap if necessary.
    static Ref<FactionAlarm> Get();
    /// Returns the schedule of the faction wars. Null while faction wars are not released yet.
    static const _TABLE_SCHEDULE* Schedule();
    /// Whether a faction war takes place on the weekday `dayOfWeek`. Sunday is 0.
    static bool IsDayOfWar(int dayOfWeek);

    /// Returns the seconds until the start of the battle (`nPlayTime`), or after that until its end (`nEndPlayTime`). 0 after
    /// both.
    int32_t totalSeconds() const;
    void GameResultNotice(int32_t result);
    /// Sets the times of day of the faction war, from the schedule or from a developer command. The times have the format
    /// hhmmss. `end` is ignored.
    void ChangeDevelopeTime(int32_t open, int32_t end, int32_t play, int32_t endPlay, int32_t waitOpen);

    void OnClickButton();

    LAYOUT_FIELDS(btnEvent, labelText, fxObj)
    LAYOUT_HANDLERS(On(btnEvent, OnClickButton))

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    void InvokeTime();
    void SetRemainTime(int32_t remainTime);
    void CameraWorking();

    int32_t resultNum = 0;
};
LAYOUT_COMPILED_ONCE(FactionAlarm)
