#pragma once

#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonEnteranceInfo.h"

/// Window of the herb gathering dungeon, with a daily limit of herbs.
class InterDungeonCollection : public DungeonWindow
{
public:
    Ref<UIDungeonEnteranceInfo> uiDungeonEnteranceInfo;
    int32_t zoneid = 501;

    void OnOpen() override;
    void Repaint() override { UpdateData(); }
    void UpdateData() { uiDungeonEnteranceInfo->Init(zoneid, false); }

    LAYOUT_FIELDS(uiDungeonEnteranceInfo)

protected:
    void started() override;
};
