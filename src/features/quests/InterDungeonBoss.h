#pragma once

#include "engine/ui/Button.h"
#include "features/quests/DungeonWindow.h"
#include "world/CreaturePicture.h"

struct _TABLE_ZONE;

/// The bosses, side by side. Each has a zone of his own, and most only fight who has beaten another one before. Those
/// that the player has beaten lie there dead.
class InterDungeonBoss : public DungeonWindow
{
public:
    struct DungeonBossSlot
    {
        Ref<Button> slot; // his frame, with his name
        Ref<CreaturePicture> texture;
        bool die = false;

        /// A touch on one that is alive calls the action with his zone.
        void SetData(const _TABLE_ZONE& tblZone, Callback<void(int32_t)> ret);
        /// As EnableDungeonEnter says.
        void SetCreatureDie(int32_t enable);

        FIELDS(slot, texture)
    };
    std::array<DungeonBossSlot, 5> dungeonBossSlot;

    /// -1: the player has beaten him, 1: he can fight him now, 0: not yet.
    static int32_t EnableDungeonEnter(const _TABLE_ZONE& tblZone);
    /// 1 when there is one whom he can fight now, else 0.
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
