#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

struct _TABLE_SCHEDULE;
struct _TABLE_ZONE;

/// A button at the small map that leads to the giant's grave, while it is open.
class DungeonSkullAlarm : public Component
{
public:
    Ref<Button> btnEnter;
    Ref<Label> labelText;
    Ref<Sprite> spriteIcon;
    bool disable = false; // the player knows by now: only the hours switch it

    /// That of the small map, which is loaded for it.
    static Ref<DungeonSkullAlarm> Get();
    /// The one for the player's level, and its hours; none when there is none, or not yet.
    static const _TABLE_ZONE* FindDungeon();
    static const _TABLE_SCHEDULE* FindDungeonSchedule();

    /// The player has come, or has another level.
    void CheckDungeonEnable();
    void SetDisable() { disable = true; }
    /// Shows the button until the grave closes, or hides it until it opens. Without hours, by those of today.
    void SetDungeonEnable(bool enable, const _TABLE_SCHEDULE* tblSchedule);

    void OnEnter();

    LAYOUT_FIELDS(btnEnter, labelText, spriteIcon)
    LAYOUT_HANDLERS(On(btnEnter, OnEnter))

protected:
    void created() override;
    void enabled() override { CheckDungeonEnable(); }
    void updated() override;

private:
    void InvokeDungeonSwitch();
    static float GetRemainTime(int32_t time);

    bool isOpen_ = false;
};
LAYOUT_COMPILED_ONCE(DungeonSkullAlarm)
