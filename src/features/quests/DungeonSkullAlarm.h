#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

struct _TABLE_SCHEDULE;
struct _TABLE_ZONE;

/// Button beside the minimap that opens the window of a dungeon, the giant's grave. Visible outside dungeons while the giant's
/// grave is open, until the player opens the window.
class DungeonSkullAlarm : public Component
{
public:
    Ref<Button> btnEnter;
    Ref<Label> labelText;
    Ref<Sprite> spriteIcon;
    bool disable = false; // the player has opened the dungeon window: hidden until the next change of the schedule

    /// Returns the instance that belongs to the minimap. Loads the minimap if necessary.
    static Ref<DungeonSkullAlarm> Get();
    /// Returns the zone of the giant's grave for the player's level. Null if there is none.
    static const _TABLE_ZONE* FindDungeon();
    /// Returns the schedule of the giant's grave for the player's level. Null if there is none, or if it is not released yet.
    static const _TABLE_SCHEDULE* FindDungeonSchedule();

    /// Updates the button, unless the player has opened the dungeon window before.
    void CheckDungeonEnable();
    void SetDisable() { disable = true; }
    /// Shows or hides the button, and schedules its next change. If `tblSchedule` is null, uses the result of
    /// FindDungeonSchedule().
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
