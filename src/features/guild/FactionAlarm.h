#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

struct _TABLE_SCHEDULE;

/// Faction war status beside the minimap: announces the war, leads to it, and shows its result. Stores times of day as hhmmss.
class FactionAlarm : public Component
{
public:
    static constexpr int32_t zone = 1601;

    Ref<Button> btnEvent;
    Ref<Label> labelText;
    Ref<GameObject> fxObj; // effect while the gate is open

    /// Whether the player has entered or declined while the gate is open; hides the button. False again once the battle
    /// starts.
    bool bEnterFaction = false;
    int32_t nWaitOpenTime = 0, nOpenTime = 0; // start of the announcement; opening of the gate
    int32_t nPlayTime = 0, nEndPlayTime = 0;  // start and end of the battle

    /// Returns this widget of the minimap. Loads the minimap if necessary.
    static Ref<FactionAlarm> Get();
    /// Returns the schedule of the faction wars. Null while faction wars are not released yet.
    static const _TABLE_SCHEDULE* Schedule();
    /// Whether this weekday has a war. Sunday is 0.
    static bool IsDayOfWar(int dayOfWeek);

    /// Returns the seconds until the battle starts, or, during it, until it ends.
    int32_t totalSeconds() const;
    void GameResultNotice(int32_t result);
    /// Overrides the schedule, for developer commands and tests.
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
