#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

struct _MUNPA_DUNGEON;
struct _TABLE_GUILD_DUNGEON;

/// Notification beside the minimap that the guild dungeon is open, with a button for entering it.
class BossAlarm : public Component
{
public:
    Ref<Button> btnEvent;
    Ref<Label> labelText;   // remaining time
    int32_t nCloseTime = 0; // opening period in seconds
    int32_t nOpenClock = 0; // current or next opening in seconds since midnight; from 86400: tomorrow
    const _TABLE_GUILD_DUNGEON* tbl = nullptr;

    /// Returns this widget of the minimap; null while the minimap is not loaded.
    static Ref<BossAlarm> Get();

    /// Reads the current or next opening time of the guild dungeon from the first table row. The opening times are equal for
    /// all dungeon levels.
    void InitOpenTime();
    void NextOpenTime();
    void InvokeTime();
    void SetRemainTime(int32_t remainTime);
    /// Hides the notification, and advances `nOpenClock` to the following opening.
    void CloseAlarm();
    /// Updates the closing or next opening time in UIGuildDungeon.
    void OpenTimeCalc() const;
    void OnClickButton();

    LAYOUT_FIELDS(btnEvent, labelText)
    LAYOUT_HANDLERS(On(btnEvent, OnClickButton))

protected:
    void created() override;
    void enabled() override;
    void started() override { InitOpenTime(); }
    void disabled() override;

private:
    void Show(bool shows) { btnEvent->object()->setActive(shows); }
    void OfferToGo(const _MUNPA_DUNGEON& dungeon);

    DateTime today; // date of the opening times
};
