#pragma once

#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "world/CreaturePicture.h"

/// Window with the details of one boss, and the entrance to its dungeon.
class InterDungeonBossInfo : public DungeonWindow
{
public:
    Ref<CreaturePicture> textureMonster;
    Ref<UIDungeonEnteranceInfo> uiDungeonEnteranceInfo;

    using DungeonWindow::OnOpen;
    void OnOpen(int32_t zoneid);

    LAYOUT_FIELDS(textureMonster, uiDungeonEnteranceInfo)

protected:
    void started() override;
};
