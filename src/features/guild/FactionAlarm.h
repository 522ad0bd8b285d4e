#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

struct _TABLE_SCHEDULE;

/// The war of the factions, beside the small map: it announces the war and leads to it, and shows how it ends.
/// All times are times of day, as hhmmss.
class FactionAlarm : public Component
{
public:
    static constexpr int32_t zone = 1601;

    Ref<Button> btnEvent;
    Ref<Label> labelText;
    Ref<GameObject> fxObj; // the gate is open

    /// The player has been there, or does not want to: the next war has its alarm again.
    bool bEnterFaction = false;
    int32_t nWaitOpenTime = 0, nOpenTime = 0; // it is announced; the gate opens
    int32_t nPlayTime = 0, nEndPlayTime = 0;  // the battle

    /// That of the small map, which is loaded for it.
    static Ref<FactionAlarm> Get();
    /// None when there is no war yet.
    static const _TABLE_SCHEDULE* Schedule();
    /// Sunday is 0.
    static bool IsDayOfWar(int dayOfWeek);

    /// Until it begins, or else until it ends.
    int32_t totalSeconds() const;
    void GameResultNotice(int32_t result);
    /// For tests.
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
