#pragma once

#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "world/CreaturePicture.h"

/// One of the bosses, and the way to him.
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
