#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

struct _MUNPA_DUNGEON;
struct _TABLE_GUILD_DUNGEON;

/// Tells at the small map how long the guild's dungeon stays open, and leads there.
class BossAlarm : public Component
{
public:
    Ref<Button> btnEvent;
    Ref<Label> labelText;   // the time that is left
    int32_t nCloseTime = 0; // seconds that it stays open
    int32_t nOpenClock = 0; // when it opens or has opened, in seconds of the day; from 86400 on: tomorrow
    const _TABLE_GUILD_DUNGEON* tbl = nullptr;

    /// None while the small map is not loaded.
    static Ref<BossAlarm> Get();

    /// By the first row of the table, whatever the guild's level is.
    void InitOpenTime();
    void NextOpenTime();
    void InvokeTime();
    void SetRemainTime(int32_t remainTime);
    /// Until it opens the next time.
    void CloseAlarm();
    /// Tells the page of the dungeon when it closes, or opens next.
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

    DateTime today; // for which it knows them
};
