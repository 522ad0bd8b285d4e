#pragma once

#include "engine/ui/Button.h"
#include "features/quests/DungeonWindow.h"
#include "world/CreaturePicture.h"

struct _TABLE_ZONE;

/// Window with the boss dungeons side by side. Defeated bosses are shown dead.
class InterDungeonBoss : public DungeonWindow
{
public:
    struct DungeonBossSlot
    {
        Ref<Button> slot; // frame with the name of the boss
        Ref<CreaturePicture> texture;
        bool die = false;

        /// Shows the boss of a zone. `ret` receives the zone id after a tap on a living boss.
        void SetData(const _TABLE_ZONE& tblZone, Callback<void(int32_t)> ret);
        /// Shows the state of the boss. `enable`: result of EnableDungeonEnter() for its zone.
        void SetCreatureDie(int32_t enable);

        FIELDS(slot, texture)
    };
    std::array<DungeonBossSlot, 5> dungeonBossSlot;

    /// Returns -1 for a defeated boss, 1 for one that can be fought now, otherwise 0.
    static int32_t EnableDungeonEnter(const _TABLE_ZONE& tblZone);
    /// Returns 1 if any boss can be fought now, else 0.
    static int32_t EnableDungeonEnter();

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Choose(int32_t zone) override;

    LAYOUT_FIELDS(dungeonBossSlot)

protected:
    void created() override;
    void started() override;

private:
    void OnClickCreature(int32_t zoneid);
    void ForEach(const std::function<void(DungeonBossSlot& slot, const _TABLE_ZONE& zone)>& action);
};
