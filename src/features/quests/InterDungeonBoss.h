#pragma once

#include "features/quests/DungeonWindow.h"

struct _TABLE_ZONE;

/// The bosses. Each has a zone of his own, and most only fight who has beaten another one before.
class InterDungeonBoss : public DungeonWindow
{
public:
    /// -1: the player has beaten him, 1: he can fight him now, 0: not yet.
    static int32_t EnableDungeonEnter(const _TABLE_ZONE& tblZone);
    /// 1 when there is one whom he can fight now, else 0.
    static int32_t EnableDungeonEnter();
};
